// The services that a player signs in to, for tests. There are none until the test says so. A call is noted
// and waits; the test brings about what it wants and then answers.
//
//     machine.games.available = true;
//     ...                                               // the game has asked: calls is {"start"}
//     machine.games.player = {"g1", "Mia"};
//     machine.games.Answer();
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "platform/GamesService.h"
#include "platform/SocialNetwork.h"

class TestGamesService : public GamesService {
public:
    bool available = false;
    std::optional<Player> player;
    std::vector<std::string> calls;

    void Answer() { std::exchange(answer, nullptr)(); }

    bool Start(std::function<void()> onReady) override {
        Note("start", std::move(onReady));
        return available;
    }
    void SignIn(bool bSilent, std::function<void()> onDone) override {
        Note(bSilent ? "silent sign-in" : "sign-in", std::move(onDone));
    }
    void SignOut(std::function<void()> onDone) override { Note("sign-out", std::move(onDone)); }
    std::optional<Player> CurrentPlayer() const override { return player; }

private:
    void Note(const char* call, std::function<void()> onAnswer) {
        calls.push_back(call);
        answer = std::move(onAnswer);
    }
    std::function<void()> answer;
};

class TestSocialNetwork : public SocialNetwork {
public:
    bool available = false;
    Person player{"f1", "Mia", "https://pictures/f1"};
    std::vector<std::string> calls;
    std::function<void(Session, std::string)> onSession;
    std::function<void(bool, std::vector<Person>)> onFriends;

    bool Start() override { return available; }
    void OpenSession(std::function<void(Session, std::string)> onEvent) override {
        calls.push_back("open");
        onSession = std::move(onEvent);
    }
    void CloseSession() override { calls.push_back("close"); }
    Person Player() const override { return player; }
    void GetFriends(std::function<void(bool, std::vector<Person>)> onReply) override {
        calls.push_back("friends");
        onFriends = std::move(onReply);
    }
    void Invite(const std::string& text) override { calls.push_back(text); }
};
