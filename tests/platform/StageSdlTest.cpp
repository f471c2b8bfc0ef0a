#include <SDL_events.h>
#include <gtest/gtest.h>

#include <string>

#include "platform/GlStage.h"

// SDL doesn't hear a button that comes up over another window: it takes the next press for the old one, and tells
// of its release alone.
TEST(StageSdl, TheFirstPressAfterALostOneCounts) {
    struct Listener : StageListener {
        std::string heard;
        void OnPointerDown(double x, double) override { heard += "down " + std::to_string(int(x)) + ", "; }
        void OnPointerUp(double x, double) override { heard += "up " + std::to_string(int(x)) + ", "; }
        void OnPointerLost() override { heard += "lost, "; }
    } listener;
    GlStage gl(800, 600);
    const auto button = [](SDL_EventType type, int x) {
        SDL_Event event{.type = type};
        event.button.button = SDL_BUTTON_LEFT;
        event.button.x = x;
        SDL_PushEvent(&event);
    };
    button(SDL_MOUSEBUTTONDOWN, 10);
    SDL_Event away{.type = SDL_WINDOWEVENT};
    away.window.event = SDL_WINDOWEVENT_FOCUS_LOST;
    SDL_PushEvent(&away);
    gl.stage.PumpEvents(listener);
    button(SDL_MOUSEBUTTONUP, 20);
    gl.stage.PumpEvents(listener);
    button(SDL_MOUSEBUTTONDOWN, 30);
    button(SDL_MOUSEBUTTONUP, 30);
    gl.stage.PumpEvents(listener);
    EXPECT_EQ(listener.heard, "down 10, lost, down 20, up 20, down 30, up 30, ");
}
