// The window, or its stand-in on a machine without a screen: frames, pointer, keys, typed text, activation,
// and the GPU context. Whoever listens gets every event on the frame thread, between frames.
#pragma once

#include <memory>
#include <string>
#include <string_view>

class Gpu;

// What a key asks for. With Shift held, those that move become those that select.
enum class StageKey {
    Enter,
    Escape,
    Backspace,
    Delete,
    Left,
    Right,
    Up,
    Down,
    Home,
    End,
    SelectLeft,
    SelectRight,
    SelectUp,
    SelectDown,
    SelectHome,
    SelectEnd,
    SelectAll,
    Copy,
    Cut,
    Paste,
    FullScreen,
    LoseContext
};

class StageListener {
public:
    virtual ~StageListener() = default;
    // The first context, and a new one after every loss: everything made in the old one is gone.
    virtual void OnGpuContext(Gpu&) {}
    virtual void OnPointerDown(double /*x*/, double /*y*/) {}
    virtual void OnPointerUp(double /*x*/, double /*y*/) {}
    virtual void OnPointerMove(double /*x*/, double /*y*/) {}
    virtual void OnPointerLost() {}           // nobody may tell when the button comes up
    virtual void OnWheel(int /*notches*/) {}  // positive away from the user
    virtual void OnText(std::string_view /*typed*/) {}
    virtual void OnKey(StageKey) {}
    virtual void OnActivate() {}
    virtual void OnDeactivate() {}
    virtual void OnQuit() {}
};

class Stage {
public:
    virtual ~Stage() = default;

    // Delivers all waiting events. False once the stage has been closed.
    virtual bool PumpEvents(StageListener& listener) = 0;

    virtual int Width() const = 0;  // pixels
    virtual int Height() const = 0;
    virtual bool IsFullScreen() const = 0;
    virtual void SetFullScreen(bool on) = 0;
    virtual std::string SystemLanguage() const = 0;  // two letters, "en" when unknown

    // The context comes through the listener, at first and after every loss.
    virtual void RequestGpu() = 0;
    virtual void LoseGpu() = 0;  // developer key and tests: drops the context and makes a new one

    // While on, typed text arrives and, where there is one, the soft keyboard shows.
    virtual void SetTextInput(bool on) = 0;

    virtual void SetClipboard(const std::string& text) = 0;  // the system's
    virtual std::string Clipboard() const = 0;

    virtual void OpenAddress(const std::string& address) = 0;  // in the system's browser
};
