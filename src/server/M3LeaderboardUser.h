// One entry of the leaderboard.
#pragma once

#include <string>
#include <utility>

struct M3LeaderboardUser {
    std::string uid;    // of the entry, on the game server
    int level = 1;      // the next one to play
    int achiev = 0;     // levels of achievements reached
    int icon_code = 0;  // portrait, from 1; 0 or less: the picture at `icon`
    int team_id = 0;
    std::string name;
    std::string icon;  // full address, "-" for none

    std::pair<int, int> Rank() const { return {level, achiev}; }  // the greater, the better
};
