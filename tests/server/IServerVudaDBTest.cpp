/*
 * Checks the player server that keeps its state in a save file: lives, gifts, purchases, levels,
 * tanks, and how they survive a restart. Most tests drive run->server, then compare the live
 * values in run->geo with the stored fields and counters, and look at what run->host was told.
 * Time comes from a clock the tests move themselves, so refills, new days and hunger can be worked
 * out to the second. A restart loads the state anew, which is why tests fetch run->geo again after
 * one and copy what they want to compare.
 */
#include <map>

#include "engine/Prices.h"
#include "server/PlayerTest.h"

namespace {

constexpr int kHour = 3600, kDay = 24 * kHour;

using IServerVudaDBTest = PlayerTest;

}  // namespace

// --- Save and load

TEST_F(IServerVudaDBTest, ANewPlayer) {
    const PlayerState& geo = run->geo;
    EXPECT_TRUE(run->server->bNoSaveFile);
    EXPECT_EQ(geo.lCoinsNum, 1500);
    EXPECT_EQ(geo.lPremNum, 15);
    EXPECT_EQ(geo.lLivesNum, 5);
    EXPECT_EQ(geo.BonusNum, (std::array<int32_t, 6>{3, 3, 1, 1, 1, 3}));
    EXPECT_TRUE(geo.bNeedAcceptDailyGift);
    // The very first start already counts as a new day, hence the waiting gift.
    EXPECT_EQ(Counted("DAILY"), 1);
    EXPECT_TRUE(Start());  // even a crash in the first second leaves a game to go on with
}

TEST_F(IServerVudaDBTest, ASaveFollowsTheFirstChangeByTwoSeconds) {
    // Gets earlier changes out of the way, so that the writes counted from here belong to this
    // test.
    run->server->SavePending();
    const int before = storage.writes;
    run->server->SetOptions(1, 1);
    run->server->ProcessFrame(0.5);
    // The frame of 0.5 s does not count towards the delay. Seven frames of 0.25 s, 1.75 s
    // together, pass without a write, and the eighth brings it. The changes made meanwhile do not
    // put the save off, but they are in it: the last n is 1.5 * 4 = 6.
    for (double time = 0; time < 1.75; time += 0.25) {
        run->server->SetSystemParamI("n", int(time * 4));
        run->server->ProcessFrame(0.25);
        EXPECT_EQ(storage.writes, before) << time;
    }
    run->server->ProcessFrame(0.25);
    EXPECT_EQ(storage.writes, before + 1);
    ASSERT_TRUE(Start());
    EXPECT_EQ(run->server->GetSystemParamI("n"), 6);
    EXPECT_FALSE(run->geo.bSound);
}

TEST_F(IServerVudaDBTest, EveryOperationChangesTheCounterAndWhatIsStored) {
    // After any sequence of operations a restart at the same moment gives the same player.
    for (int i = 0; i < 400; i++) {
        // Taken anew in each round, because the restart at the end of the last one replaced the
        // run.
        PlayerState& geo = run->geo;
        IServerVudaDB& server = *run->server;
        geo.lStarsBonus = random.Below(100);
        geo.bPlayMode = random.Below(2);
        switch (random.Below(10)) {
            case 0:
                server.PlayRequest();
                break;
            case 1:
                server.UpdateLevelResult(true, geo.lCurrentLevel++, random.Below(50),
                                         {.lLevelDefaultCoinsNum = 10});
                break;
            case 2:
                server.UpdateLevelResult(false, geo.lCurrentLevel, 0, {});
                break;
            case 3:
                server.BuyLives();
                break;
            case 4:
                server.BuyTurns(random.Below(2));
                break;
            case 5:
                server.BuyBonus(random.Below(6));
                break;
            case 6: {
                const int code = random.Below(6);
                // UseBonus only records the number that is left, so the booster has to be taken
                // off beforehand.
                if (geo.BonusNum[code] > 0) geo.BonusNum[code]--;
                server.UseBonus(code);
                break;
            }
            case 7:
                // Otherwise the gift would be refused after the first time on the same day.
                geo.bNeedAcceptDailyGift = true;
                server.AcceptDailyGift(random.Below(10));
                break;
            case 8:
                server.SetActiveTank(random.Below(3));
                break;
            case 9:
                Wait(random.Below(2 * kHour));
                break;
        }
        server.UpdateLives();
        // The argument forces a write. Without it the stored time may lag behind the live one, and
        // the comparison below would fail.
        server.UpdateUnlimLivesTime(true);
        // A copy, since the restart leaves nothing of the old state to compare with.
        const PlayerState before = geo;
        Restart();
        const PlayerState& after = run->geo;
        ASSERT_EQ(after.lCoinsNum, before.lCoinsNum) << i;
        ASSERT_EQ(after.lPremNum, before.lPremNum) << i;
        ASSERT_EQ(after.lLivesNum, before.lLivesNum) << i;
        ASSERT_EQ(after.lCurrentLevel, before.lCurrentLevel) << i;
        ASSERT_EQ(after.lLooseRow, before.lLooseRow) << i;
        ASSERT_EQ(after.BonusNum, before.BonusNum) << i;
        ASSERT_EQ(after.lCurrentAquariumID, before.lCurrentAquariumID) << i;
        ASSERT_EQ(after.lUnlimLivesTimeSeconds, before.lUnlimLivesTimeSeconds) << i;
    }
}

TEST_F(IServerVudaDBTest, ASaveThatHoldsNoPlayerIsKeptAside) {
    const std::string whole = run->server->nanodb.Dump();
    // Puts the first argument in place of the first occurrence of the second. If the dump does not
    // contain the second, replace throws, so a change of the save format shows up here.
    const auto with = [&whole](std::string_view wrong, std::string_view right) {
        return std::string(whole).replace(whole.find(right), right.size(), wrong);
    };
    for (const std::string& text : {std::string("no tables at all"), whole.substr(0, whole.size() / 2),
                                    with("#'3',", "#'1',"), with("Aquarhums", "Aquariums")}) {
        // Written past the server, as if the file had been damaged while the game was off.
        run->save.Save(text, "", true);
        EXPECT_FALSE(Start()) << text;
        EXPECT_TRUE(run->server->bNoSaveFile);
        EXPECT_EQ(run->geo.lCoinsNum, 1500) << text;  // a whole new game, not a stuck one
        EXPECT_TRUE(run->host.Called("Update"));
        const std::string kept =
            std::string(DataSaveMobile::kSaveFile) + ".bad" + std::to_string(clock.unixSeconds);
        EXPECT_EQ(run->save.Load(kept, true), text);
        // The name of the kept file holds the time in seconds, so the next damaged text needs a
        // later one to get a file of its own.
        clock.Advance(1000);
        // The new game was saved in place of the damaged one, so this start finds a player again.
        EXPECT_TRUE(Start());
    }
}

TEST_F(IServerVudaDBTest, GlovesAreGivenOnce) {
    // A start from an existing save comes first, so that anything it may hand out is there before
    // the number is set to zero. The second restart must not fill it up again.
    Restart();
    run->geo.BonusNum[M3_BONUS_6] = 0;
    run->server->UseBonus(M3_BONUS_6);
    Restart();
    EXPECT_EQ(run->geo.BonusNum[M3_BONUS_6], 0);
}

TEST_F(IServerVudaDBTest, ProfileAndWishesComeBack) {
    // Quotes, hash signs, brackets and the word TABLE could be mistaken for the syntax of the save
    // itself, and the fifth name is not ASCII.
    for (const char* name : {"O'Neil", "\"Ace\"", "#", ")", "Ёжик 🐠", "TABLE 'Users'"}) {
        run->host.sPlayerName = name;
        run->host.lPlayerIconCode = 42;
        run->server->UpdatePlayerProfile();
        Restart();
        EXPECT_EQ(run->host.sPlayerName, name);
        EXPECT_EQ(run->host.lPlayerIconCode, 42);
    }
    run->geo.sLanguageID = "en";
    run->server->SetLang("ru");
    // The first argument picks the option, 1 for sound and 2 for music, and 1 as the second turns
    // it off. Only the music may be silent after the restart.
    run->server->SetOptions(2, 1);
    run->server->SetGSConnect(true);
    run->server->SetFBConnect(true);
    // The last wish counts, so the restart must not sign in.
    run->server->SetFBConnect(false);
    Restart();
    EXPECT_FALSE(run->geo.bMusic);
    EXPECT_TRUE(run->geo.bSound);
    EXPECT_TRUE(run->geo.bNeedGSConnect);
    EXPECT_TRUE(run->host.Called("gameservice_signin"));
    EXPECT_FALSE(run->host.Called("fb_signin"));
    EXPECT_FALSE(run->host.Called("SetLang ru"));  // "" stands for it, and is the language at the start

    lNetCode = kNetStore2;
    Restart();
    run->server->SetFBConnect(true);
    EXPECT_FALSE(run->host.Called("fb_signin"));
}

// --- Time

TEST_F(IServerVudaDBTest, LivesComeBackOverTime) {
    const int64_t now = clock.unixSeconds;
    // A life takes 1800 s. With 2 lives and 4000 s gone, two come back, 400 s are left over and
    // the countdown shows 1400. The 100 days divide evenly, so their countdown is a full 1800.
    // With five lives there is no refill and the stored moment stays. A moment in the future gives
    // no life and is replaced by the present.
    const struct {
        const char* what;
        int lives;
        int64_t sinceLast;
        int livesAfter;
        int countdown;
        bool moved;  // the moment of the last refill
    } cases[] = {
        {"nothing yet", 3, 1799, 3, 1, false},       {"one, and a rest", 3, 2000, 4, 1600, true},
        {"two, and a rest", 2, 4000, 4, 1400, true}, {"never more than five", 2, 100 * kDay, 5, 1800, true},
        {"full", 5, 4000, 5, 1400, false},           {"clock set back", 3, -5000, 3, 1800, true},
        {"years away", 0, now, 5, 1400, true},
    };
    for (const auto& c : cases) {
        Store("LIVES", c.lives);
        Store("LLT", now - c.sinceLast);
        Restart();
        EXPECT_EQ(run->geo.lLivesNum, c.livesAfter) << c.what;
        EXPECT_EQ(run->geo.lRefillTimeSeconds, c.countdown) << c.what;
        EXPECT_EQ(Stored("LLT"), c.moved ? now : now - c.sinceLast) << c.what;

        // While the game runs, the number of lives comes from the live state but the last refill
        // from the save, so each is set in its own place.
        run->geo.lLivesNum = c.lives;
        Store("LLT", now - c.sinceLast);
        run->server->UpdateLives();  // the same while the game runs
        EXPECT_EQ(run->geo.lLivesNum, c.livesAfter) << c.what;
        EXPECT_EQ(run->geo.lRefillTimeSeconds, c.countdown) << c.what;
        EXPECT_EQ(Stored("LIVES"), c.livesAfter) << c.what;
    }
}

TEST_F(IServerVudaDBTest, AWeekOfLosing) {
    int played = 0;
    // Lives are used up in the second they appear, so the number of games equals the number of
    // lives. The last term is 603,400 / 1800 = 335, which makes 345 games in a week.
    for (int second = 0; second < 7 * kDay; second++) {
        while (run->geo.lLivesNum > 0) {
            run->server->PlayRequest();
            run->server->UpdateLevelResult(false, 1, 0, {});
            played++;
        }
        Wait(1);
    }
    // Five at once; all five again at the first check, 1400 s later; then one each half hour.
    EXPECT_EQ(played, 5 + 5 + (7 * kDay - 1400) / 1800);
    EXPECT_EQ(run->geo.lLooseRow, played);
    EXPECT_EQ(run->geo.lCoinsNum, 1500);
    EXPECT_EQ(Counted("PLAYS"), played);
}

TEST_F(IServerVudaDBTest, UnlimitedLivesRunOn) {
    const int gift = kGifts[8].amount;
    run->server->AcceptDailyGift(8);
    // Lets a second gift be taken on the same day. It must add to what is left of the first: gift
    // - 100 + gift.
    run->geo.bNeedAcceptDailyGift = true;
    Wait(100);
    run->server->AcceptDailyGift(8);
    EXPECT_EQ(run->geo.lUnlimLivesTimeSeconds, 2 * gift - 100);
    for (int i = 0; i < 10; i++) run->server->PlayRequest();
    EXPECT_EQ(run->geo.lLivesNum, 5);

    run->server->SavePending();
    // Advance counts in milliseconds, so this is 200 s. They are taken off at the next start,
    // which finds the time left and the moment it was stored.
    clock.Advance(200 * 1000);  // while the game is off
    ASSERT_TRUE(Start());
    EXPECT_EQ(run->geo.lUnlimLivesTimeSeconds, 2 * gift - 300);
    // No frames run here, so UpdateLives has to work out the lost time from the clock alone.
    clock.Advance(200 * 1000);  // asleep
    run->server->UpdateLives();
    EXPECT_EQ(run->geo.lUnlimLivesTimeSeconds, 2 * gift - 500);
    // Uses up the time to the second, after which a level costs a life again.
    Wait(2 * gift - 500);
    run->server->PlayRequest();
    EXPECT_EQ(run->geo.lLivesNum, 4);

    // The stored moment lies in the future. The time gone is then taken as none and the 600 s stay
    // whole.
    Store("ULT", clock.unixSeconds + kDay);  // the clock was set back
    Store("ULT_VAL", 600);
    Restart();
    EXPECT_EQ(run->geo.lUnlimLivesTimeSeconds, 600);
}

TEST_F(IServerVudaDBTest, TheStoredTimeOfUnlimitedLivesIsRenewedSeldom) {
    Store("ULT_VAL", 1000);
    // A lag of 180 s is still allowed, one of 181 s is not. When the value is written, the moment
    // goes with it, as the two are read together at a start.
    run->geo.lUnlimLivesTimeSeconds = 820;
    run->server->UpdateUnlimLivesTime();
    EXPECT_EQ(Stored("ULT_VAL"), 1000);
    run->geo.lUnlimLivesTimeSeconds = 819;
    run->server->UpdateUnlimLivesTime();
    EXPECT_EQ(Stored("ULT_VAL"), 819);
    EXPECT_EQ(Stored("ULT"), clock.unixSeconds);
}

TEST_F(IServerVudaDBTest, ANewDayBringsOneGift) {
    run->server->AcceptDailyGift(run->geo.lDailyGiftID);
    const int64_t midnight = clock.unixSeconds / kDay * kDay;
    // The order matters, since each start is judged against the one before. Any other day counts
    // as new, even an earlier one, but a start 365 days after the last counted day brings no gift.
    // The day after that does.
    const struct {
        const char* what;
        int64_t time;
        bool newDay;
    } starts[] = {
        {"later that day", midnight + kDay - 1, false},      {"at midnight", midnight + kDay, true},
        {"the clock set back", midnight + kDay - 1, true},   {"a year later", midnight + 365 * kDay, false},
        {"the day after that", midnight + 366 * kDay, true}, {"after 2038", midnight + 20000ll * kDay, true},
    };
    for (const auto& start : starts) {
        // DGIFT is read before the start because it is the place in the list of the gift about to
        // be given.
        const int gift = Stored("DGIFT"), daily = Counted("DAILY");
        clock.unixSeconds = start.time;
        Restart();
        EXPECT_EQ(run->geo.bNeedAcceptDailyGift, start.newDay) << start.what;
        EXPECT_EQ(run->host.bShowDailyGiftOnLoaded, start.newDay) << start.what;
        EXPECT_EQ(Counted("DAILY"), daily + start.newDay) << start.what;
        EXPECT_EQ(run->geo.lDailyGiftID, start.newDay ? PlayerState::DailyGiftsList[gift] : 0) << start.what;
        // Clears the flag, so that in the next round it speaks only of that start.
        run->server->AcceptDailyGift(run->geo.lDailyGiftID);
    }
    // A place outside the list starts over: the first gift is offered and 1 is stored as the next
    // place.
    Store("DGIFT", 280);  // beyond the list
    clock.unixSeconds += kDay;
    Restart();
    EXPECT_EQ(run->geo.lDailyGiftID, PlayerState::DailyGiftsList[0]);
    EXPECT_EQ(Stored("DGIFT"), 1);

    // Not taken, because the game was killed or closed; the next day brings one more.
    for (const int days : {0, 1}) {
        // The first round restarts on the same day, the second a day later. Both must still offer
        // the first gift.
        clock.unixSeconds += days * kDay;
        Restart();
        EXPECT_TRUE(run->host.bShowDailyGiftOnLoaded);
        EXPECT_EQ(run->geo.lDailyGiftID, PlayerState::DailyGiftsList[0]) << "as it was";
    }
    // Gifts not taken wait their turn. Accepting the first lets the next start offer the second,
    // and after that nothing is left.
    run->server->AcceptDailyGift(run->geo.lDailyGiftID);
    Restart();
    EXPECT_EQ(run->geo.lDailyGiftID, PlayerState::DailyGiftsList[1]);
    run->server->AcceptDailyGift(run->geo.lDailyGiftID);
    Restart();
    EXPECT_FALSE(run->geo.bNeedAcceptDailyGift);
}

TEST_F(IServerVudaDBTest, GlovesOfTheFirstDayStay) {
    // A new player has 3. A start must neither add to a stored number nor put it back to that.
    Store("BONUS5", 4);
    Restart();
    EXPECT_EQ(Stored("BONUS5"), 4);
}

// --- Levels

TEST_F(IServerVudaDBTest, AWonLevel) {
    run->server->PlayRequest();
    EXPECT_TRUE(run->host.Called("OpenLevel"));
    EXPECT_EQ(run->geo.lLivesNum, 4);
    run->geo.lLooseRow = 2;
    run->geo.lCurrentLevel = 2;  // what the board does when it finds the level complete
    run->geo.lCoinsNum += 10;
    // The win adds 20 + 60 + 10 = 90 coins: those passed, the stars and the level's default. With
    // the 10 the board has added already, 1500 becomes 1600, while the counter of coins sees only
    // the 90.
    run->geo.lStarsBonus = 60;
    run->server->UpdateLevelResult(true, 1, 20,
                                   {.lLevelDefaultCoinsNum = 10,
                                    .BonusUseCounter = {1, 0, 2, 0, 0, 4},
                                    .AchievEventsCounter = {0, 0, 0, 0, 3}});
    EXPECT_EQ(run->geo.lCoinsNum, 1600);
    EXPECT_EQ(Stored("COINS"), 1600);
    // The win gives back the life that PlayRequest took.
    EXPECT_EQ(run->geo.lLivesNum, 5);
    EXPECT_EQ(run->geo.lLooseRow, 0);
    EXPECT_EQ(Stored("LEVEL"), 2);
    EXPECT_EQ(Stored("PLAYS"), 1);
    // BLAST counts boosters of any kind, 1 + 2 + 4 = 7, and CRAB comes from the last of the
    // achievement events.
    const std::pair<const char*, int> counted[] = {{"PLAYS", 1}, {"LEVEL", 1}, {"COINS", 90}, {"BOMB", 1},
                                                   {"MINE", 0},  {"DYNA", 2},  {"GGOLD", 4},  {"BLAST", 7},
                                                   {"HARP", 0},  {"CRAB", 3}};
    for (const auto& [id, count] : counted) EXPECT_EQ(Counted(id), count) << id;
}

TEST_F(IServerVudaDBTest, ALevelLeftUnfinishedCostsItsLife) {
    run->server->PlayRequest();
    ASSERT_TRUE(Start());  // the game was killed; nothing but the start of the level had been saved
    EXPECT_EQ(run->geo.lLivesNum, 5);  // the first life lost after a long pause comes back at the next check
    // The refill above renewed the stored moment, so this second life is not given back at the
    // start.
    run->server->PlayRequest();
    ASSERT_TRUE(Start());
    EXPECT_EQ(run->geo.lLivesNum, 4);
    EXPECT_EQ(Stored("PLAYRND"), 0);
}

TEST_F(IServerVudaDBTest, NoLevelWithoutALife) {
    run->geo.lLivesNum = 0;
    run->server->PlayRequest();
    EXPECT_FALSE(run->host.Called("OpenLevel"));
    // Unlimited time opens the level without a life and takes none. The win below still adds one,
    // so 0 becomes 1.
    run->geo.lUnlimLivesTimeSeconds = 50;
    run->server->PlayRequest();
    EXPECT_TRUE(run->host.Called("OpenLevel"));
    EXPECT_EQ(run->geo.lLivesNum, 0);
    run->server->UpdateLevelResult(true, 1, 0, {});
    EXPECT_EQ(run->geo.lLivesNum, 1);
}

TEST_F(IServerVudaDBTest, WhatGemsBuy) {
    PlayerState& geo = run->geo;
    for (int code = 0; code < M3_BONUSES_NUM; code++) {
        SCOPED_TRACE(code);
        const auto [price, amount] = kBoosters[code];
        // Sets up gems and boosters, buys once and returns what is left of both. The booster is
        // taken out of the array, so any other one touched by the purchase would show up.
        const auto buy = [&](int gems, int has) {
            geo.lPremNum = gems;
            geo.BonusNum = {};
            geo.BonusNum[code] = has;
            run->server->BuyBonus(code);
            const int left = std::exchange(geo.BonusNum[code], 0);
            EXPECT_EQ(geo.BonusNum, (std::array<int32_t, 6>{})) << "another booster";
            return std::pair(geo.lPremNum, left);
        };
        EXPECT_EQ(buy(price, 1), std::pair(price, 1)) << "only when none is left";
        EXPECT_EQ(buy(price - 1, 0), std::pair(price - 1, 0)) << "too few gems";
        EXPECT_EQ(buy(price + 1, 0), std::pair(1, amount));
    }
    // One for each booster, from the attempt with too few gems. Being refused because a booster is
    // still left says nothing of gems.
    EXPECT_EQ(std::count(run->host.calls.begin(), run->host.calls.end(), "sid_no_prem"), 6);
    // Codes just outside the range must be ignored, not used as an index.
    run->server->BuyBonus(6);
    run->server->BuyBonus(-1);

    // Exactly enough for one of each, so a wrongly charged purchase would leave too little for the
    // next.
    geo.lPremNum = kLives.price + kTurns.price;
    run->server->BuyLives();  // five left
    EXPECT_EQ(geo.lPremNum, kLives.price + kTurns.price);
    geo.lLivesNum = 0;
    run->server->BuyLives();
    EXPECT_EQ(geo.lLivesNum, kLives.amount);
    EXPECT_EQ(geo.lPremNum, kTurns.price);
    // The argument decides what is added, kSeconds here and kTurns.amount without it. The price is
    // the same kTurns.price, so the second call finds no gems.
    run->server->BuyTurns(1);
    run->server->BuyTurns();  // no gems left
    EXPECT_TRUE(run->host.Called("AddLevelTurns " + std::to_string(kSeconds)));
    EXPECT_FALSE(run->host.Called("AddLevelTurns " + std::to_string(kTurns.amount)));
    EXPECT_EQ(Stored("PREM"), 0);
}

// --- Gifts and achievements

TEST_F(IServerVudaDBTest, WhatGiftsHold) {
    PlayerState& geo = run->geo;
    // Copied before any gift, since the expected totals are worked out separately from the table
    // below. Unlimited lives have no entry, and the map starts them from zero.
    std::array<int32_t, 6> boosters = geo.BonusNum;
    std::map<GiftKind, int> others = {{GiftKind::Coins, geo.lCoinsNum}, {GiftKind::Gems, geo.lPremNum}};
    for (int code = 0; code <= int(kGifts.size()); code++) {  // the last one doesn't exist
        geo.bNeedAcceptDailyGift = true;
        run->server->AcceptDailyGift(code);
        run->server->AcceptDailyGift(code);  // once
    }
    for (const Gift& gift : kGifts)
        (gift.kind == GiftKind::Booster ? boosters[gift.bonus] : others[gift.kind]) += gift.amount;
    EXPECT_EQ(geo.BonusNum, boosters);
    EXPECT_EQ(geo.lCoinsNum, others[GiftKind::Coins]);
    EXPECT_EQ(geo.lPremNum, others[GiftKind::Gems]);
    EXPECT_EQ(geo.lUnlimLivesTimeSeconds, others[GiftKind::UnlimLives]);
}

TEST_F(IServerVudaDBTest, AchievementsPayForEachLevelOnce) {
    ItemDesc& record = items.DBAchievList.emplace_back();
    record.Set("id", "unlocked");
    // The levels need 2, 4, 6, 8 and 10. The values 0 and 1 reported first reach none of them, so
    // accepting pays nothing.
    for (int level = 0; level < 5; level++)
        record.Set("level_counter" + std::to_string(level), std::to_string(2 * level + 2));

    run->server->ProcessAchiev("UNLOCKED", 0);
    run->server->ProcessAchiev("unlocked", 1);
    run->server->AcceptAchiev("unlocked");
    EXPECT_EQ(run->geo.lPremNum, 15);
    EXPECT_FALSE(run->host.Called("CloseAchievements"));

    int gems = 15;
    std::vector<int> prizes(kAchievementPrizes.begin(), kAchievementPrizes.end());
    prizes.push_back(0);  // after the last level
    for (const int prize : prizes) {
        // Reports just what the next level needs: 2 at state 0, 10 at state 4. The sixth round
        // reports 12, but no level is left, so the prize is 0 and the state stays 5.
        run->server->ProcessAchiev("UNLOCKED", record.Int("achiev_prize_state") * 2 + 2, true);
        run->server->AcceptAchiev("unlocked");
        EXPECT_EQ(run->geo.lPremNum, gems += prize);
    }
    EXPECT_EQ(record.Int("achiev_prize_state"), 5);
    EXPECT_EQ(Counted("UNLOCKED_F"), 5);
    run->server->AcceptAchiev("nothing");
}

// --- Tanks

TEST_F(IServerVudaDBTest, ATankAsItWasStored) {
    // Stores one tank last updated the given hours ago, makes it active and returns what the host
    // was told by that alone. The third decoration is cut short and must be left out.
    const auto load = [&](int hours) {
        run->server->nanodb.ClearTable("Aquariums");
        run->server->nanodb.Insert(
            "Aquariums", {"ID", "FISH_DATA", "DECOR_DATA", "UPDATETIME"},
            {"1", "fd 7 4 fd 8 1 fd 9 0", "dd 17 0 1000 850 0 10 0 dd 42 1 -5 300 0 12 0 dd 3 1",
             std::to_string(clock.unixSeconds - hours * kHour)});
        run->host.calls.clear();
        run->server->SetActiveTank(1);
        return run->host.calls;
    };
    const std::vector<std::string> fresh = {
        "Fish 7 0 4", "Fish 8 1 1", "Fish 9 2 0", "Decor 17 0 1000 850 0", "Decor 42 1 -5 300 2 flip",
        "Update"};
    std::vector<std::string> hungry = fresh;
    // Fish arrive with the food they had when stored, and the hunger follows as one call after the
    // last of them, before the decorations.
    hungry.insert(hungry.begin() + 3, "Hunger 2");

    EXPECT_EQ(load(3), fresh);
    // Nine hours hold two full spans of four, so 4 becomes 2 and 1 becomes 0. The new UPDATETIME
    // keeps the same hours from being counted again.
    EXPECT_EQ(load(9), hungry);
    VudaDB& db = run->server->nanodb;
    EXPECT_EQ(*db.GetString("Aquariums", "ID", "1", "FISH_DATA"), "fd 7 2 fd 8 0 fd 9 0");
    EXPECT_EQ(db.GetInt("Aquariums", "ID", "1", "UPDATETIME"), clock.unixSeconds);

    // An update time in the future brings no hunger but is set to the present, or the fish would
    // not get hungry for 9000 hours.
    EXPECT_EQ(load(-9000), fresh);
    EXPECT_EQ(db.GetInt("Aquariums", "ID", "1", "UPDATETIME"), clock.unixSeconds) << "the clock was set back";
    EXPECT_EQ(load(9), hungry);

    db.UpdateS("Stores", "OWNER", "1", "STORE_DATA", "12 2 15 1");
    Restart();
    EXPECT_EQ(run->geo.lCurrentAquariumID, 1);
    EXPECT_TRUE(run->host.Called("Store 12 2") && run->host.Called("Store 15 1"));
    // The food is 2, as the last load stored it, which shows that the hunger was saved with the
    // tank.
    EXPECT_TRUE(run->host.Called("Fish 7 0 2"));
}

// --- When things go wrong

TEST_F(IServerVudaDBTest, AFullDiskLosesNothingOnceThereIsRoom) {
    // Lets the save of the start get through before the disk fills up.
    Wait(5);
    storage.full = true;
    run->server->BuyBonus(M3_BONUS_1);
    run->server->SetSystemParamI("leaderboard_info", 7);
    // Long enough for the two seconds before a save to pass and the attempt to fail.
    Wait(4);
    EXPECT_TRUE(run->host.Called("sid_save_failed"));
    run->host.calls.clear();
    Wait(20);
    EXPECT_FALSE(run->host.Called("sid_save_failed")) << "the player is told once";
    storage.full = false;
    // The change was kept in memory and is tried again without a new one. Start then reads only
    // what reached the disk.
    Wait(8);
    ASSERT_TRUE(Start());
    EXPECT_EQ(run->server->GetSystemParamI("leaderboard_info"), 7);
}

TEST_F(IServerVudaDBTest, NonsenseInASaveBecomesAPlayableState) {
    // Gives the server one tank that exists, so there is something to fall back on when the stored
    // number names none.
    ItemDesc tank;
    tank.Set("id", "0");
    items.DBAquariumsList.push_back(tank);
    for (const int wrong : {-1, 4, 99}) {
        Store("ACTIVE_TANK", wrong);
        // Gives the levels 1, -4 and -99, of which the last two must be raised to at least 1.
        Store("LEVEL", -wrong);
        // Does not fit in 32 bits and must not turn negative when loaded.
        Store("COINS", 5000000000);
        Restart();
        EXPECT_EQ(run->geo.lCurrentAquariumID, 0) << wrong;
        EXPECT_GE(run->geo.lCurrentLevel, 1) << wrong;
        EXPECT_GE(run->geo.lCoinsNum, 0);
    }
}
