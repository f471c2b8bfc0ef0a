// The stage on SDL: a window, or the same without a display, where pictures are drawn in memory.
//
// The stage keeps the size that it began with, because the game lays out its screens once. A window of
// another size shows the whole stage as large as fits, drawn at the window's own resolution.
#pragma once

#include <memory>
#include <string>

#include "platform/GpuGl.h"
#include "platform/Stage.h"

struct SDL_Window;
union SDL_Event;

class Bitmap;

class StageSdl final : public Stage {
public:
    // Throws std::runtime_error with a line for the user when there is no way to draw.
    StageSdl(int width, int height);
    ~StageSdl() override;

    bool HasDisplay() const { return hasDisplay; }
    void WaitForFrame();  // at most 60 frames a second or so, also where the display doesn't hold us back
    void Close();
    bool IsOpen() const { return !closed; }
    void ShowMessage(const char* text);         // in place of the window; nothing without a display
    void SetIcon(const Bitmap& picture);        // of the window
    bool SavePicture(const std::string& path);  // what is shown

    bool PumpEvents(StageListener& listener) override;
    int Width() const override { return width; }
    int Height() const override { return height; }
    bool IsFullScreen() const override;
    void SetFullScreen(bool on) override;
    std::string SystemLanguage() const override;
    void RequestGpu() override { gpuWanted = true; }
    void LoseGpu() override;
    void SetTextInput(bool on) override;
    void SetClipboard(const std::string& text) override;
    std::string Clipboard() const override;
    void OpenAddress(const std::string& address) override;

private:
    bool OpenWindow(std::string& error);
    void CloseWindow();
    void Deliver(const SDL_Event& event, StageListener& listener);
    void Press(int windowX, int windowY, StageListener& listener);
    void LosePress(StageListener& listener);
    void FindPress(StageListener& listener);
    void FitWindow();   // the stage into the window
    void FitDisplay();  // the window into the free part of its display

    // The window's context and display (StageSdl_context.cpp)
    bool OpenContext();  // makes it current; false: SDL tells why
    void Swap();
    void SetPace();

    int width;
    int height;
    bool hasDisplay = true;
    bool closed = false;
    bool gpuWanted = false;

    // The left button. Lost: was down when the focus went. Free: has come up since, unheard.
    enum class Button { Up, Down, Lost, Free } button = Button::Up;

    SDL_Window* window = nullptr;
    void* context = nullptr;
    std::unique_ptr<GpuGl> gpu;
    uint32_t (*resetStatus)() = nullptr;  // what the driver says of the context; null where it doesn't
    bool gpuLost = false;                 // and needs a new context

    // From the window's units to the stage's pixels
    double scale = 1;
    double left = 0;
    double top = 0;

    double frameMilliseconds = 0;  // shortest time between two frames
    uint64_t nextFrame = 0;        // ticks of the performance counter
};
