// The player's account on the game server: signing in, the copy that the server keeps of everything on this
// device, friends and leaderboard. What the player does is uploaded in the background, and another device
// takes the copy over. The player's state and its economy are IServerVudaDB's.
//
// The sources are split by subject: _friends, _replies, _sync.
#pragma once

#include <deque>
#include <functional>
#include <optional>

#include "server/IServerVudaDB.h"
#include "server/PHPRequestStack.h"
#include "server/Progress.h"
#include "server/ServerLogin.h"

class ServerReply;

class ServerAccount : public IServerVudaDB {
public:
    ServerAccount(const ServerContext& context, const ServerSettings& settings);

    void ProcessFrame(double fDeltaTime) override;
    void SavePending() override;  // and uploads what the player has done
    void ComeBack() override;

    // --- Signing in and synchronisation ---
    void OnNetID(const std::string& netid) override;
    void Login(const std::string& id, const std::string& key, int net) override;
    // Looks at the server's copy. Then what the player has done here is uploaded; or another
    // device has been there, and one of the states gives way. In full: the player wants this one
    // in the place of the copy that the question was about.
    void MSync(bool bFullSync = false) override;
    bool IsSyncing() const override;
    void MSyncLoad();     // the player wants the server's copy in the place of all that is here
    void MSyncGetInfo();  // asks for the copy's figures
    void GetAppVersion() override;
    void GetAppUpdate() override;
    void GetMCommands() override;
    size_t Waiting() const override { return requests.Waiting(); }
    std::function<bool()> pBetweenLevels;  // false while nothing may change under the player's hands
    bool bServerSyncConflict = false;  // the player is asked which state wins; nothing is uploaded meanwhile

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
    void Upload();
    void OnUploaded(ServerReply& reply);
    void SetSyncTime(const std::string& time);
    void OnServerFigures(ServerReply& reply);
    bool IsOver(int64_t time) const;  // too long ago for an answer, or for one to count

    // Two states
    void RequestCopy();
    void OnServerCopy(std::string_view dump);
    static std::optional<VudaDB> ReadCopy(const std::string& dump);
    void Settle(VudaDB& copy);
    Progress Since(const Progress& here, const Progress& there);
    bool IsOtherPlayers();
    Progress Here();
    void SetCommon(const Progress& state);
    void NumberAfterBoth(const Progress& here, const Progress& there, VudaDB& copy);
    void AddGains(const Progress& state, const Progress& since, int lives);
    void ReplaceCopy();
    void AskPlayer(VudaDB& copy);
    AquariumFigures FiguresOf(VudaDB& state, const std::string& time) const;
    void KeepAside(VudaDB state, const std::string& time);
    void TakeServerCopy(VudaDB& copy);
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
    std::string server_sync_time = "0";  // of the server's copy, as last told; "0": there is none
    int64_t lAsked = 0;         // Unix time of a login or a look at the copy without an answer; 0: none
    int64_t lLooked = 0;        // when the last one with an answer was asked for
    double fSinceLook = 0;      // seconds that the game was awake since the last one
    bool bLookAgain = false;    // at the copy, after the level that is played
    bool bReplaceCopy = false;  // the next upload holds everything
    bool bCopyRequested = false;
    std::optional<Progress> Question;  // the copy that the player was last asked about
    std::optional<Progress> GivenUp;   // by the answer: that copy, or what was here; until it has given way

    Progress common;  // the last state that this device and the server have both had
    Progress sent;    // the last upload, while nobody knows whether it has arrived
    Progress latest;  // as of the last save
    struct Sent {
        Progress state;
        int64_t lWrites = 0;  // of the store until then
    };
    std::deque<Sent> Uploads;  // without an answer
    Sent Uploaded;             // the one whose answer is being read

    // The entry on the leaderboard, "" for none
    std::string sLeaderboardLinkID, sLeaderboardLinkAT;
    std::string sLeaderboardLinkRequestCode;  // of this run: an entry is made once, whatever gets lost
    bool bEntryWaits = false;                 // levels may have been won while the server was not heard
};
