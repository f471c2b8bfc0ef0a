/*
 * Turns lines of text into a list of timed actions and plays them to a StageListener as if
 * somebody sat at the mouse and keys. Read checks a line before adding it, splits a click into a
 * press and a release, and sorts what has not been played yet. Play does what has come due and
 * moves next past it, so no action is played twice.
 */
#include "platform/StageScript.h"

#include <algorithm>
#include <cmath>
#include <sstream>

namespace {

constexpr int kClickMilliseconds = 60;  // as long as a finger takes

struct Verb {
    std::string_view name;
    int numbers;  // how many must follow
};
constexpr Verb kVerbs[] = {{"click", 2}, {"down", 2}, {"move", 2},    {"up", 2},  {"wheel", 1},
                           {"key", 0},   {"type", 0}, {"picture", 0}, {"quit", 0}};

struct Key {
    std::string_view name;
    StageKey key;
};
constexpr Key kKeys[] = {{"Enter", StageKey::Enter},
                         {"Escape", StageKey::Escape},
                         {"Backspace", StageKey::Backspace},
                         {"Delete", StageKey::Delete},
                         {"Left", StageKey::Left},
                         {"Right", StageKey::Right},
                         {"Up", StageKey::Up},
                         {"Down", StageKey::Down},
                         {"Home", StageKey::Home},
                         {"End", StageKey::End},
                         {"SelectLeft", StageKey::SelectLeft},
                         {"SelectRight", StageKey::SelectRight},
                         {"SelectUp", StageKey::SelectUp},
                         {"SelectDown", StageKey::SelectDown},
                         {"SelectHome", StageKey::SelectHome},
                         {"SelectEnd", StageKey::SelectEnd},
                         {"SelectAll", StageKey::SelectAll},
                         {"Copy", StageKey::Copy},
                         {"Cut", StageKey::Cut},
                         {"Paste", StageKey::Paste},
                         {"FullScreen", StageKey::FullScreen},
                         {"LoseContext", StageKey::LoseContext}};

}  // namespace

std::string StageScript::Read(std::string_view text) {
    std::string lines(text);
    // Typed text can't contain a ";" for this reason: what follows it is read as a line of its
    // own.
    std::replace(lines.begin(), lines.end(), ';', '\n');
    std::istringstream stream(lines);
    for (std::string line; std::getline(stream, line);) {
        std::istringstream words(line);
        words >> std::ws;
        if (words.eof() || words.peek() == '#') continue;

        Action action;
        double seconds = -1;
        // Where no number can be read the stream stops, the verb stays empty, and the search below
        // finds nothing.
        words >> seconds >> action.verb >> std::ws;
        const auto* verb = std::find_if(std::begin(kVerbs), std::end(kVerbs),
                                        [&](const Verb& known) { return known.name == action.verb; });
        if (seconds < 0 || verb == std::end(kVerbs)) return line;
        if (verb->numbers > 0 && !(words >> action.x)) return line;
        if (verb->numbers > 1 && !(words >> action.y)) return line;
        if (verb->numbers == 0) std::getline(words, action.text);
        if (action.verb == "key" && std::none_of(std::begin(kKeys), std::end(kKeys),
                                                 [&](const Key& key) { return key.name == action.text; }))
            return line;
        // "1.5 click 300 400" becomes a press at 1500 and a release at 1560, both at the same
        // place.
        action.time = std::llround(seconds * 1000);
        if (action.verb == "click") {
            action.verb = "down";
            actions.push_back(action);
            action.verb = "up";
            action.time += kClickMilliseconds;
        }
        actions.push_back(std::move(action));
    }
    // A release can fall behind lines that follow its click, as 1560 does behind a move at 1520.
    // Actions of equal time keep the order in which they were written, and those already played
    // stay in front of next.
    std::stable_sort(actions.begin() + long(next), actions.end(),
                     [](const Action& a, const Action& b) { return a.time < b.time; });
    return "";
}

void StageScript::Play(int64_t milliseconds, StageListener& listener) {
    while (next < actions.size() && actions[next].time <= milliseconds) Do(actions[next++], listener);
}

void StageScript::Do(const Action& action, StageListener& listener) const {
    const std::string& verb = action.verb;
    // A scripted pointer jumps, so the listener learns the new place before the press arrives
    // there.
    if (verb == "down" || verb == "move") listener.OnPointerMove(action.x, action.y);
    if (verb == "down") listener.OnPointerDown(action.x, action.y);
    if (verb == "up") listener.OnPointerUp(action.x, action.y);
    // The limits come before the conversion, because a double too large for an int has no defined
    // result.
    if (verb == "wheel") listener.OnWheel(int(std::clamp(action.x, -1000.0, 1000.0)));
    if (verb == "type") listener.OnText(action.text);
    if (verb == "key")
        for (const Key& key : kKeys)
            if (key.name == action.text) listener.OnKey(key.key);
    if (verb == "picture" && onPicture) onPicture(action.text);
    if (verb != "quit") return;
    listener.OnQuit();
    if (onQuit) onQuit();
}
