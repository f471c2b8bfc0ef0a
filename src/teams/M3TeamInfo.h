// A team and who is in it.
#pragma once

#include <string>
#include <vector>

struct M3TeamMate {
    std::string name;
    int id = 0;         // within the team
    int level = 1;      // the next one to play
    int help = 0;       // lives given to the team
    int icon_code = 0;  // portrait
    int achiev = 0;     // levels of achievements reached
    bool bLeader = false;
};

class M3TeamInfo {
public:
    void AddTeamMate(const std::string& name = "", int id = 0, int level = 1, int icon_code = 0, int help = 0,
                     int achiev = 0, bool bLeader = false);
    const M3TeamMate* GetTeammate(int id) const;        // null for none
    std::vector<const M3TeamMate*> GetRanking() const;  // by level, then by achievements, best first

    static constexpr int kMaxMembers = 30;

    std::string name;
    int id = 0;                    // from 1
    int level = 1;                 // that a player needs to join
    int rating = 0;                // the team's score
    int icon_code = 0;             // badge
    std::vector<M3TeamMate> list;  // in the order in which they came
    int members_num = 0;
    int help = 0;  // lives given this week
};
