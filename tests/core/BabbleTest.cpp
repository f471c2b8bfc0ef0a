// A server that babbles: known words in any order, with arguments that don't belong to them. Whatever it
// says, the game goes on.
#include <gtest/gtest.h>

#include <chrono>

#include "screens/GameScreen.h"
#include "server/ServerAccount.h"
#include "server/StandInServer.h"

namespace {

// Answers within Fetch itself, before the caller gets control back, and always reports success, so
// that the babble reaches the code that reads replies. The fixed seed makes each run say the same,
// and sReply keeps the last answer for the failure message.
class BabblingWeb : public Transport {
public:
    std::string sReply;
    Random random{7};

    void Fetch(FetchRequest, std::function<void(FetchReply)> onReply) override {
        static constexpr const char* kTokens[] = {
            // words
            "error", "login", "authkey", "msync_gsid_update", "msync_server_state_info", "msync", "mcom",
            "app_version", "db_update_file", "version_update_clear", "fbm_uid", "fbm_user_ntu",
            "my_request_status", "friend_request_status", "link_auth", "link_auth_reset", "leaderboard",
            "lbuser", "leaderboard_end", "leaderboard_changed", "friends_data", "request_created",
            "my_requests_list", "friends_requests_list", "TABLE",
            // arguments
            "id", "key", "net", "newuser", "netid", "synctime", "add", "set", "coins", "prem", "level",
            "utanks", "bonus", "ulive", "(", ")", ";", "#", "{", "'x y'", "''", "f1", "0", "1", "2", "7",
            "128", "129", "-1", "2000000000", "4294967295", "1e300", "nan",
            // saved games
            "TABLE 'Users' ('UID','COINS','LEVEL','ACTIVE_TANK') VALUES ('1','50','99','7');",
            ("TABLE 'Aquariums' ('ID','FISH_DATA','DECOR_DATA') "
             "VALUES ('0','fd 1001 3 fd 1 1 fd','dd 2001 0 5');")};
        // About one reply in six begins with sync_data; the others start right away with a random
        // word.
        sReply = random.Below(6) == 0 ? "sync_data" : "";
        // Below(30) gives 0 to 29, so there are 1 to 30 words, and a reply is never empty.
        for (int i = random.Below(30); i >= 0; i--)
            sReply += std::string(" ") + kTokens[random.Below(int(std::size(kTokens)))];
        onReply({true, std::make_shared<Bytes>(sReply.begin(), sReply.end()), ""});
    }
};

}  // namespace

TEST(Babble, StopsNobody) {
    BabblingWeb web;
    GameScreen game(1920, 1080, nullptr, kNetStore, FolderWithSettings(StandInServer().SettingsFile()), &web);
    game.geo.bGameServices = true;
    // Makes f1 a known friend, so that this word in a reply can also hit somebody who exists.
    game->AddFriendData("7", "f1", "Bob", 1);
    for (int i = 0; i < 3000; i++) {
        // The windows open and close in turn, the leaderboard at 0, 400, 800 and closed at 200,
        // 600. A level is open from 500 to 900 of each thousand. So the replies meet the game in
        // many states.
        if (i % 200 == 0) game->OpenLeaderboard(i % 400 == 0);
        if (i % 300 == 0) game->OpenShop(i % 600 == 0);
        if (i % 1000 == 500) game.OpenLevel(3);
        if (i % 1000 == 900) game.CloseLevel();
        // Every third round is bob's and the others are ann's, so the account keeps changing while
        // replies come in.
        game->DataServer->OnNetID(i % 3 ? "ann" : "bob");
        game->DataServer->MSync();
        const auto begin = std::chrono::steady_clock::now();
        game.Frame();
        // Only the frame is timed. A loop that counts up to an argument such as 4294967295 would
        // show here, together with the reply that caused it.
        ASSERT_LT(std::chrono::steady_clock::now() - begin, std::chrono::seconds(5)) << web.sReply;
    }
}
