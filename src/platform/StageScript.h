// Input with times, written as text: a session without hands, for pictures and tests. One action a line (or
// after a ";"), with the seconds since the start in front; places are pixels of the stage.
//
//     1.5 click 300 400
//     2 down 100 200
//     2.2 move 180 200
//     2.5 up 180 200
//     2.7 wheel -1
//     3 key Escape            names as in StageKey
//     3 type some text
//     3.5 picture NAME
//     10 quit
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/Stage.h"

class StageScript {
public:
    std::function<void(const std::string& name)> onPicture;  // writes what is shown
    std::function<void()> onQuit;

    // The first line that can't be read, or nothing when all is well. Adds to what is there.
    std::string Read(std::string_view text);

    // Does everything that is due, in the order of the times.
    void Play(int64_t milliseconds, StageListener& listener);

    bool IsEmpty() const { return actions.empty(); }

private:
    struct Action {
        int64_t time;  // milliseconds
        std::string verb;
        std::string text;  // the rest of the line
        double x = 0, y = 0;
    };

    void Do(const Action& action, StageListener& listener) const;

    std::vector<Action> actions;  // by time
    size_t next = 0;
};
