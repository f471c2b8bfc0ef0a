// A fish as the game loads it: triangles that bones move, and those bones.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "art/Shape.h"
#include "engine/CMatrix.h"

// One unit long from nose to tail fin, the first spine bone at the origin: x to the tail, y to the fish's
// left, z up.
struct FishModel {
    struct Vertex {
        CVector position, normal;
        Point uv;
        int boneA = 0, boneB = 0;
        double shareA = 1;
        int order = 0;  // triangles with high ones are drawn first
    };
    struct Bone {
        std::string name;
        int parent;    // an earlier one; -1: none
        CMatrix rest;  // in the model
    };
    CMatrix InParent(const Bone& bone) const;  // its rest, seen from there

    std::vector<Vertex> vertices;
    std::vector<std::array<int, 3>> triangles;
    std::vector<Bone> bones;
};

std::string ModelFile(const FishModel& fish, const std::string& skin);  // its picture, in the same folder
std::string BonesFile(const FishModel& fish);
