// The platform's service for players. The id that it has for a player is what makes two devices play one
// aquarium. Answers come on the frame thread, never inside a call; CurrentPlayer then tells how it went.
#pragma once

#include <functional>
#include <optional>
#include <string>

class GamesService {
public:
    struct Player {
        std::string id;  // can come later than the rest: "" until then
        std::string name;
    };

    virtual ~GamesService() = default;

    virtual bool Start(std::function<void()> onReady) = 0;  // false: there is none here, and no answer comes
    // Silent: without a question to the player, so it fails where one would be needed.
    virtual void SignIn(bool bSilent, std::function<void()> onDone) = 0;
    virtual void SignOut(std::function<void()> onDone) = 0;

    virtual std::optional<Player> CurrentPlayer() const = 0;  // who is signed in
};
