// What the command line can ask for. None of it is needed to play.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "base/NetCode.h"

struct StartOptions {
    int width = 1280;  // of the stage, in pixels
    int height = 720;
    std::optional<uint64_t> seed;  // of the random source; else a new one at each start
    std::string script;            // input with times, see StageScript.h
    std::string storage;           // folder of the saved game; else the user's own
    std::string data = "data";     // folder of pictures, sounds, levels
    std::string pictures = "build/pictures";
    int fixedStep = -1;  // milliseconds that each frame takes, without waiting; 0: real time;
                         // -1: real time with a display, 16 without
    bool trace = false;  // what developers want to know: on the terminal, not in a file of the storage folder
    double end = 0;      // seconds after which the program ends; 0: never
    int netCode = kNetStore;  // which build to play
    bool devOptions = false;  // what only developers need, in the development build

    // False with a line for the user when an argument makes no sense; false without one after --help.
    bool Read(int count, char** arguments, std::string& message);
};
