// Opens every window along a level in every language on three screens. One test holds each text to its place;
// another writes sheets to build/pictures/, to be looked at.
#include <gtest/gtest.h>

#include "SourceDir.h"
#include "aquarium/AquaDecor.h"
#include "aquarium/AquaShop.h"
#include "aquarium/WinM3Aquariums.h"
#include "platform/GlStage.h"
#include "platform/GpuShutter.h"
#include "screens/GameScreen.h"
#include "screens/TextPlaces.h"
#include "screens/WinM3LevelBonusIcon.h"
#include "screens/WinM3LevelResult.h"
#include "screens/WinM3LevelTask.h"
#include "screens/WinM3Message.h"
#include "social/WinM3Achievements.h"
#include "social/WinM3DailyGift2.h"
#include "social/WinM3Leaderboard.h"
#include "social/WinM3PlayerProfile.h"
#include "social/WinM3Social.h"

namespace {

// Portraits and levels of all sizes, and names that need their room
void MeetPlayers(Vuda& game) {
    // The last name is the widest. It comes up in the leaderboard alone, because friends take only
    // the first four.
    const char* const names[] = {"Mia", "Wolfgang W.", "O'Neil", "Юлия", "MMMMMMMMMMM"};
    // The pages are opened once for each language, so both lists start empty and hold just these
    // twelve.
    game.ClearLeaderboard();
    game.ClearFriends();
    for (int i = 0; i < 12; ++i) {
        const std::string id = std::to_string(i);
        // Levels run from 5200 down to 470, so both four digits and three have to fit.
        game.LeaderboardAddUser(id, 5200 - 430 * i, 90 - 7 * i, 5 * i + 1, names[i % 5], "-");
        // Every other friend has a request status of 1, which puts both states into one list.
        game.AddFriendData(id, id, names[i % 4], 5200 - 430 * i).lFriendRequestStatus = i % 2;
    }
}

// One window to be looked at. The functions are plain pointers, so the lambdas below can't capture
// and reach everything through the game they are given. close has to undo open, because all pages
// are run one after another in the same game.
struct Page {
    std::string name;
    void (*open)(Vuda&);
    void (*close)(Vuda&);
    bool bLevel = false;  // opens during a level
};

void OpenShopTab(Vuda& game, int tab) {
    // The window has to be open first, since winShop is what takes the tab.
    game.OpenShop(true);
    game.winShop->SetActiveTab(tab);
}

// The dearest of those whose name needs the most room
std::string LongestName(Vuda& game, const std::string& cclass) {
    // Stays empty if the class has no item with a name or a price.
    std::string id;
    std::pair<size_t, int> most;
    for (const ItemDesc& desc : game.DBList) {
        // Pairs compare by length first and by price only when the lengths are equal: of two names
        // of 20 bytes, with prices 300 and 500, the second wins. The name is looked up in the
        // current language, so the item can differ from one language to the next.
        const std::pair size(game.GetString(desc.Text("name")).size(), desc.Int("price"));
        if (desc.Text("cclass") == cclass && size > most) most = size, id = desc.Text("id");
    }
    return id;
}

// The order matters in places. The later achievement pages show the counters set by the first one,
// and "friends_send" shows the friends that "friends" made, before "friends_nobody" removes them.
// The pages that need a level stand at the end, because a level stays open once one of them has
// been reached.
const Page kPages[] = {
    {"level_task",
     [](Vuda& game) {
         game.OpenLevelTask(true);
         game.winLevelTask->BonusList[1]->OnButtonClick(nullptr);
     },
     [](Vuda& game) { game.OpenLevelTask(false); }},
    {"level_buy_mine", [](Vuda& game) { game.OpenLevelBuyBonus(true, M3_BONUS_3); },
     [](Vuda& game) { game.OpenLevelBuyBonus(false); }},
    {"level_buy_dynamite", [](Vuda& game) { game.OpenLevelBuyBonus(true, M3_BONUS_4); },
     [](Vuda& game) { game.OpenLevelBuyBonus(false); }},
    {"level_buy_prism", [](Vuda& game) { game.OpenLevelBuyBonus(true, M3_BONUS_5); },
     [](Vuda& game) { game.OpenLevelBuyBonus(false); }},
    {"last_level", [](Vuda& game) { game.OpenLastLevel(true); },
     [](Vuda& game) { game.OpenLastLevel(false); }},
    {"level_result", [](Vuda& game) { game.OpenLevelResult(true); },
     [](Vuda& game) { game.OpenLevelResult(false); }},
    {"level_result_new_item",
     [](Vuda& game) {
         // The record stays in the list when the window closes, so it is added only the first time
         // and not again for each language.
         if (!game.GetObjectDesc("990001")) {
             ItemDesc& item = game.DBList.emplace_back();
             item.Set("cclass", "fish");
             item.Set("id", "990001");
             item.Set("icon", "interface/dummy_shop_icon.jpg");
         }
         game.OpenLevelResult(true);
         // Comes after OpenLevelResult, which makes the window that takes the item.
         game.winLevelResult->SetNewShopItem("990001");
     },
     [](Vuda& game) { game.OpenLevelResult(false); }},
    {"shop_fish", [](Vuda& game) { OpenShopTab(game, 0); }, [](Vuda& game) { game.OpenShop(false); }},
    {"shop_coral",
     [](Vuda& game) {
         // Set before the tab is opened, so that one item has a two-digit number in the store.
         game.SetStoreItem(2028, 12);
         OpenShopTab(game, 4);
     },
     [](Vuda& game) { game.OpenShop(false); }},
    {"shop_buy_fish", [](Vuda& game) { game.OpenShopBuy(true, LongestName(game, "fish")); },
     [](Vuda& game) { game.OpenShopBuy(false); }},
    {"shop_buy_decor", [](Vuda& game) { game.OpenShopBuy(true, LongestName(game, "decor")); },
     [](Vuda& game) { game.OpenShopBuy(false); }},
    {"shop_place",
     [](Vuda& game) {
         // The store has to hold the item before the window opens on it. Nothing of the kind is
         // done for "shop_buy_decor", which opens the same window to buy.
         game.SetStoreItem(2005, 12);
         game.OpenShopBuy(true, "2005");
     },
     [](Vuda& game) { game.OpenShopBuy(false); }},
    {"sell",
     [](Vuda& game) {
         // OpenSell isn't told what to sell, so a piece is put into game.decor beforehand.
         game.decor = game.NewDecor("2085");
         game.ShowEditBars();
         game.OpenSell(true);
     },
     [](Vuda& game) {
         game.OpenSell(false);
         // Takes the piece away again, or it would be in the tank on the pages that follow.
         game.ClearDecor();
     }},
    {"tank_map",
     [](Vuda& game) {
         game.OpenAquariums(true);
         game.winAquariums->ShowWarning(14);
     },
     [](Vuda& game) { game.OpenAquariums(false); }},
    {"buy_lives", [](Vuda& game) { game.OpenBuyLives(true); }, [](Vuda& game) { game.OpenBuyLives(false); }},
    {"options_lang", [](Vuda& game) { game.OpenOptionsLang(true); },
     [](Vuda& game) { game.OpenOptionsLang(false); }},
    {"options_gs",
     [](Vuda& game) {
         game.geo.bGameServices = game.geo.bNeedGSConnect = true;
         // 21 characters, to see whether a long id still fits its line.
         game.sNetID = "g01234567890123456789";
         game.OpenOptionsGS(true);
     },
     [](Vuda& game) {
         game.geo.bNeedGSConnect = false;
         game.OpenOptionsGS(false);
     }},
    {"options_gs_connecting",
     [](Vuda& game) {
         // Set outright, because the page before this one leaves it true.
         game.geo.bGameServices = false;
         game.geo.bNeedGSConnect = true;
         game.OpenOptionsGS(true);
     },
     [](Vuda& game) {
         game.geo.bNeedGSConnect = false;
         game.OpenOptionsGS(false);
     }},
    {"options_fb", [](Vuda& game) { game.OpenOptionsFB(true); },
     [](Vuda& game) { game.OpenOptionsFB(false); }},
    {"options_x",
     [](Vuda& game) {
         game.geo.bGameServices = game.geo.bNeedGSConnect = game.geo.bFacebook = true;
         game.sNetID = "g01234567890123456789";
         game.OpenOptionsX(true);
     },
     [](Vuda& game) {
         // All three are put back, so the pages after this one start as if nothing were connected.
         game.geo.bNeedGSConnect = game.geo.bGameServices = game.geo.bFacebook = false;
         game.OpenOptionsX(false);
     }},
    {"connect_game_services", [](Vuda& game) { game.ConnectGameServices(true); },
     [](Vuda& game) { game.MessageBox(); }},
    {"server_sync",
     [](Vuda& game) {
         // One side has small numbers and the other has up to seven digits, so that narrow and
         // wide columns stand next to each other.
         game.ServerSyncConflictMessage(true, {1'750'000'000, 13, 2, 1500, 15},
                                        {1'740'000'000, 1300, 125, 1'234'567, 1325});
     },
     [](Vuda& game) { game.ServerSyncConflictMessage(false); }},
    {"news", [](Vuda& game) { game.OpenNews(true); }, [](Vuda& game) { game.OpenNews(false); }},
    {"event", [](Vuda& game) { game.OpenEvent(true, 1); }, [](Vuda& game) { game.OpenEvent(false); }},
    {"daily_gift",
     [](Vuda& game) {
         game.OpenDailyGift(true);
         // The third gift is clicked, so the sheet shows a chosen one among the others.
         game.winDailyGift->GiftList[2]->ProcessClick();
     },
     [](Vuda& game) { game.OpenDailyGift(false); }},
    {"achievements",
     [](Vuda& game) {
         // Put to zero first, so that the numbers below don't build on those of the language
         // before.
         for (const char* id : {"plays", "level", "coins"}) game.UpdateAchievState(id, 0, 0);
         game.UpdateAchievState("plays", 35, 1);
         game.UpdateAchievState("level", 60, 1);
         game.UpdateAchievState("coins", 999999, 5);
         // The place scrolled to is kept in geo and not in the window, so it is set before the
         // window opens. This page shows the start of the list.
         game.geo.lAquaShopOffsetX = 0;
         game.OpenAchievements(true);
     },
     [](Vuda& game) { game.OpenAchievements(false); }},
    {"achievements_2",
     [](Vuda& game) {
         // 3900 units further along, times the scale of the screen, so that each screen shows the
         // same part of the list.
         game.geo.lAquaShopOffsetX = -650 * 6 * game.geo.fScreenScale;
         game.OpenAchievements(true);
     },
     [](Vuda& game) { game.OpenAchievements(false); }},
    {"achievements_3",
     [](Vuda& game) {
         // 13000 units along, for a part of the list that neither of the other two pages shows.
         game.geo.lAquaShopOffsetX = -650 * 20 * game.geo.fScreenScale;
         game.OpenAchievements(true);
     },
     [](Vuda& game) { game.OpenAchievements(false); }},
    {"leaderboard",
     [](Vuda& game) {
         MeetPlayers(game);
         game.OpenLeaderboard(true);
         // Without a text this closes the message box, as the message pages do. A message lying on
         // top would be taken for the page.
         game.MessageBox();
     },
     [](Vuda& game) { game.OpenLeaderboard(false); }},
    {"profile",
     [](Vuda& game) {
         game.sPlayerName = "Wolfgang W.";
         game.OpenPlayerProfile(true);
     },
     [](Vuda& game) { game.OpenPlayerProfile(false); }},
    {"portraits", [](Vuda& game) { game.OpenProfileIconSelector(true); },
     [](Vuda& game) { game.OpenProfileIconSelector(false); }},
    {"friends",
     [](Vuda& game) {
         MeetPlayers(game);
         // The tab, too, is kept in geo and is chosen before the window opens.
         game.geo.lAquaShopActiveTab = 0;
         game.OpenSocial(true);
     },
     [](Vuda& game) { game.OpenSocial(false); }},
    {"friends_send",
     [](Vuda& game) {
         game.geo.lAquaShopActiveTab = 2;
         game.OpenSocial(true);
     },
     [](Vuda& game) { game.OpenSocial(false); }},
    {"friends_nobody",
     [](Vuda& game) {
         game.ClearFriends();
         game.OpenSocial(true);
     },
     [](Vuda& game) { game.OpenSocial(false); }},
    {"message",
     [](Vuda& game) { game.MessageBox(game.GetString("sid_leaderboard_info"), "close_message_box"); },
     [](Vuda& game) { game.MessageBox(); }},
    {"message_extra_button",
     [](Vuda& game) {
         game.MessageBox(game.GetString("google_play_info"), "close_message_box", 4);
         // The box has to exist before it can get a second button, so this follows the call that
         // opens it.
         game.winMessage->SetExtraButton(game.GetString("google_play_on"), "");
     },
     [](Vuda& game) { game.MessageBox(); }},
    {"message_2b",
     [](Vuda& game) {
         game.MessageBox2B(true, game.GetString("sid_new_version"), game.GetString("sid_load"), "",
                           game.GetString("sid_not_now"), "close");
     },
     [](Vuda& game) { game.MessageBox2B(false); }},
    {"no_turns", [](Vuda& game) { game.OpenNoTurns(true); },
     [](Vuda& game) { game.OpenNoTurns(false, true); }, true},
    {"buy_harpoon", [](Vuda& game) { game.OpenBuyBonus(true, M3_BONUS_1); },
     [](Vuda& game) { game.OpenBuyBonus(false); }, true},
    {"buy_trident", [](Vuda& game) { game.OpenBuyBonus(true, M3_BONUS_2); },
     [](Vuda& game) { game.OpenBuyBonus(false); }, true},
    {"buy_glove", [](Vuda& game) { game.OpenBuyBonus(true, M3_BONUS_6); },
     [](Vuda& game) { game.OpenBuyBonus(false); }, true},
    {"level_exit", [](Vuda& game) { game.OpenOptionsLevelExit(true); },
     [](Vuda& game) { game.OpenOptionsLevelExit(false); }, true},
};

using Languages = std::vector<std::string>;

// One long step ends every entry animation.
void Settle(GameScreen& game) {
    // Results go first, so that the long frame after them already works with the texts and
    // pictures that have arrived.
    game.machine.workers.Deliver();
    game.geo.fDeltaTime = 1;
    game.geo.ui->ProcessFrame();
    Core::EmptyBin();
}

// Opens each page in each language and calls look while it is open. What look sees has settled:
// the language's texts are delivered before the first page, and the page's own animation is over.
// Both the check of the texts and the sheets of pictures go through here, so they see the same
// pages in the same state.
template <class Look>
void OpenAll(GameScreen& game, const Languages& languages, Look look) {
    // None, one digit and two digits, so that the boosters' counters are seen in each width.
    game.geo.BonusNum = {0, 0, 3, 12, 0, 0};
    // Three, four and two digits for the lines of the result, which add up to 1465.
    game.geo.lLevelBonus = 150, game.geo.lMovesBonus = 1255, game.geo.lStarsBonus = 60;
    game->SetLevel(5);
    for (const std::string& language : languages) {
        game.geo.SetLang(language);
        // The texts of a language come through the workers. Without this the first page would be
        // built from those of the language before.
        Settle(game);
        for (const Page& page : kPages) {
            // Only the first of these pages finds no map and opens the level; the others use the
            // same one. The pages before them are seen without a level behind them.
            if (page.bLevel && !game->winmap) game.OpenLevel(5);
            page.open(*game.entry.gamecore);
            Settle(game);
            look(page, language);
            page.close(*game.entry.gamecore);
        }
        // The next language starts with pages that don't belong to a level.
        game.CloseLevel();
    }
}

// The parameter is the width and the height of the screen in pixels.
class DialogPages : public GameTest, public testing::WithParamInterface<std::pair<int, int>> {};

}  // namespace

TEST_P(DialogPages, EveryTextStaysInItsPlace) {
    const auto [width, height] = GetParam();
    GameScreen game(width, height);
    ASSERT_TRUE(game.IsReady());
    const Languages all = {"en", "de", "fr", "es", "pt", "it", "ru", "pl"};
    OpenAll(game, all, [&](const Page& page, const std::string& language) {
        // The window just opened is the last one, or the last one on the blocker.
        Core* window = game.geo.ui->List.back().get();
        // The blocker keeps itself at the end of the list, so the page's window is then the one
        // before it. An open page makes sure that there are two.
        if (window->bEndOfList) window = game.geo.ui->List[game.geo.ui->List.size() - 2].get();
        // Page and language go along as a label, because one run covers them all and a failure
        // must say where it was.
        ExpectTextsInPlace(*window, page.name + ", " + language);
    });
}

// "sprite_copy_a" fades alpha alone. Where blending expects colours multiplied by it, a picture flashes white
// while its window fades in.
TEST(DialogPictures, DontFlashAsTheirWindowFadesIn) {
    GameScreen game;
    GpuRecorder& gpu = game.machine.stage.gpu;
    // Draws know only their program, so this one is fetched to pick the fading pictures out of a
    // frame.
    const GpuProgram fades = game.geo.NewShader("sprite_copy_a")->shaderProgram;
    for (const Page& page : kPages) {
        if (page.bLevel && !game->winmap) game.OpenLevel(5);
        page.open(*game.entry.gamecore);
        game.Run(1);  // its pictures arrive
        // Throws away what was drawn while the page was loading, so that only the one frame after
        // it is judged.
        gpu.Reset();
        game.Frame();
        // With the factor "one" a colour is added in full, whatever its alpha: white at an alpha
        // of 0.1 would add 1 and not 0.1.
        for (const auto& draw : gpu.draws)
            EXPECT_FALSE(draw.program == fades && draw.sourceFactor == "one") << page.name;
        page.close(*game.entry.gamecore);
    }
}

// English, the longest words and other letters; the text test above looks at all the rest.
TEST_P(DialogPages, Pictures) {
    const auto [width, height] = GetParam();
    // The order of these three matters: the shutter draws into the stage and the game into the
    // shutter, so the game has to be destroyed first.
    GlStage gl(width, height);
    GpuShutter gpu(*gl.gpu, false);
    GameScreen game(width, height, &gpu);
    ASSERT_TRUE(game.IsReady());

    // Multiplied before it is divided, as whole numbers would otherwise give 0. The cells are 540
    // high for 1920x1080, 562 for 1024x600 and 432 for 2400x1080.
    const int cell_width = 960, cell_height = cell_width * height / width;
    // Only the widest choice of letters on one screen; the other two screens are there for the
    // layout.
    const Languages shown = width == 1920 ? Languages{"en", "de", "ru"} : Languages{"en"};
    // OpenAll finishes one language before it starts the next, so each page's sheet stays here
    // half filled until the last language is through.
    std::map<std::string, Bitmap> sheets;
    OpenAll(game, shown, [&](const Page& page, const std::string& language) {
        game.Frame();  // what comes into sight asks for its pictures
        // Both calls belong to the loop. A picture that arrives can lead to a request for another,
        // so delivering and a frame take turns, 60 times at most.
        for (int i = 0; i < 60; ++i) game.machine.workers.Deliver(), game.geo.ProcessFrame();
        Settle(game);
        // Open for one frame only: the frames before it need no drawing, and this is the one that
        // is read back.
        gpu.bOpen = true;
        game.Frame();
        gpu.bOpen = false;
        Bitmap& sheet = sheets[page.name];
        // Made when the page comes up for the first time, with room for every language: three
        // cells of 540 make 1620.
        if (sheet.IsEmpty()) sheet = Bitmap(cell_width, int(shown.size()) * cell_height);
        // The language's row in the sheet: "en" is 0, "de" is 1 and "ru" is 2, which start at 0,
        // 540 and 1080.
        const auto place = int(std::ranges::find(shown, language) - shown.begin());
        sheet.Copy(gl.gpu->ReadBackBuffer().Scaled(cell_width, cell_height, true), 0, place * cell_height);
    });
    const auto folder = SourceDir() / "build/pictures";
    std::filesystem::create_directories(folder);
    // The width is part of the name, as in dialog_sell_1920.png, so the screens don't overwrite
    // each other's sheets.
    for (const auto& [name, sheet] : sheets)
        EXPECT_TRUE(sheet.SavePng(folder / ("dialog_" + name + "_" + std::to_string(width) + ".png")));
}

// Each case is named by its width alone. Names must differ within a suite, so another screen needs
// a width that isn't here yet.
INSTANTIATE_TEST_SUITE_P(Screens, DialogPages,
                         testing::Values(std::pair(1920, 1080), std::pair(1024, 600), std::pair(2400, 1080)),
                         [](const auto& info) { return std::to_string(info.param.first); });
