// The client of a server that owns the player. Coins, lives, tanks, friends and all the rest change only when
// a reply says so: an operation here sends one request to its script, and no rule of the economy stands in
// the game. Nothing is kept on the device.
//
// The sources are split by subject: _replies tells what each word of a reply
// does, _tank what those of a tank.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <utility>
#include <vector>

#include "server/IServer.h"
#include "server/PHPRequestStack.h"
#include "server/ServerContext.h"
#include "server/ServerLogin.h"

class ServerReply;

class IServerPhp : public IServer {
public:
    IServerPhp(const ServerContext& context, const ServerSettings& settings);

    void ProcessFrame(double fDeltaTime) override;

    // --- The player. A login is followed by everything that the game must know ---
    void Login(const std::string& id, const std::string& key, int net) override;
    bool IsLogged() const override { return bLogged; }
    void LoadState() override;
    void ProcessDaily() override;
    void ProcessEvents() override;
    void GetAchievements() override;
    void GetAquariumsSP();
    void GetBuyLog() override;
    void ProcessGameLinkEvent(const std::string& game_id, const std::string& user_id) override;
    void LoadErrorLog(const std::string& file_name, int error_id, const std::string& error_type,
                      const std::string& error_message) override;

    // --- Levels ---
    void PlayRequest() override;
    void UpdateLevelResult(bool bWin, int level, int coins, const LevelReport& board) override;
    void UpdateLives() override;
    void BuyLives() override;
    void BuyTurns(int time_level = 0) override;
    void BuyBonus(int id) override;
    void UseBonus(int id) override;
    // What tells the server that the play with that code was won; it knows the rule.
    static uint32_t WinCode(uint32_t play_code) { return play_code ^ 0x80000000; }

    // --- Tanks ---
    void SetActiveTank(int tank_index) override;
    void BuyFish(const std::string& id, int tank_index, bool bFromStore) override;
    void BuyDecor(const std::string& id, int tank_index, bool bFromStore) override;
    void BuyBack(const std::string& id, int tank_index, bool bFromStore) override;
    void SellFish(const std::string& dbid, int index, int tank_index, bool bStore) override;
    void SellDecor(const std::string& dbid, int index, int tank_index, bool bStore) override;
    void SaveDecor() override;
    void FoodUpdate(int tank_index, const std::string& data) override;

    // --- Achievements and options. The server has added a daily gift before the game shows it ---
    void AcceptAchiev(const std::string& id) override;
    void SetOptions(int options, int set_clear) override;

    // --- Friends and leaderboard ---
    void GetFriendsGameData() override;
    void LoadFriendState(const std::string& friend_uid) override;
    void LiveRequest(const std::string& uid, int mode = 0) override;
    void GetFriendsRequests() override;
    void GetMyRequests() override;
    void GetLive(const std::string& friend_uid) override;
    void SendLive(const std::string& friend_uid) override;
    void UpdateLeaderboard() override;
    void GetLeaderboard() override;

    // --- Development ---
    void LoadTestFriendsList() override;
    void DevLoadModTable();
    void DevUpdateItem(int id, int price, int level, int shop) override;
    bool bShowDevOptions = false;  // the login asks for the changed items, too

    // Applies a reply, whatever it answers: its words act in their order. Public for tests.
    void ProcessDataFromServer(std::span<const uint8_t> reply);

private:
    using Arguments = std::vector<std::string>;

    // Sends a request of the player who is logged in.
    void Call(const std::string& script, const PHPRequest::Params& params = {});
    void Trade(const std::string& script, const std::string& id, int tank_index, bool bFromStore);
    void Sell(const std::string& script, const std::string& dbid, int index, int tank_index, bool bStore);
    void OnAnswer(const Bytes* reply, const std::string& script);

    // What words of a reply do
    bool ApplyCounter(ServerReply& reply);
    bool ApplyWord(ServerReply& reply);
    bool ApplyList(ServerReply& reply);
    void ReadLogin(ServerReply& reply);
    void ReadError(ServerReply& reply);
    void ReadFriends(ServerReply& reply);
    void ReadTanksStars(ServerReply& reply);
    void ReadFish(ServerReply& reply);
    void ReadDecor(ServerReply& reply);
    void ReadStore(ServerReply& reply);
    void ReadBuyLog(ServerReply& reply);
    void SetLevel(int level);
    void SetBonus(int code, int amount);
    void SetOptionBits(int options);
    void ShowTank(int tank);
    void ModifyItem(const Arguments& args);

    PlayerState& geo;
    ServerHost& host;
    ItemDatabase& items;
    const int lNetCode;
    PHPRequestStack requests;

    ServerLogin login;
    bool bLogged = false;

    uint32_t dwPlayRndCode = 0;  // of the level that is played
    bool bLivesRequest = false;  // waits for its reply
};
