// The windows in which the player meets rewards and other players, on the whole game.
#include <gtest/gtest.h>

#include <set>

#include "engine/Prices.h"
#include "screens/GameScreen.h"
#include "social/WinM3Achievements.h"
#include "social/WinM3DailyGift2.h"
#include "social/WinM3Leaderboard.h"
#include "social/WinM3LeaderboardIcon.h"
#include "social/WinM3OptionsGS.h"
#include "social/WinM3PlayerProfile.h"
#include "social/WinM3ProfileIconSelector.h"
#include "social/WinM3Social.h"

namespace {

class SocialWindows : public GameTest {};

}  // namespace

// The gift is chosen by the player's one tap, but paid when the window closes or the game goes to
// the background, whichever comes first. The coins are compared at every stage, so that neither a
// payment too early nor a second one slips through.
TEST_F(SocialWindows, TheGiftOfTheDayIsPaidOnceWhicheverBoxIsOpened) {
    GameScreen game;
    ASSERT_TRUE(game.IsReady());
    game->bShowDailyGiftOnLoaded = true;
    game.geo.lCurrentLevel = 2;
    game.Run(0.1);
    ASSERT_TRUE(game->winDailyGift) << "the first start of a day, from level 2 on";
    // The index is set after the window has opened and before a box is tapped, so the gift due is
    // kGifts[0] and the amounts below are known.
    game.geo.lDailyGiftID = 0;
    const int coins = game.geo.lCoinsNum;
    game.Run(0.5);

    auto& boxes = game->winDailyGift->GiftList;
    // Any box must give the same gift; the sixth is taken here, and its neighbour must still hide
    // its amount right after the tap.
    game.Click(*boxes[5]);
    EXPECT_EQ(boxes[4]->winNum->fAlpha, 0) << "a closed box keeps its secret";
    game.Run(2.5);
    EXPECT_EQ(boxes[5]->winNum->sText, std::to_string(kGifts[0].amount));
    int open = 0;
    std::set<std::string> amounts;
    // The comma joins two steps in one statement: bOpenState adds 0 or 1 to the sum, and the set
    // drops equal amounts, so its size is the number of different ones.
    for (const auto& box : boxes) open += box->bOpenState, amounts.insert(box->winNum->sText);
    EXPECT_EQ(open, 8);
    EXPECT_GE(amounts.size(), 4u) << "the others hold other gifts";
    EXPECT_EQ(game.geo.lCoinsNum, coins) << "not before the player takes it";

    game.entry.OnDeactivate();  // whoever leaves now has it
    EXPECT_EQ(game.geo.lCoinsNum, coins + kGifts[0].amount);
    game.entry.OnActivate();
    // The payment was made when the game was deactivated, so this button may only close the
    // window; the sum after it is the same as before.
    game.Click(*game->winDailyGift->winCloseButton);
    EXPECT_FALSE(game->winDailyGift);
    EXPECT_EQ(game.geo.lCoinsNum, coins + kGifts[0].amount);
}

// The same button has two effects. Its first click opens a box and leaves both the window and the
// gems as they were; the second, only 0.2 s later, pays kGifts[3] and closes.
TEST_F(SocialWindows, OkWithoutAChoiceOpensABoxFirst) {
    GameScreen game;
    game->bShowDailyGiftOnLoaded = true;
    game.geo.lCurrentLevel = 2;
    game.Run(0.5);
    ASSERT_TRUE(game->winDailyGift);
    game.geo.lDailyGiftID = 3;
    const int gems = game.geo.lPremNum;
    game.Click(*game->winDailyGift->winCloseButton);
    ASSERT_TRUE(game->winDailyGift);
    EXPECT_EQ(game.geo.lPremNum, gems);
    game.Run(0.2);
    game.Click(*game->winDailyGift->winCloseButton);
    EXPECT_FALSE(game->winDailyGift);
    EXPECT_EQ(game.geo.lPremNum, gems + kGifts[3].amount);
}

TEST_F(SocialWindows, ACardCollectsItsPrize) {
    GameScreen game;
    // The count is raised before the window opens, so the first card is built with its button
    // already showing.
    game->DataServer->ProcessAchiev("plays", 10);
    const int gems = game.geo.lPremNum;
    game->OpenAchievements(true);
    game.Frame();
    ASSERT_EQ(game->winAchiev->IconsList.size(), game->DBAchievList.size());
    // The card belongs to the window, and collecting closes that window, so the reference must not
    // be used after the click.
    const WinM3AchievIcon& card = *game->winAchiev->IconsList[0];
    ASSERT_EQ(card.Desc->Text("id"), "plays");
    ASSERT_TRUE(card.winOk->bVisible);
    game.Click(*card.winOk);
    EXPECT_EQ(game.geo.lPremNum, gems + kAchievementPrizes[0]);
    EXPECT_FALSE(game->winAchiev);
    // Collecting does more than pay: it also moves another achievement, "unlocked", on by one.
    EXPECT_EQ(game->GetAchievDesc("unlocked")->Int("achiev_counter"), 1) << "the first tank is open";

    game->OpenAchievements(true);
    EXPECT_FALSE(game->winAchiev->IconsList[0]->winOk->bVisible);
    game->DataServer->ProcessAchiev("plays", 40);
    EXPECT_TRUE(game->winAchiev->IconsList[0]->winOk->bVisible) << "the open window follows";
}

TEST_F(SocialWindows, TheLeaderboardRanksAndTrustsNoAddress) {
    GameScreen game;
    game->OpenLeaderboard(true);
    EXPECT_TRUE(game->winMessage) << "how to take part";
    game->MessageBox();
    // The first number decides before the others: 12 beats 10, though "first" has just 1 as its
    // second. "nine" leads the remaining three, and "five" and "later", equal in all three
    // numbers, keep the order in which they were added.
    game->LeaderboardAddUser("1", 10, 5, 0, "five", "avatars/icon_gamer_012.jpg");
    game->LeaderboardAddUser("2", 12, 1, 0, "first", "-");
    game->LeaderboardAddUser("3", 10, 9, 70, "nine", "");
    game->LeaderboardAddUser("4", 10, 5, 0, "later", "https://pictures.example/a.jpg");
    game->UpdateLeaderboardList();
    game.Run(0.2);
    const auto& rows = game->winLeaderboard->winList->winContent->List;
    const char* const names[] = {"first", "nine", "five", "later"};
    const char* const pictures[] = {"avatars/icon_gamer_001.jpg", "avatars/icon_gamer_001.jpg", "",
                                    "https://pictures.example/a.jpg"};
    // The loop below indexes four rows, so a wrong count has to end the test here.
    ASSERT_EQ(rows.size(), 4u);
    for (int i = 0; i < 4; ++i) {
        const auto& row = dynamic_cast<const WinM3LeaderboardIcon&>(*rows[i]);
        EXPECT_EQ(row.winName->sText, names[i]);
        EXPECT_EQ(row.winPos->sText, std::to_string(i + 1));
        EXPECT_EQ(row.winPlayerIcon->WinTexture ? row.winPlayerIcon->WinTexture->sFilename : "", pictures[i]);
    }
    game->OpenLeaderboard(false);
    game->OpenLeaderboard(true);
    EXPECT_FALSE(game->winMessage) << "told once";
}

TEST_F(SocialWindows, NameAndPortraitSurviveARestart) {
    // The files of the first game outlive it: the inner block destroys that game before the second
    // one starts from them.
    std::map<std::string, Bytes> saved;
    {
        GameScreen game;
        game.geo.sGameServicePlayerName = "Fisherman’s 🐟🐟";  // the second fish fits only by half
        game->OpenPlayerProfile(true);
        EXPECT_EQ(game->winPlayerProfile->sPlayerNameBuffer, "Fisherman’s");
        // Only sCommand matters to the handler, so a bare button made here stands for the one in
        // the window.
        WinG button(game.geo);
        button.sCommand = "open_soft_keyboard";
        game->winPlayerProfile->OnButtonClick(&button);
        // The kept name has eleven letters, and one Backspace takes a whole letter, even the curly
        // apostrophe of three bytes. Without emptying the buffer the new name would be added to
        // the old one.
        for (int i = 0; i < 11; ++i) game.entry.OnKey(StageKey::Backspace);
        game.entry.OnText("O'Neil Юля");
        EXPECT_EQ(game->winPlayerProfile->winName->sText, "O'Neil Юля") << "it follows every key";
        // The name has 10 UTF-16 units: six for O'Neil, one for the space, three for the rest. A
        // fish needs two and would make 12, so it is refused whole instead of leaving half a pair
        // behind.
        game.entry.OnText("🐟");
        EXPECT_EQ(game->winPlayerProfile->sPlayerNameBuffer, "O'Neil Юля")
            << "one unit is no room for an emoji";

        game->OpenProfileIconSelector(true);
        game.Frame();
        // Portrait codes count from 1 and the list from 0: entry 4 gives code 5 and the picture
        // 005.
        game.Click(*game->winProfileIconSelector->IconsList[4]);
        EXPECT_EQ(game->lPlayerIconCode, 5);
        EXPECT_EQ(game->winPlayerProfile->winIcon->WinTexture->sFilename, "avatars/icon_gamer_005.jpg");
        game->OpenProfileIconSelector(false);
        game.Click(*game->winPlayerProfile->winCloseButton);
        EXPECT_FALSE(game->winPlayerProfile);
        game.entry.OnQuit();
        saved = game.machine.storage.files;
    }
    GameScreen game(1920, 1080, nullptr, kNetStore, std::move(saved));
    EXPECT_EQ(game->sPlayerName, "O'Neil Юля");
    EXPECT_EQ(game->lPlayerIconCode, 5);
}

// Three ways to leave the profile without its close button. OnQuit isn't called in any of them, so
// the name has to reach the storage by itself within the 3 s that follow.
TEST_F(SocialWindows, ANameStaysHoweverTheProfileCloses) {
    constexpr void (*endings[])(GameScreen&) = {
        [](GameScreen& game) { game.entry.OnKey(StageKey::Enter); },  // and then the game is killed
        [](GameScreen& game) { game->OpenPlayerProfile(false); },
        [](GameScreen& game) { game->OpenShop(true); },
    };
    for (const auto end : endings) {
        GameScreen game;
        // A new player's portrait is drawn by chance. It is noted first, because a restart that
        // had lost it could draw another.
        const int portrait = game->lPlayerIconCode;
        game->OpenPlayerProfile(true);
        game.Click(*game.FindButton("open_soft_keyboard"));
        game.entry.OnText("Mia");
        end(game);
        game.Run(3);
        GameScreen next(1920, 1080, nullptr, kNetStore, game.machine.storage.files);
        EXPECT_EQ(next->sPlayerName, "Mia");
        EXPECT_EQ(next->lPlayerIconCode, portrait) << "the one that was drawn for a new player";
    }
}

TEST_F(SocialWindows, TheSignInSwitchShowsEveryState) {
    GameScreen game;
    game->OpenOptionsGS(true);
    const WinM3OptionsGS& dialog = *game->winOptionsGS;
    // The label is compared with the game's own translated string, so the check holds in whatever
    // language the game runs.
    const auto shows = [&](const char* sid) {
        return dialog.winGSButton->winText->sText == game->GetString(sid);
    };
    EXPECT_TRUE(shows("google_play_off"));
    game.Click(*dialog.winGSButton);
    EXPECT_TRUE(shows("sid_connecting"));
    // These two fields play the answer of the service; Update() then carries them into the open
    // dialog.
    game.geo.bGameServices = true;
    game->sNetID = "g123";
    game->Update();
    EXPECT_TRUE(shows("google_play_on"));
    EXPECT_EQ(dialog.winGSID->sText, "ID: g123");
    game.Click(*dialog.winGSButton);
    EXPECT_TRUE(shows("google_play_off")) << "turned off, though the service hasn't answered yet";
    EXPECT_EQ(dialog.winGSID->sText, "");
    game.Click(*dialog.winCloseButton);
    EXPECT_FALSE(game->winOptionsGS);
    EXPECT_FALSE(game->winModalBlocker);
}

TEST_F(SocialWindows, FriendsStandUnderTheTabsOfTheirRequests) {
    GameScreen game(1920, 1080, nullptr, 1);
    // Here -1 stands for no request and 0 for one still unanswered by the player; "both" has a
    // request in each direction and must appear under both tabs.
    struct {
        const char* name;
        int level, mine, theirs;
    } const friends[] = {{"asked", 5, 0, -1}, {"sent", 9, 1, -1}, {"waits", 5, -1, 0}, {"both", 3, 1, 0}};
    for (const auto& user : friends) {
        M3UserData& data = game->AddFriendData(user.name, user.name, user.name, user.level);
        data.lMyRequestStatus = user.mine;
        data.lFriendRequestStatus = user.theirs;
    }
    // Its level of 50 would put this one at the top of the first tab, but with an empty first
    // argument it must not appear under any tab.
    game->AddFriendData("", "unlisted", "unlisted", 50);
    WinG button(game.geo);
    button.sCommand = "social";
    game->OnButtonClick(&button);
    ASSERT_TRUE(game->winSocial);

    // Rows go by falling level, 9, 5, 5, 3, and equal levels keep the order of adding. The third
    // tab takes those with theirs at 0, the fourth those with mine at 1.
    const std::vector<std::string> tabs[] = {
        {"sent", "asked", "waits", "both", ""},  // the last row invites
        {"sent", "asked", "waits", "both"},
        {"waits", "both"},
        {"sent", "both"},
    };
    for (int tab = 0; tab < 4; ++tab) {
        game->winSocial->SetActiveTab(tab);
        std::vector<std::string> rows;
        for (const auto& row : game->winSocial->IconsList)
            rows.push_back(row->UserData ? row->UserData->uid : "");
        EXPECT_EQ(rows, tabs[tab]) << tab;
    }
    // The loop has left the fourth tab active. Its two rows, "sent" and "both", drop out once
    // their status is 2, and the tab is empty.
    game->FindFriendData("sent")->lMyRequestStatus = game->FindFriendData("both")->lMyRequestStatus = 2;
    game->UpdateSocial();
    EXPECT_TRUE(game->winSocial->winTextBlock->bVisible) << "an empty tab says what to do";

    game->winSocial->SetActiveTab(0);
    for (int i = 0; i < 12; ++i) game->AddFriendData("0", "", "more", 1);
    game->UpdateSocial();
    game.entry.OnWheel(-1);
    game.Frame();
    EXPECT_LT(game->winSocial->scroll.Offset(), 0);
    game.Click(*game->winSocial->winNextButton);
    game.Run(1);
    // Five steps of 128.64 make 643.2; the cast drops the fraction, so the offset is -643.
    EXPECT_EQ(game->winSocial->scroll.Offset(), -int(5 * 128.64));
    // The command that opened the window closes it when it comes again.
    game->OnButtonClick(&button);
    EXPECT_FALSE(game->winSocial);
}

TEST_F(SocialWindows, ABoardClosesWhatWouldStickOutAroundIt) {
    GameScreen game;
    game->OpenLeaderboard(true);
    game->OpenPlayerProfile(true);
    game->OpenProfileIconSelector(true);
    game.OpenLevel(5);
    EXPECT_FALSE(game->winLeaderboard || game->winPlayerProfile || game->winProfileIconSelector);
}
