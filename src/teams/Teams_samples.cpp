// Players, teams and a feed to look at, as long as no server knows any.
#include "engine/GeoS.h"
#include "teams/Teams.h"

namespace {

constexpr int kUsers = 100, kTeams = 100;
constexpr int kMaxLevel = 1000;

constexpr const char* kNames[] = {
    "Coral", "Finn",       "Marina",   "Old Barnacle", "Pearl",      "Skipper", "Luna",
    "Otto",  "Captain Jo", "Shelly",   "Tidepool Tim", "Kelp Queen", "Bubbles", "Sandy",
    "Manta", "Miss Whale", "Big Wave", "Anna",         "Dr. Squid",
};

constexpr const char* kChatLines[] = {
    "Good morning, divers!",
    "Finally, a third star for my tank! The seahorses did it.",
    "Thanks for the lives, you’re the best!",
    "Any tips for the level with the crabs? I always run out of moves one crab short.",
    "Save the prism for the end. It takes a whole colour with it!",
    "My clownfish and I say hello.",
    "Who else is decorating instead of playing?",
    "Welcome aboard!",
    "One more level, I said. That was an hour ago.",
    "We climbed two places this week. Keep swimming!",
    "I put the shipwreck next to the red coral, and now I can’t stop looking at it.",
    "Need a break. Back after lunch.",
    "Good night, little fishes.",
};

// The length is deduced from the array itself, so lines can be added to a list or taken out
// without a count to keep in step.
template <size_t count>
const char* Pick(const char* const (&texts)[count], Random& random) {
    return texts[random.Below(int(count))];
}

}  // namespace

// The server client asks for the leaderboard once in a run. It has to ask again, or the player would be
// compared with people who don't exist.
void Teams::MakeTestUsers() {
    Random& random = geo.platform.random;
    ClearLeaderboard();
    for (int i = 0; i < kUsers; ++i) {
        M3LeaderboardUser& user = LeaderboardList.emplace_back();
        user.name = "Player_" + std::to_string(i);
        user.uid = std::to_string(i + 1);
        user.icon_code = 1 + random.Below(kIconCodes);
        // Ids from 1 to 50, so these players belong to the first half of the 100 teams that
        // MakeTestTeams numbers from 1.
        user.team_id = 1 + random.Below(50);
        user.achiev = random.Below(80);
        user.level = 1 + random.Below(kMaxLevel);
    }
    if (DataServer) DataServer->bLeaderboardRequest = false;
}

void Teams::MakeTestTeams() {
    // Several windows ask for the teams. Those already there are kept, so pointers from GetTeam
    // outlast a second call.
    if (!TeamsList.empty()) return;
    Random& random = geo.platform.random;
    for (int i = 0; i < kTeams; ++i) {
        // The reference holds until the next emplace_back, which may move the whole list, so a
        // team is completed, teammates included, within its own round.
        M3TeamInfo& team = TeamsList.emplace_back();
        team.id = i + 1;
        team.name = "Team_Name_" + std::to_string(i);
        team.icon_code = 1 + random.Below(90);
        team.rating = random.Below(300000);
        team.level = 1 + random.Below(kMaxLevel);
        team.help = random.Below(300);
        // Goes from 1 to kMaxMembers - 1: there is at least one member to draw a leader from, and
        // no team starts out full.
        team.members_num = 1 + random.Below(M3TeamInfo::kMaxMembers - 1);
        MakeTestTeammates(team);
    }
}

void Teams::MakeTestTeammates(M3TeamInfo& team) {
    Random& random = geo.platform.random;
    // Drawn once before the loop, so exactly one teammate gets the leader's flag.
    const int leader = random.Below(team.members_num);
    for (int i = 0; i < team.members_num; ++i) {
        // Drawn into variables first: as arguments of one call, the draws would come in an order
        // that the language leaves open.
        const char* name = Pick(kNames, random);
        const int level = 1 + random.Below(kMaxLevel), icon_code = 1 + random.Below(kIconCodes);
        const int help = random.Below(100), achiev = random.Below(100);
        team.AddTeamMate(name, i, level, icon_code, help, achiev, i == leader);
    }
}

void Teams::MakeTestTeamEvents() {
    TeamEventsList.clear();
    // GetTeam finds nothing in an empty list, so the teams have to be there first.
    MakeTestTeams();
    const M3TeamInfo* team = GetTeam(lTeamID);
    // An lTeamID of 0 or less matches no sample, as their ids start at 1. The feed has been
    // cleared by then and stays empty.
    if (!team || team->list.empty()) return;
    Random& random = geo.platform.random;
    const int count = 1 + random.Below(50);
    for (int i = 0; i < count; ++i) {
        M3TeamEvent& event = TeamEventsList.emplace_back();
        event.id = i;
        event.type = random.Next() > 0.2 ? M3TeamEvent::TYPE_CHAT_MESSAGE : M3TeamEvent::TYPE_LIVE_REQUEST;
        // Times are drawn in no order; WinM3TeamEvents ranks the entries by them.
        event.time = random.Below(0xFFFFFF);
        event.owner_id = team->list[random.Below(int(team->list.size()))].id;
        // Gives the player a share of the feed beyond what the draw above brings. If the team has
        // no teammate with this id, WinM3TeamEvents skips the entry.
        if (random.Next() < 0.2) event.owner_id = lMLinkID;
        // Each type fills its own field. With lTeamHelpMax at 5, Below(6) gives 0 to 5, so both an
        // empty and a full bar can turn up.
        if (event.type == M3TeamEvent::TYPE_CHAT_MESSAGE)
            event.message = Pick(kChatLines, random);
        else
            event.lval = random.Below(lTeamHelpMax + 1);
    }
}
