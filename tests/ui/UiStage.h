// A screen for tests of windows: an engine on the recording GPU, a root window, and a font of plain boxes.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/GeoS.h"
#include "platform/TestPlatform.h"
#include "ui/ConnectUi.h"
#include "ui/FontSdf.h"
#include "ui/WinG.h"

// Every cell is 100 high; small letters and the space are 40 wide, capitals 60.
inline Bytes BoxFont(const std::string& letters = " abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ") {
    Bytes bytes;
    const auto add = [&](uint32_t value) {
        for (int i = 0; i < 4; ++i) bytes.push_back(uint8_t(value >> 8 * i));
    };
    for (uint32_t value : {1024u, 1024u, 80u, 10u, uint32_t(letters.size())}) add(value);
    for (char letter : letters) {
        for (uint32_t value :
             {uint32_t(letter), 2u, 0u, 0u, letter >= 'A' && letter <= 'Z' ? 60u : 40u, 100u})
            add(value);
    }
    return bytes;
}

struct UiStage {
    TestPlatform machine;
    GeoS geo{machine, nullptr};
    GpuRecorder& gpu = machine.stage.gpu;
    std::shared_ptr<WinG> root = std::make_shared<WinG>(geo);
    std::vector<std::shared_ptr<GTexture>> pictures;

    explicit UiStage(bool ready = true) {
        geo.ui = root;
        geo.fDeltaTime = 0.05;
        AddTexture("interface/font_sdf.png");
        if (ready) StartGpu(), LoadFont();
    }
    ~UiStage() {
        root->Release();
        Core::EmptyBin();
    }

    void StartGpu() {
        machine.stage.width = 1920;
        machine.stage.height = 1080;
        geo.onContext3DCreate(gpu);
        while (geo.bTextureRestoreMode) geo.Render(nullptr, nullptr);
    }
    void LoadFont() {
        machine.transport.files["interface/font.sdf"] = BoxFont();
        ConnectUi(geo);
        geo.InitFontmap();
        machine.workers.Deliver();
    }
    // Before a window asks for it; any other picture never arrives.
    void AddTexture(const std::string& name, int width = 64, int height = 64) {
        pictures.push_back(geo.NewTexture(name, std::make_shared<Bitmap>(width, height, 0xFFFFFFFF)));
    }

    // As the frame loop does it
    void Frame() {
        root->ProcessFrame();
        Draw();
        Core::EmptyBin();
    }
    void Draw() {
        gpu.Reset();
        geo.Render(nullptr, root.get());
    }
    void Click(int x, int y) {
        WinG* win = root->GetCursorWin(x, y);
        if (!win) return;
        win->onMouseDown(x, y);
        win->ProcessClick(x, y);
        win->onMouseUp(x, y);
    }

    template <class T = WinG>
    std::shared_ptr<T> Add(WinG& parent, int x, int y, int width, int height) {
        auto win = parent.NewChild<T>();
        win->SetSize(width, height);
        win->Move(x, y);
        return win;
    }
};
