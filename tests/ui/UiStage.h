// A screen for tests of windows: an engine on the recording GPU, a root window, and a font of plain boxes.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/GeoS.h"
#include "platform/TestPlatform.h"
#include "ui/FontSdf.h"
#include "ui/WinG.h"

// Every cell is 100 high; small letters and the space are 40 wide, capitals 60.
Bytes BoxFont(const std::string& letters = " abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ");

struct UiStage {
    TestPlatform machine;
    GeoS geo{machine, nullptr};
    GpuRecorder& gpu = machine.stage.gpu;
    std::shared_ptr<WinG> root = std::make_shared<WinG>(geo);
    std::vector<std::shared_ptr<GTexture>> pictures;

    explicit UiStage(bool ready = true);
    ~UiStage();

    void StartGpu();
    void LoadFont();
    // Before a window asks for it; any other picture never arrives.
    void AddTexture(const std::string& name, int width = 64, int height = 64);

    void Frame();  // as the frame loop does it
    void Draw();
    void Click(int x, int y);

    template <class T = WinG>
    std::shared_ptr<T> Add(WinG& parent, int x, int y, int width, int height) {
        auto win = parent.NewChild<T>();
        win->SetSize(width, height);
        win->Move(x, y);
        return win;
    }
};
