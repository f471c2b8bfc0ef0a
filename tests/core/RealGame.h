// The game on the real machine, with its window, threads, disk and clock: for measurements.
#pragma once

#include <filesystem>

#include "core/Morvane.h"
#include "core/Vuda.h"
#include "engine/GeoS.h"
#include "platform/Machine.h"
#include "screens/GameScreen.h"

struct RealGame {
    bool Frame() {
        const bool goesOn = machine.NextFrame(game);
        if (goesOn) game.onFrameEnter();
        return goesOn;
    }
    void Start() {
        while (!game.gamecore || !game.gamecore->bLoaderCompleted)
            if (!Frame()) return;
    }
    static StartOptions Options() {
        StartOptions options;
        options.width = 1920;
        options.height = 1080;
        options.fixedStep = 0;
        options.script = "100 quit";
        options.data = GameScreen::DataFolder();
        options.storage = testing::TempDir() + "real_game";
        std::filesystem::remove_all(options.storage);
        return options;
    }

    Machine machine{Options()};
    Morvane game{machine};
};
