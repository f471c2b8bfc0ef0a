// A monkey with a pointer: it clicks on controls and beside them, drags over everything,
// clicks twice, types, puts the game to sleep, sets the clock, closes the game and kills it.
// Whatever it does, there must be a way on.
#include <gtest/gtest.h>

#include "match3_view/WinM3Map.h"
#include "platform/PatientWeb.h"
#include "records/DataSaveBase.h"
#include "screens/GameScreen.h"
#include "screens/WinM3PlayButton.h"
#include "server/StandInServer.h"

namespace {

class Monkey {
public:
    // With a server, the player is signed in there.
    Monkey(uint64_t seed, int level, StandInServer* server = nullptr) : random(seed), server(server) {
        Start({});
        (*game)->SetLevel(level);
    }

    void Act() {
        const int what = random.Below(100);
        if (what < 45) {
            ClickControl();
        } else if (what < 50) {  // twice, while things move
            const WinG::Point place = AnyPlace();
            for (int i = 0; i < 2; i++) game->Click(place.x, place.y), game->Run(0.05);
        } else if (what < 85) {
            Drag();
        } else if (what < 89) {
            OpenWindow();
        } else if (what < 91) {
            Type();
        } else if (what < 96) {
            game->Run(random.Below(8));
        } else if (what < 98) {
            Sleep();
        } else if (server && what < 99) {
            server->SetMood(kMoods[random.Below(int(std::size(kMoods)))]);
        } else {
            if (random.Below(2)) game->entry.OnQuit();
            Start(std::move(game->machine.storage.files));
        }
        AnswerSignIn();
        game->Run(random.Below(10) / 10.);
    }

    // One of the places of the game is on the screen, and nothing else.
    void Check() {
        const Vuda& core = *game->entry.gamecore;
        const bool bBeforeLevel = core.winLevelTask || core.winLevelBuyBonus;
        const bool bLevel = core.winmap && game->geo.bPlayMode;
        const bool bAfterLevel = core.winNoTurns || core.winLevelResult;
        EXPECT_EQ(bBeforeLevel + bLevel + bAfterLevel + core.winPlay->bVisible, 1 + bBeforeLevel)
            << "goals " << bBeforeLevel << ", level " << bLevel << ", dialog after it " << bAfterLevel
            << ", play button " << core.winPlay->bVisible;
        EXPECT_EQ(game->geo.bPlayMode, bBeforeLevel || bLevel);
        EXPECT_TRUE(!game->geo.bShowCover || core.winmap || core.winShop) << "the tank stands still";
        EXPECT_TRUE(!core.winModalBlocker || !core.winModalBlocker->List.empty());
        EXPECT_FALSE(core.DataSave->HasSetAside()) << "the last run has left a save that can't be read";
        EXPECT_GE(game->geo.lPremNum, 0);
        EXPECT_GE(game->geo.lLivesNum, 0);
    }

private:
    static constexpr StandInServer::Mood kMoods[] = {StandInServer::FRIENDLY, StandInServer::FRIENDLY,
                                                     StandInServer::REFUSES,  StandInServer::HALF,
                                                     StandInServer::NONSENSE, StandInServer::BROKEN};

    void Start(std::map<std::string, Bytes> saved) {
        game.reset();
        if (server) {
            const std::string settings = server->SettingsFile();
            saved["coralvina.settings"] = Bytes(settings.begin(), settings.end());
        }
        game = std::make_unique<GameScreen>(1920, 1080, nullptr, kNetStore, std::move(saved), &web);
        (*game)->StartTutorial();
        if (!server) return;
        game->machine.games.available = true;
        game->machine.games.player = {"ann", "Ann"};
        (*game)->DataServer->SetGSConnect(true);
        AnswerSignIn();
    }
    void AnswerSignIn() {
        auto& calls = game->machine.games.calls;
        if (server && !std::exchange(calls, {}).empty()) game->machine.games.Answer();
    }

    WinG::Point AnyPlace() { return {1920 * random.Next(), 1080 * random.Next()}; }

    void ClickControl() {
        std::vector<WinG*> controls;
        Collect(static_cast<WinG&>(*game->geo.ui), controls);
        if (controls.empty()) return;
        game->Click(*controls[random.Below(int(controls.size()))]);
    }
    static void Collect(WinG& win, std::vector<WinG*>& controls) {
        if (!win.bVisible) return;
        const double x = win.screen_pos.x + win.lWidth / 2., y = win.screen_pos.y + win.lHeight / 2.;
        const bool bOnScreen = x >= 0 && y >= 0 && x < 1920 && y < 1080;
        if (win.bMouse && !win.sCommand.empty() && bOnScreen) controls.push_back(&win);
        for (const auto& child : win.List) Collect(static_cast<WinG&>(*child), controls);
    }

    // What no button opens: it comes from a server, or on some days only.
    void OpenWindow() {
        static constexpr void (*kOpen[])(Vuda&) = {
            [](Vuda& core) { core.OpenDailyGift(true); },
            [](Vuda& core) { core.OpenEvent(true, 1); },
            [](Vuda& core) { core.OpenTeams(true); },
            [](Vuda& core) { core.OpenTeamMailbox(true); },
            [](Vuda& core) { core.OpenSocial(true); },
            [](Vuda& core) { core.OpenOptionsX(true); },
            [](Vuda& core) { core.OpenOptionsFB(true); },
            [](Vuda& core) { core.ConnectGameServices(true); },
            [](Vuda& core) { core.ServerSyncConflictMessage(true); },
            [](Vuda& core) { core.MessageBox("Hello", "close_message_box"); },
        };
        if ((*game)->winPlay->bVisible) kOpen[random.Below(int(std::size(kOpen)))](*game->entry.gamecore);
    }
    void Type() {
        static constexpr const char* kTexts[] = {"Mia", "')#(;", "🐟", "99999999999", " "};
        game->entry.OnText(kTexts[random.Below(int(std::size(kTexts)))]);
        game->entry.OnWheel(random.Below(7) - 3);
        game->entry.OnKey(StageKey(random.Below(int(StageKey::LoseContext) + 1)));
    }
    void Sleep() {
        constexpr int64_t kYear = 365 * 86400;
        const bool bTold = random.Below(2) == 0;  // else the machine was too busy for the game
        if (bTold) game->entry.OnDeactivate();
        game->machine.clock.Advance(1000 * random.Below(3600));
        if (random.Below(4) == 0) game->machine.clock.unixSeconds += random.Below(2) ? kYear : -kYear;
        if (bTold) game->entry.OnActivate();
    }

    void Drag() {
        WinG::Point from = AnyPlace(), to = AnyPlace();
        if (const auto& winmap = (*game)->winmap) {
            M3Board& board = winmap->board;
            if (random.Below(40) == 0) board.lTurnsNum = 1;
            const auto [node, next] = Swap(board);
            from = winmap->CentreOf(node), to = winmap->CentreOf(next);
        }
        game->Drag(from, to);
    }

    // Two neighbours; with some luck they make a match.
    std::pair<int, int> Swap(M3Board& board) {
        std::pair<int, int> swap;
        for (int tries = 0; tries < 60; tries++) {
            const int node = random.Below(int(board.map_config.size()));
            const int next = node + (random.Below(2) ? 1 : board.map_nodes_x);
            if (!board.IsInside(next) || !board.GetToken(node) || !board.GetToken(next)) continue;
            swap = {node, next};
            if (board.TestSwapNodesComboX(node, next).value > 0) break;
        }
        return swap;
    }

    Random random;
    StandInServer* server;
    PatientWeb web;
    std::unique_ptr<GameScreen> game;
};

}  // namespace

TEST(Monkey, FindsNoWayToGetStuck) {
    StandInServer server;
    const struct {
        int level;
        StandInServer* server;
    } cases[] = {{1, nullptr}, {12, nullptr}, {12, &server}};  // from 12 on, with the window of the goals
    for (const auto& c : cases) {
        Monkey monkey(c.level, c.level, c.server);
        for (int i = 0; i < 800 && !testing::Test::HasFailure(); i++) {
            SCOPED_TRACE("level " + std::to_string(c.level) + (c.server ? ", signed in" : "") + ", action " +
                         std::to_string(i));
            monkey.Act();
            monkey.Check();
        }
    }
}
