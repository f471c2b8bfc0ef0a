// The whole game on a machine for tests, with its real data folder: time moves by hand, and clicks go the way
// of real events.
//
//     GameScreen game;                              // started, on the recording GPU
//     game.OpenLevel(5);
//     game.Click(*game->winpanel->BonusList[0]);    // -> is the game core
#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <functional>

#include "SourceDir.h"
#include "core/Morvane.h"
#include "core/Vuda.h"
#include "engine/GeoS.h"
#include "platform/TestPlatform.h"
#include "ui/WinG.h"

class GameScreen {
public:
    explicit GameScreen(int width = 1920, int height = 1080, Gpu* gpu = nullptr, int net_code = kNetStore,
                        std::map<std::string, Bytes> saved = {}, Transport* web = nullptr,
                        std::map<std::string, Bytes> data = {})  // files in the place of the shipped ones
        : entry(Prepare(width, height, std::move(saved), web, std::move(data)), net_code), geo(*entry.geo) {
        if (gpu) {
            step = 50;                     // frames that are really drawn take their time
            machine.stage.events.clear();  // the recorder's context
            entry.OnGpuContext(*gpu);
        }
        for (int i = 0; i < 2000 && !IsReady(); ++i) Frame();
        if (!IsReady()) return;
        entry.gamecore->bShowDailyGiftOnLoaded = false;  // it would lie over what a test opens
        EndTutorial();
    }

    // A new player would begin with it, and so do the first levels.
    void EndTutorial() {
        if (entry.gamecore->bTutorial) {
            entry.gamecore->SetTutorialState();
            entry.gamecore->OpenOptionsLang(false);
        }
        Frame();
    }

    static std::filesystem::path DataFolder() { return SourceDir() / "data"; }

    bool IsReady() const {
        return entry.gamecore && entry.gamecore->bLoaderCompleted && entry.gamecore->bServerStateLoaded;
    }
    Vuda* operator->() const { return entry.gamecore.get(); }

    void Frame() {
        machine.stage.gpu.Reset();
        machine.Frame(entry, step);
        entry.onFrameEnter();
    }
    void Run(double seconds) {
        for (double time = 0; time < seconds; time += step / 1000.) Frame();
    }
    bool WaitFor(const std::function<bool()>& what, double seconds) {
        for (; seconds > 0 && !what(); seconds -= 0.1) Run(0.1);
        return what();
    }

    void Click(double x, double y) {
        machine.stage.Click(x, y);
        Frame();
    }
    // As soon as it takes a click
    void Click(const WinG& win) {
        const Weak<const WinG> there(&win);
        while (there && !there->StoodAt(geo.fShownTime)) Frame();
        if (!there) return;
        Click(win.screen_pos.x + win.lWidth / 2., win.screen_pos.y + win.lHeight / 2.);
    }

    void Drag(WinG::Point from, WinG::Point to) {
        entry.OnPointerDown(from.x, from.y);
        Frame();
        entry.OnPointerMove(to.x, to.y);
        Frame();
        entry.OnPointerUp(to.x, to.y);
        Frame();
    }

    // The button that carries the command, if a finger can reach its middle; else null
    WinG* FindButton(const std::string& command) const { return Find(*geo.ui, command); }

    // Straight to the board of a level, without a life and past the windows before it
    void OpenLevel(int level) {
        entry.gamecore->SetLevel(level);
        geo.bPlayMode = true;
        entry.gamecore->UpdateInterfaceOnPlayMode();
        entry.gamecore->OpenLevel(true);
        EndTutorial();
    }
    void CloseLevel() {
        entry.gamecore->OpenMainInterface(true);
        Frame();
    }

    // The id of the first item of a class: "fish"
    std::string AnyItem(std::string_view cclass) const {
        const auto class_of = [](const ItemDesc& item) { return item.Text("cclass"); };
        return std::ranges::find(entry.gamecore->DBList, cclass, class_of)->Text("id");
    }

    int step = 16;  // milliseconds that a frame takes
    TestPlatform machine;
    Morvane entry;
    GeoS& geo;

private:
    WinG* Find(Core& node, const std::string& command) const {
        auto& win = static_cast<WinG&>(node);
        if (!win.bVisible) return nullptr;
        for (size_t i = win.List.size(); i-- > 0;)
            if (WinG* found = Find(*win.List[i], command)) return found;
        const int x = int(win.screen_pos.x + win.lWidth / 2.), y = int(win.screen_pos.y + win.lHeight / 2.);
        const bool bReached =
            win.sCommand == command && static_cast<WinG&>(*geo.ui).GetCursorWin(x, y) == &win;
        return bReached ? &win : nullptr;
    }
    Platform& Prepare(int width, int height, std::map<std::string, Bytes> saved, Transport* web,
                      std::map<std::string, Bytes> data) {
        machine.transport.web = web;
        machine.transport.files = std::move(data);
        machine.storage.files = std::move(saved);
        machine.stage.width = width;
        machine.stage.height = height;
        machine.transport.folder = DataFolder();
        return machine;
    }
};

class GameTest : public testing::Test {};

// For tests that go on with one game, because a start takes longer than each of them.
template <class Screen = GameScreen>
class SharedGameTest : public GameTest {
protected:
    static void SetUpTestSuite() { game = std::make_unique<Screen>(); }
    static void TearDownTestSuite() { game.reset(); }
    void SetUp() override { ASSERT_TRUE(game->IsReady()); }
    static inline std::unique_ptr<Screen> game;
};
