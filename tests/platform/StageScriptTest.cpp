/*
 * Plays written scripts of timed input to a listener that notes each event in one string, so that
 * one comparison checks both what came and in which order. Read returns an empty string for a good
 * script and otherwise the line it can't take. Play is given a time in milliseconds and delivers
 * what has come due since the call before.
 */
#include "platform/StageScript.h"

#include <gtest/gtest.h>

namespace {

struct Listener : StageListener {
    std::string heard;
    void OnPointerDown(double x, double y) override { Hear("down", x, y); }
    void OnPointerUp(double x, double y) override { Hear("up", x, y); }
    void OnPointerMove(double x, double y) override { Hear("move", x, y); }
    void OnWheel(int notches) override { heard += "wheel" + std::to_string(notches) + " "; }
    void OnText(std::string_view typed) override { heard += "'" + std::string(typed) + "' "; }
    void OnKey(StageKey key) override { heard += key == StageKey::Enter ? "enter " : "key "; }
    void OnQuit() override { heard += "quit "; }
    void Hear(const char* what, double x, double y) {
        heard += what + std::to_string(int(x)) + "," + std::to_string(int(y)) + " ";
    }
};

}  // namespace

TEST(StageScript, ActionsComeWhenTheyAreDueInTheOrderOfTheirTimes) {
    StageScript script;
    EXPECT_EQ(script.Read(
                  "# a session\n1 click 10 20; 0.5 move 1 2\n\n2 type a b; 2 key Enter\n3 wheel -1\n9 quit"),
              "");
    Listener listener;
    // The first action is due at 0.5 s, so 499 ms is just too early.
    script.Play(499, listener);
    EXPECT_EQ(listener.heard, "");
    script.Play(1000, listener);
    EXPECT_EQ(listener.heard, "move1,2 move10,20 down10,20 ");
    // The click of second 1 is still held at 1000 ms; its release needs a later Play.
    script.Play(5000, listener);
    EXPECT_EQ(listener.heard, "move1,2 move10,20 down10,20 up10,20 'a b' enter wheel-1 ");
    script.Play(9000, listener);
    EXPECT_TRUE(listener.heard.ends_with("quit "));
}

TEST(StageScript, TheFirstLineThatMakesNoSenseIsNamed) {
    for (const char* wrong : {"click 1 2", "1 click 1", "1 jump", "1 key Entre", "-1 quit"})
        EXPECT_EQ(StageScript().Read(std::string("0 move 1 1\n") + wrong), wrong);
}
