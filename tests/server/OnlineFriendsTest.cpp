// Friends help one another out with lives, and everybody stands on the leaderboard.
#include "server/OnlineTest.h"

class OnlineFriends : public OnlineTest {
protected:
    // Signs in to the social network, where the player has one friend.
    static M3UserData& SignIn(Device& device, const std::string& netid, const std::string& friendNetid) {
        M3UserData& user = device.host.AddFriendData("0", friendNetid, "A friend", 1);
        device.client->FBM_Login(netid);
        device.Wait();
        device.client->GetFriendsGameData();
        device.Wait();
        return user;
    }
};

TEST_F(OnlineFriends, ALifeIsAskedForSentAndTaken) {
    Device phone(*this), tablet(*this);
    M3UserData& bob = SignIn(phone, "ann", "bob");
    for (int i = 0; i < 3; i++) phone.client->PlayRequest();
    EXPECT_EQ(bob.uid, "0") << "he has never played";
    phone.client->LiveRequest("bob", 1);
    phone.Wait();
    EXPECT_NE(bob.uid, "0");
    EXPECT_EQ(bob.lMyRequestStatus, M3UserData::REQUEST_STATUS_SENT);

    M3UserData& ann = SignIn(tablet, "bob", "ann");
    tablet.client->GetFriendsRequests();
    tablet.client->GetFriendsRequests();
    tablet.Wait();
    EXPECT_EQ(ann.lFriendRequestStatus, M3UserData::REQUEST_STATUS_SENT);
    EXPECT_EQ(Asked("k7_fbm_getfriendsrequests"), 1u);
    for (int i = 0; i < 2; i++) {
        tablet.client->SendLive(ann.uid);
        tablet.Wait();
    }
    EXPECT_EQ(ann.lFriendRequestStatus, M3UserData::REQUEST_STATUS_COMPLETED);
    EXPECT_EQ(std::ranges::count(tablet.host.calls, "Thanks 2 1"), 1);

    phone.client->GetMyRequests();
    phone.Wait();
    for (int i = 0; i < 2; i++) {
        phone.client->GetLive(bob.uid);
        phone.Wait();
    }
    EXPECT_EQ(bob.lMyRequestStatus, M3UserData::REQUEST_STATUS_TAKEN);
    EXPECT_EQ(phone.geo.lLivesNum, 3);
    EXPECT_EQ(phone.client->nanodb.GetInt("Users", "UID", "1", "LIVES"), 3);

    phone.geo.lLivesNum = phone.geo.lMaxLives;
    phone.client->GetLive(bob.uid);
    EXPECT_EQ(phone.client->Waiting(), 0u) << "no room for it";
}

TEST_F(OnlineFriends, ManyAreAskedForInParts) {
    Device phone(*this);
    for (int i = 0; i < 25; i++) phone.host.AddFriendData("0", "f" + std::to_string(i), "", 1);
    server.GetPlayer("f3").level = 17;
    SignIn(phone, "ann", "last");
    phone.client->GetFriendsGameData();
    phone.Wait();
    EXPECT_EQ(Asked("k7_fbm_getfriendsdata"), 2u);
    EXPECT_EQ(phone.host.FriendsList[3]->level, 17);
}

TEST_F(OnlineFriends, TheOtherStoreHasNoSocialSide) {
    Device phone(*this, kNetStore2);
    phone.client->sFBMID = "7";
    SignIn(phone, "ann", "bob");
    phone.client->LiveRequest("bob", 1);
    phone.client->FBM_Update();
    EXPECT_EQ(phone.client->Waiting(), 0u);
    EXPECT_TRUE(server.Asked().empty());
}

TEST_F(OnlineFriends, AnyNameStandsOnTheLeaderboard) {
    for (const std::string name :
         {"Ann", "O'Neil", "Ёж 🐠", "a&b=c+d", "50% #1;", "error", "{(lbuser", "Jo \"Ace\" Fox"}) {
        server.leaderboard.clear();
        Device phone(*this);
        phone.client->MLink();
        EXPECT_EQ(phone.client->Waiting(), 0u) << "no name, no entry";
        phone.host.sPlayerName = name;
        phone.client->MLink();
        phone.client->MLink();  // before the first is answered
        phone.Wait();
        phone.SwitchOff();
        phone.host.sPlayerName = name;
        phone.Win(6);
        phone.client->GetLeaderboard();
        phone.client->GetLeaderboard();
        phone.Wait();

        ASSERT_EQ(phone.host.LeaderboardList.size(), 1u) << name;
        const M3LeaderboardUser& user = phone.host.LeaderboardList[0];
        std::string shown = name;
        std::erase(shown, '"');
        EXPECT_EQ(user.name, shown);
        EXPECT_EQ(user.level, 7);
        EXPECT_EQ(user.uid, phone.Stored("LINK_ID"));
    }
}

TEST_F(OnlineFriends, ANewEntryIsSeenAtOnce) {
    server.leaderboard.clear();
    Device phone(*this);
    phone.client->GetLeaderboard();  // it tells how to take part
    phone.Wait();
    EXPECT_TRUE(phone.host.LeaderboardList.empty());
    phone.host.sPlayerName = "Ann";
    phone.client->MLink();
    phone.Wait();
    EXPECT_EQ(phone.host.LeaderboardList.size(), 1u);
}

TEST_F(OnlineFriends, LevelsWonWithoutTheServerFollow) {
    for (const char* player : {"stays open", "is closed"}) {
        server.leaderboard.clear();
        Device phone(*this);
        phone.host.sPlayerName = "Ann";
        phone.SignIn(player);
        phone.Win();
        phone.Wait();
        server.SetMood(StandInServer::BROKEN);
        phone.Win(3);
        phone.Wait();
        ASSERT_EQ(server.leaderboard.size(), 1u);
        EXPECT_EQ(server.leaderboard[0].level, "2");

        server.SetMood(StandInServer::FRIENDLY);
        clock.Advance(60'000);
        const bool bClosed = player == std::string("is closed");
        if (bClosed) phone.SwitchOff();
        phone.host.sPlayerName = "Ann";
        phone.host.bEntryChanged = false;  // the list in the game was brought up to date each time
        if (bClosed) phone.SignIn(player);
        phone.client->MSync();
        phone.Wait();
        EXPECT_EQ(server.leaderboard[0].level, "5") << player;
    }
}

TEST_F(OnlineFriends, AnEntryThatIsGoneIsMadeAnew) {
    Device phone(*this);
    phone.host.sPlayerName = "Ann";
    phone.client->MLink();
    phone.Wait();
    server.leaderboard.clear();
    phone.client->MLink();
    phone.Wait();
    EXPECT_EQ(phone.Stored("LINK_ID"), "");
    phone.client->MLink();
    phone.Wait();
    EXPECT_EQ(server.leaderboard.size(), 1u);
}
