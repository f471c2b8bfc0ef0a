// Where the player's friends are: a network with profiles, to which the player signs in for a session.
// Answers come on the frame thread, never inside a call.
#pragma once

#include <functional>
#include <string>
#include <vector>

class SocialNetwork {
public:
    struct Person {
        std::string id, name;
        std::string picture;  // full address, "" for none
    };
    enum class Session {
        Opened,
        ProfileArrived,  // Player() tells it
        // It doesn't open:
        Failed,
        Disabled,   // the player has forbidden it to games
        Cancelled,  // by the player
        // At its end:
        Closed,
        CloseFailed,
    };

    virtual ~SocialNetwork() = default;

    virtual bool Start() = 0;  // false: there is none here
    // Tells everything that happens to the session until it is closed; a failure comes with its reason.
    virtual void OpenSession(std::function<void(Session, std::string reason)> onEvent) = 0;
    virtual void CloseSession() = 0;

    virtual Person Player() const = 0;
    virtual void GetFriends(std::function<void(bool ok, std::vector<Person>)> onReply) = 0;
    virtual void Invite(const std::string& text) = 0;  // the player chooses whom
};
