// One GPU program of the library, known by its name. The engine's registry makes one object for each name
// and keeps it for the whole run, so everybody shares it; the texts stand in the tables of ShaderLibrary.h.
#pragma once

#include <string>
#include <string_view>

#include "platform/Gpu.h"

class GShader {
public:
    // Builds the program `name`. False without a GPU (the object then stays unnamed), for a name that the
    // library doesn't have, and for a program that the driver refuses: one log line tells which.
    bool Set(Gpu* gpu, std::string_view name);

    // A new GPU context: builds the same program there.
    void OnInit3D(Gpu* gpu);

    // Gives the program back to the GPU. `valid` stays: OnInit3D settles it anew.
    void Release(Gpu* gpu);

    std::string sName;         // empty until Set has had a GPU
    GpuProgram shaderProgram;  // of the current context
    bool valid = false;        // both stages compiled and linked: it may be bound

    // What a quad tells it, besides a picture and a colour, in the fragment constants 1 and 2
    enum QuadConstants : uint8_t { NOTHING_MORE, EDGE, TIME } quadConstants = NOTHING_MORE;
};
