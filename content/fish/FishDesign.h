// A kind of fish in a few numbers that a designer can read and change: one text file for each kind, beside
// this source. The fish is drawn from its left side: x runs from the nose (0) to the end of the tail fin
// (100), y down from the middle line of the body. A line begins with what it tells:
//
//     body    0 -9 9 8               the outline at x = 0: upper edge, lower edge, half the thickness
//     round   9 6                    so much of the nose, and of the root of the tail, is rounded off
//     spine   26 13 6                the first bone, just behind the eyes; the length of each; how many
//     colours D63A06 FF7A14 FFC060   back, side, belly
//     line    5A1A0A 0.5             the thin line around the body, and its width
//     scales  3.4 0.12               their size, and how much they show
//     eye     14 -5 6.4 3A9AE0       its middle, its radius, and the colour of the iris
//     gill    25                     where the cover of the gills ends
//     smile   12 5 2                 the corner of the mouth, and how far it is open
//     cheek   17 5 3                 its middle and its radius
//     fill    FFFFFF 0.4 M...        a mark: colour, softness of its edge, SVG path
//     stroke  5A1A0A 1.2 M...        a line: colour, width, SVG path
//     spots   FFE080 1.2 60 -1 1     colour, radius, how many, between which heights (-1 back, 1 belly)
//     spikes  3 90                   their length, and how many
//     fin     top FF9426 FFE0A0      which one, colour at its root and at its edge. Others: tail, below,
//                                    belly, side
//     root    30,-18 50,-20          where it grows, from front to back
//     tip     34,-30 58,-28          where its rays end, in the same order
//
// Marks and lines lie over each other in their order. Lines that begin with # are remarks.
#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "art/Picture.h"

struct FishDesign {
    struct Section {
        float x, top, bottom, width;
    };
    struct Mark {
        Color color;
        float softness;
        Shape shape;
    };
    struct Spots {
        Color color;
        float radius;
        int count;
        float from, to;
    };
    // The tail and the fins below belong to the spine; the upper one has bones of its own and so have the
    // side fins, with which the fish paddles.
    enum FinKind { Top, Tail, Below, Side, Belly, kFins };
    struct Fin {
        FinKind kind;
        Color base, edge;
        std::vector<Point> root, tip;
    };

    std::string name;
    std::vector<Section> body;
    float noseRounding = 10, tailRounding = 4;
    float spineStart = 26, spineStep = 13;
    int spineBones = 6;
    Color back, side, belly;
    Color line;
    float lineWidth = 0.9f;
    float scaleSize = 3.4f, scaleStrength = 0;
    Point eye;
    float eyeRadius = 5;
    Color iris;
    float gill = 0;  // 0: there is none to be seen
    std::vector<Mark> marks;
    std::vector<Spots> spots;
    float spikeLength = 0;
    int spikes = 0;
    std::vector<Fin> fins;
};

// Throws with file and line when a line can't be understood.
FishDesign ReadFishDesign(const std::filesystem::path& file);
