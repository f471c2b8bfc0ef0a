// The part of the game core that knows the teams. No server does yet: samples stand in for them, and joining
// a team lasts until the end of the run. No button leads here; OpenTeams(true) does.
#pragma once

#include <string>
#include <vector>

#include "game/Game.h"
#include "teams/M3TeamEvent.h"
#include "teams/M3TeamInfo.h"

class Teams : public virtual Game {
public:
    void OpenTeams(bool v) override;
    void OpenTeamInfo(bool v, int team_id = 0) override;
    void OpenTeamMailbox(bool v) override;

    const M3TeamInfo* GetTeam(int id) const;                                   // null for none
    std::vector<const M3TeamInfo*> GetTeamsBy(int M3TeamInfo::*number) const;  // the highest first
    void JoinTeam(int id);

    // The samples, drawn from the game's source of chance
    void MakeTestUsers();       // new players in the leaderboard, until its window asks for the real ones
    void MakeTestTeams();       // once in a run
    void MakeTestTeamEvents();  // a new feed for the player's team

    std::vector<M3TeamInfo> TeamsList;
    std::vector<M3TeamEvent> TeamEventsList;
    int lTeamID = 1;                        // the player's team; 0 or less for none
    int lMLinkID = 5;                       // the player's id in it
    static constexpr int lTeamHelpMax = 5;  // lives that a request can bring

private:
    void MakeTestTeammates(M3TeamInfo& team);
};
