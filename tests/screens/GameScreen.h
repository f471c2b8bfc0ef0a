// The whole game on a machine for tests, with its real data folder: time moves by hand, and clicks go the way
// of real events.
//
//     GameScreen game;                              // started, on the recording GPU
//     game.OpenLevel(5);
//     game.Click(*game->winpanel->BonusList[0]);    // -> is the game core
#pragma once

#include <gtest/gtest.h>

#include <filesystem>
#include <functional>

#include "core/Morvane.h"
#include "core/Vuda.h"
#include "engine/GeoS.h"
#include "platform/TestPlatform.h"
#include "ui/WinG.h"

class GameScreen {
public:
    explicit GameScreen(int width = 1920, int height = 1080, Gpu* gpu = nullptr, int net_code = kNetStore,
                        std::map<std::string, Bytes> saved = {}, Transport* web = nullptr,
                        std::map<std::string, Bytes> data = {});  // files in the place of the shipped ones
    ~GameScreen();

    void EndTutorial();  // a new player would begin with it, and so do the first levels

    static std::filesystem::path DataFolder();

    bool IsReady() const;
    Vuda* operator->() const { return entry.gamecore.get(); }

    void Frame();
    void Run(double seconds);
    bool WaitFor(const std::function<bool()>& what, double seconds);

    void Click(double x, double y);
    void Click(const WinG& win);  // as soon as it takes a click
    void Drag(WinG::Point from, WinG::Point to);

    // The button that carries the command, if a finger can reach its middle; else null
    WinG* FindButton(const std::string& command) const;

    // Straight to the board of a level, without a life and past the windows before it
    void OpenLevel(int level);
    void CloseLevel();

    std::string AnyItem(std::string_view cclass) const;  // the id of the first item of a class: "fish"

    int step = 16;  // milliseconds that a frame takes
    TestPlatform machine;
    Morvane entry;
    GeoS& geo;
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
