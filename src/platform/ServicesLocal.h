// Both services for a machine that has none: the settings name the player and the friends. A player id there
// is another player's CORALVINA_PLAYER_ID, so that people can meet on a game server of their own. Without an
// id there are no services, and nobody can sign in.
#pragma once

#include "platform/GamesService.h"
#include "platform/SocialNetwork.h"

class Settings;
class Workers;

class GamesServiceLocal : public GamesService {
public:
    GamesServiceLocal(Workers& workers, const Settings& settings);

    bool Start(std::function<void()> onReady) override;
    void SignIn(bool bSilent, std::function<void()> onDone) override;
    void SignOut(std::function<void()> onDone) override;
    std::optional<Player> CurrentPlayer() const override;

private:
    Workers& workers;
    const Player player;
    bool bSignedIn = false;
};

class SocialNetworkLocal : public SocialNetwork {
public:
    SocialNetworkLocal(Workers& workers, const Settings& settings);

    bool Start() override { return !player.id.empty(); }
    void OpenSession(std::function<void(Session, std::string)> onEvent) override;
    void CloseSession() override;
    Person Player() const override { return player; }
    void GetFriends(std::function<void(bool, std::vector<Person>)> onReply) override;
    void Invite(const std::string& text) override;  // only into the trace: there is nobody to choose from

private:
    void Tell(Session event);

    Workers& workers;
    const std::string sPictureServer;  // address of the portraits
    const Person player;
    std::vector<Person> friends;
    std::function<void(Session, std::string)> onSessionEvent;
};
