// The player's account on the game server: signing in, the copy that the server keeps of everything on this
// device, friends and leaderboard. What has changed is uploaded in the background, and another device takes
// the copy over. The player's state and its economy are IServerVudaDB's.
//
// The sources are split by subject: _friends, _replies, _sync.
#pragma once

#include <deque>
#include <optional>

#include "server/IServerVudaDB.h"
#include "server/PHPRequestStack.h"
#include "server/ServerLogin.h"

class ServerReply;

class ServerAccount : public IServerVudaDB {
public:
    ServerAccount(const ServerContext& context, const ServerSettings& settings);

    void ProcessFrame(double fDeltaTime) override;

    // --- Signing in and synchronisation ---
    void OnNetID(const std::string& netid) override;
    void Login(const std::string& id, const std::string& key, int net) override;
    void MSync(bool bFullSync = false) override;
    void MSyncLoad();     // the server's copy comes into the place of all that is here
    void MSyncGetInfo();  // the server's figures, by which a conflict is settled: the higher level wins
    void GetAppVersion() override;
    void GetAppUpdate() override;
    void GetMCommands() override;
    size_t Waiting() const { return requests.Waiting(); }  // requests that have not been answered
    bool bServerSyncConflict = false;  // another device has played on; nothing is uploaded meanwhile

    // --- Friends and leaderboard ---
    void FBM_Login(const std::string& fbid) override;
    void FBM_Update() override;
    void GetFriendsGameData() override;
    void LiveRequest(const std::string& uid, int mode = 0) override;
    void GetFriendsRequests() override;
    void GetMyRequests() override;
    void GetLive(const std::string& friend_uid) override;
    void SendLive(const std::string& friend_uid) override;
    void UpdateLeaderboard() override { MLink(); }
    void GetLeaderboard() override;
    void MLink();  // the player's entry, when it has changed

private:
    void RestoreServerData() override;

    // Synchronisation
    bool IsSignedIn() const { return geo.bGameServices && bLogged; }
    std::string KeyOf(const std::string& id) const;  // proves to the server that this is the game
    void OnLogin(ServerReply& reply);
    void OnServerFigures(ServerReply& reply);
    void OnUploaded(ServerReply& reply);
    void OnServerCopy(std::string_view dump);
    void TakeServerCopy();
    void OnCopyAnswered();
    void KeepSystemData(VudaDB& copy);

    // Replies. An answer of null is a request that has failed.
    void ProcessDataFromServer(const Bytes* answer, const std::string& script);
    void ReadWords(const Bytes& answer);
    void OnError(ServerReply& reply);
    void KeepText(ServerReply& reply, std::string& field, const char* row);  // row of "SystemData"
    void OnAuthKey(ServerReply& reply);
    void OnNewNetID(ServerReply& reply);
    void OnAppVersion(ServerReply& reply);
    void OnUpdateOffered(ServerReply& reply);
    void OnUpdateWithdrawn(ServerReply& reply);
    void InstallUpdate(const Bytes& file, const std::string& script);
    void OnMCommand(ServerReply& reply);
    void ProcessMCommand(ServerReply& reply);
    void OnFBMID(ServerReply& reply);
    void OnFriendID(ServerReply& reply);
    void OnMyRequest(ServerReply& reply);
    void OnFriendRequest(ServerReply& reply);
    void OnLink(ServerReply& reply);
    void OnLinkReset(ServerReply& reply);
    void SetLink(const std::string& id, const std::string& token);

    // A request to the server's social side; nothing before it knows the player.
    void CallSocial(const std::string& script, const PHPRequest::Params& params = {});

    const ServerSettings settings;
    PHPRequestStack requests;

    // The player on the server
    bool bLogged = false;  // since this run's login
    ServerLogin login;
    std::string sDBNETID;  // the games-service id that the server holds
    std::string sDBAuth;   // issued by the server, and kept for it

    // Synchronisation
    std::string server_sync_time = "0";  // of the server's copy, as the login has told; "0": there is none
    bool bCopyNeeded = false;            // it must be taken over before anything may be uploaded
    bool bCopyRequested = false;         // and is on its way
    std::optional<VudaDB> ServerCopy;    // it has come, and waits for the end of a level
    std::deque<int64_t> Uploads;         // not yet answered: up to which write of the store each one goes
    int64_t lUploaded = 0;               // of the one whose answer is being read

    // The entry on the leaderboard, "" for none
    std::string sLeaderboardLinkID, sLeaderboardLinkAT;
    std::string sLeaderboardLinkRequestCode;  // of this run: an entry is made once, whatever gets lost
};
