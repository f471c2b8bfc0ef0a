// A piece of music as a text that a musician reads and writes; scores/README.md explains the notation.
#pragma once

#include <map>
#include <string>
#include <vector>

struct Note {
    double start, length;  // seconds
    int key;               // on a keyboard; 60 is the middle c
    double strength;       // 0 to 1
};

constexpr double kUsualTouch = 0.6;  // how hard keys are struck when the option "touch" doesn't tell

struct Part {
    std::string name;
    std::string instrument;
    std::map<std::string, double> options;  // such as "loudness", "pan"
    std::vector<Note> notes;                // by start

    double Option(const std::string& option, double usual) const;
};

struct Score {
    std::vector<Part> parts;
    double seconds = 0;  // to the end of the last bar
    std::map<std::string, double> options;
};

// Throws std::runtime_error, with the number of the line, for what can't be played.
Score ReadScore(const std::string& text);
