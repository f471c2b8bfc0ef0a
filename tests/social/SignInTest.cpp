// Signing in, on services that do what the test wants.
#include <gtest/gtest.h>

#include "platform/ServicesLocal.h"
#include "platform/Settings.h"
#include "screens/GameScreen.h"
#include "screens/WinM3Message.h"
#include "screens/WinM3Message2B.h"
#include "social/AneServices.h"
#include "social/WinM3OptionsGS.h"
#include "ui/WinText.h"

using Strings = std::vector<std::string>;
using Session = SocialNetwork::Session;

namespace {

// Connects AneServices to a test platform on which both services are available, and records each
// state change it reports. The callbacks capture this, so an object must stay where it was built.
struct Services {
    Services() {
        machine.games.available = machine.social.available = true;
        // The argument is ignored: the text is read back from ane during the callback, so the list
        // holds the state in force at that moment.
        ane.pStateChangeCallback = [this](int) { states.push_back(ane.GetGSAuthStateString()); };
        ane.pFBStateChangeCallback = [this](int state) { fb_states.push_back(state); };
    }
    // Hands out the list and leaves it empty, so each check sees just the changes since the
    // previous one.
    Strings States() { return std::exchange(states, {}); }
    std::vector<int> FBStates() { return std::exchange(fb_states, {}); }

    // The order of these three matters: geo is built on machine, and ane on geo.
    TestPlatform machine;
    GeoS geo{machine, nullptr};
    AneServices ane{geo};

private:
    Strings states;
    std::vector<int> fb_states;
};

// The server client, as far as signing in concerns it
struct CalledServer : IServer {
    Strings calls;
    void OnNetID(const std::string& netid) override { calls.push_back("OnNetID " + netid); }
    void FBM_Login(const std::string& fbid) override { calls.push_back("FBM_Login " + fbid); }
    // The test decides when the login is complete by setting bLogged.
    bool IsLogged() const override { return bLogged; }
    void ProcessGameLinkEvent(const std::string& game, const std::string& uid) override {
        calls.push_back(game + " " + uid);
    }
    bool bLogged = false;
    void GetFriendsGameData() override { calls.push_back("GetFriendsGameData"); }
};

}  // namespace

TEST(AneServices, WithoutAGamesServiceNobodySignsIn) {
    Services test;
    test.machine.games.available = false;
    test.ane.GameServicesSignIn();
    test.ane.GameServicesSignIn();
    test.ane.GameServicesSignOut();
    // Three requests lead to one start of the service. After that has failed, nothing waits for an
    // answer, and progress is reported just once.
    EXPECT_EQ(test.States(), (Strings{"GS_AUTH_IN_PROGRESS", "GS_AUTH_COMPLETED_NOT_CONNECTED",
                                      "GS_AUTH_COMPLETED_NOT_CONNECTED"}));
    EXPECT_EQ(test.machine.games.calls, Strings{"start"});
}

TEST(AneServices, ThePlayerIsAskedOnlyWhereTheSilentSignInFails) {
    Services test;
    TestGamesService& games = test.machine.games;
    test.ane.GameServicesSignIn();
    // Each Answer completes the one step that is pending, and AneServices then asks for the next:
    // start, silent sign-in, sign-in with a question. No state is reported between these steps.
    games.Answer();  // it has started
    games.Answer();  // nobody without a question
    games.Answer();  // the player has cancelled
    EXPECT_EQ(games.calls, (Strings{"start", "silent sign-in", "sign-in"}));
    EXPECT_EQ(test.States(), (Strings{"GS_AUTH_IN_PROGRESS", "GS_AUTH_COMPLETED_NOT_CONNECTED"}));

    test.ane.GameServicesSignIn();
    // The player is set before the answer is delivered, because the result is judged by who is
    // signed in when it arrives. The same order holds for the sign-out below.
    games.player = {"g1", "Mia"};
    games.Answer();
    EXPECT_EQ(test.States(), (Strings{"GS_AUTH_IN_PROGRESS", "GS_AUTH_COMPLETED_CONNECTED"}));
    EXPECT_EQ(test.ane.sGameServiceID, "g1");
    EXPECT_EQ(test.geo.sGameServicePlayerName, "Mia");

    test.ane.GameServicesSignOut();
    games.player.reset();
    games.Answer();
    EXPECT_EQ(test.States(), (Strings{"GS_AUTH_OUT_IN_PROGRESS", "GS_AUTH_SIGNED_OUT"}));
    EXPECT_EQ(test.ane.sGameServiceID, "");
}

TEST(AneServices, AnIdCanComeLate) {
    Services test;
    // A player with a name but no id counts as connected, yet not as completed.
    test.machine.games.player = {"", "Mia"};
    test.ane.GameServicesSignIn();
    test.machine.games.Answer();
    // Polling without an id returns an empty string and reports no further state. The poll that
    // finds the id also moves the state to completed.
    EXPECT_EQ(test.ane.WaitForUserID(), "");
    EXPECT_EQ(test.States(), (Strings{"GS_AUTH_IN_PROGRESS", "GS_AUTH_CONNECTED_WAITING_FOR_ID"}));
    test.machine.games.player->id = "g1";
    EXPECT_EQ(test.ane.WaitForUserID(), "g1");
    EXPECT_EQ(test.States(), Strings{"GS_AUTH_COMPLETED_CONNECTED"});
}

// The switch can be turned faster than the services answer.
TEST(AneServices, TheLastWishCounts) {
    Services test;
    TestGamesService& games = test.machine.games;
    test.ane.GameServicesSignIn();
    games.Answer();
    // The silent sign-in is still unanswered, so no call goes out yet; the wish is remembered.
    // When the answer brings a player who is no longer wanted, "sign-out" follows.
    test.ane.GameServicesSignOut();
    games.player = {"g1", "Mia"};
    games.Answer();  // signed in, too late
    // The same the other way round: the wish changes during the sign-out, and its answer leads to
    // a new sign-in.
    test.ane.GameServicesSignIn();
    games.player.reset();
    games.Answer();  // signed out, too late again
    games.player = {"g1", "Mia"};
    games.Answer();
    // One call per answered step, and the silent attempt is not repeated the second time.
    EXPECT_EQ(games.calls, (Strings{"start", "silent sign-in", "sign-out", "sign-in"}));
    EXPECT_EQ(test.States().back(), "GS_AUTH_COMPLETED_CONNECTED");

    TestSocialNetwork& social = test.machine.social;
    test.ane.FBSignIn();
    // Signing out while the session is opening waits too: "close" is sent when Opened arrives.
    test.ane.FBSignOut();
    social.onSession(Session::Opened, "");
    EXPECT_EQ(social.calls, (Strings{"open", "close"}));
    test.ane.FBSignIn();
    // This Closed belongs to the earlier wish, so it must not end the new sign-in.
    social.onSession(Session::Closed, "");
    social.onSession(Session::Opened, "");
    EXPECT_EQ(test.ane.GetFBState(), AneServices::FB_AUTH_COMPLETED_CONNECTED);
}

TEST(AneServices, SocialSessions) {
    Services test;
    const struct {
        Session event;
        int state;
    } cases[] = {
        {Session::Failed, AneServices::FB_AUTH_COMPLETED_NOT_CONNECTED},
        {Session::Disabled, AneServices::FB_AUTH_COMPLETED_NOT_CONNECTED},
        {Session::Cancelled, AneServices::FB_AUTH_COMPLETED_NOT_CONNECTED},
        {Session::Opened, AneServices::FB_AUTH_COMPLETED_CONNECTED},
    };
    // The rows share one AneServices, so each also shows that a sign-in can follow a failed one.
    // Opened comes last because the sign-out below needs an open session.
    for (const auto& row : cases) {
        test.ane.FBSignIn();
        test.machine.social.onSession(row.event, "");
        EXPECT_EQ(test.FBStates(), (std::vector<int>{AneServices::FB_AUTH_IN_PROGRESS, row.state}));
    }
    test.ane.FBSignOut();
    // A failed close followed by a real one gives a single signed-out state, not two.
    test.machine.social.onSession(Session::CloseFailed, "");
    test.machine.social.onSession(Session::Closed, "");
    EXPECT_EQ(test.FBStates(),
              (std::vector<int>{AneServices::FB_AUTH_OUT_IN_PROGRESS, AneServices::FB_AUTH_SIGNED_OUT}));
}

TEST(ServicesLocal, ComeFromTheSettings) {
    TestPlatform machine;
    // Replaces the stored settings. The services below get a Settings object made after this call,
    // so they see the new text.
    const auto write = [&](const std::string& text) { machine.storage.files = FolderWithSettings(text); };
    EXPECT_FALSE(GamesServiceLocal(machine.workers, Settings(machine.storage)).Start([] {}));
    EXPECT_FALSE(SocialNetworkLocal(machine.workers, Settings(machine.storage)).Start());

    // Commas separate the friends, and the first space separates id from name. Thus "tom1 Uncle
    // Tom" has the name "Uncle Tom", "ann" without a name uses its id, and the empty entries at
    // the end are dropped.
    write(
        "CORALVINA_PLAYER_ID=mia7\nCORALVINA_PLAYER_NAME=Mia\n"
        "CORALVINA_FRIENDS=tom1 Uncle Tom, ann,,\nCORALVINA_PICTURES=https://pictures\n");
    GamesServiceLocal games(machine.workers, Settings(machine.storage));
    int answers = 0;
    EXPECT_TRUE(games.Start([&] { answers++; }));
    // Starting alone signs nobody in; the player appears after SignIn.
    EXPECT_FALSE(games.CurrentPlayer());
    games.SignIn(true, [&] { answers++; });
    EXPECT_EQ(answers, 0) << "never inside the call";
    // Runs both waiting callbacks, so the count goes from 0 to 2 here. Callers can finish their
    // own work before an answer reaches them.
    machine.workers.Deliver();
    EXPECT_EQ(answers, 2);
    EXPECT_EQ(games.CurrentPlayer()->id, "mia7");
    EXPECT_EQ(games.CurrentPlayer()->name, "Mia");

    SocialNetworkLocal social(machine.workers, Settings(machine.storage));
    Strings friends;
    social.GetFriends([&](bool, std::vector<SocialNetwork::Person> people) {
        for (const auto& person : people) friends.push_back(person.id + "|" + person.name);
        EXPECT_EQ(people[0].picture, "https://pictures/tom1/picture?type=normal");
    });
    machine.workers.Deliver();
    // Also proves that the callback ran, since the list would otherwise be empty and the picture
    // check skipped.
    EXPECT_EQ(friends, (Strings{"tom1|Uncle Tom", "ann|ann"}));
}

// Adds nothing to GameTest but a suite name for the tests below.
class SignInGame : public GameTest {};

TEST_F(SignInGame, TheMessageFollowsTheState) {
    GameScreen game;
    ASSERT_TRUE(game.IsReady());
    auto server = std::make_unique<CalledServer>();
    // Moving the unique_ptr hands over ownership without moving the server, so this reference
    // stays valid while the game keeps it.
    const Strings& calls = server->calls;
    game->DataServer = std::move(server);
    TestGamesService& games = game.machine.games;
    games.available = true;

    game->ConnectGameServices(true);
    // Looked up anew on each call, because the message can be replaced and the button can be null,
    // as at the end of this test.
    const auto button = [&] { return game->winMessage->winExtraButton; };
    const auto caption = [&] { return button()->winText->sText; };
    const std::string on = game->GetString("google_play_on"), off = game->GetString("google_play_off");
    EXPECT_EQ(caption(), off);
    game.Run(0.5);
    game.Click(*button());
    games.Answer();
    games.player = {"", "Mia"};  // its id comes later
    games.Answer();
    // Long enough for the game to ask for the id again. While it is empty, the caption stays off
    // and the server is not told.
    game.Run(1.1);
    EXPECT_EQ(caption(), off);
    EXPECT_EQ(calls, Strings{});
    games.player->id = "g1";
    game.Run(1.1);
    EXPECT_EQ(caption(), on);
    EXPECT_EQ(calls, Strings{"OnNetID g1"});
    EXPECT_EQ(game->sNetID, "g1");

    game.Click(*button());
    games.player.reset();
    games.Answer();
    EXPECT_EQ(caption(), off);
    // "-" stands for no id once the player has signed out.
    EXPECT_EQ(game->sNetID, "-");
    // A different message takes over the box, and Update must not bring the sign-in button back
    // into it.
    game->MessageBox("Something else", "close_message_box");
    game->Update();
    EXPECT_FALSE(button());
}

TEST_F(SignInGame, AFailureIsTold) {
    GameScreen game;
    ASSERT_TRUE(game.IsReady());
    game->OpenOptionsGS(true);
    const auto caption = [&] { return game->winOptionsGS->winGSButton->winText->sText; };
    // The second round shows that a failure is reported again after its message has been closed,
    // and that the button is back in a state where it can be clicked.
    for (int i = 0; i < 2; i++) {  // each time again
        game.Click(*game->winOptionsGS->winGSButton);
        EXPECT_EQ(caption(), game->GetString("sid_connecting"));
        game.Run(2);
        EXPECT_EQ(caption(), game->GetString("google_play_off"));
        ASSERT_TRUE(game->winMessage);
        game.Click(*game->winMessage->winOk);
        EXPECT_FALSE(game->winMessage);
    }
}

TEST_F(SignInGame, FriendsComeAndTheServerHearsOfThem) {
    GameScreen game;
    ASSERT_TRUE(game.IsReady());
    auto owned = std::make_unique<CalledServer>();
    CalledServer& server = *owned;
    game->DataServer = std::move(owned);
    TestSocialNetwork& social = game.machine.social;
    social.available = true;

    game->CallSignIn("fb_signin");
    social.onSession(Session::Opened, "");
    social.onSession(Session::ProfileArrived, "");
    game->CallSignIn("fb_get_friends");
    // Asked while the first request is unanswered, so the network gets a single "friends" call.
    game->CallSignIn("fb_get_friends");
    social.onFriends(true, {{"f2", "Tom", "https://pictures/f2"}, {"f3", "Ann", ""}});
    EXPECT_EQ(social.calls, (Strings{"open", "friends"}));
    // The player is put in front of the two friends received, which makes three.
    ASSERT_EQ(game->FriendsList.size(), 3u);
    EXPECT_EQ(game->FriendsList[0]->netid, "f1") << "the player";
    EXPECT_EQ(game->FriendsList[1]->name, "Tom");

    game.Frame();
    EXPECT_EQ(server.calls, Strings{"FBM_Login f1"});
    // The game data of friends is requested once the server has given an id; before that, just the
    // login has been sent.
    server.sFBMID = "17";  // the login has been answered
    game.Run(0.1);
    EXPECT_EQ(server.calls, (Strings{"FBM_Login f1", "GetFriendsGameData"}));

    game->sQ3UidOnLoad = "u7";
    game->bNeedQ3EventProcess = true;
    // Still not logged in: this run must neither lose the event nor lead to a second call later.
    // The final list has "q3 u7" exactly once.
    game.Run(0.1);
    server.bLogged = true;
    game.Run(0.1);
    EXPECT_EQ(server.calls, (Strings{"FBM_Login f1", "GetFriendsGameData", "q3 u7"}));
}

TEST_F(SignInGame, ANewVersionOpensTheStorePage) {
    GameScreen game;
    ASSERT_TRUE(game.IsReady());
    // Written when the game is already running, so the page has to be looked up when the button is
    // clicked, not at the start.
    game.machine.storage.files = FolderWithSettings("CORALVINA_STORE_PAGE=https://store/coralvina");
    // Each caption is followed by the action of its button; the first one opens the page and also
    // closes the box.
    game->MessageBox2B(true, "New!", "Yes", "open_app_page", "No", "close");
    game.Run(0.6);
    game.Click(*game->winMessage2B->winLoadButton);
    EXPECT_EQ(game.machine.stage.opened, Strings{"https://store/coralvina"});
    EXPECT_FALSE(game->winMessage2B);
}
