// An entry in the feed of the player's team: a line of chat, a request for lives, or news of a member.
#pragma once

#include <string>
#include <vector>

class M3TeamEvent {
public:
    enum Type {
        TYPE_CHAT_MESSAGE,
        TYPE_LIVE_REQUEST,
        TYPE_JOIN,
        TYPE_LEVEL_UP,
        TYPE_ACHIEV,
        TYPE_AQUARIUM_UNLOCK,
        TYPE_TEAM_POSITION_UP,
    };

    void Set(int type, int id, int owner_id, int time, const std::string& message = "", int lval = 0) {
        this->type = type;
        this->id = id;
        this->owner_id = owner_id;
        this->time = time;
        this->message = message;
        this->lval = lval;
    }
    void AddLiveSender(int mate_id) { LiveSenders.push_back(mate_id); }

    int type = TYPE_CHAT_MESSAGE;
    int id = 0;
    int owner_id = 0;              // the member who wrote it
    int time = 0;                  // grows from entry to entry
    std::string message;           // unless it is a request
    int lval = 0;                  // lives that a request has brought so far
    std::vector<int> LiveSenders;  // the members who sent them
};
