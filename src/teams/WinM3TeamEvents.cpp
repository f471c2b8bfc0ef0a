#include "teams/WinM3TeamEvents.h"

#include <algorithm>
#include <functional>

#include "teams/Teams.h"
#include "teams/WinM3TeamEventsBlock.h"

void WinM3TeamEvents::Init() {
    WinM3TeamListFrame::Init();
    Game::As<Teams>().MakeTestTeamEvents();
    MakeObjectsList();
    AddButton("set_tab", "send_message", "Message", 2);
    AddButton("set_tab", "request_lives", "Request", 2);
}

// Entries of people who are not in the team are left out.
void WinM3TeamEvents::MakeObjectsList() {
    Clear();
    const Teams& game = Game::As<Teams>();
    const M3TeamInfo* team = game.GetTeam(game.lTeamID);
    if (!team) return;
    std::vector<const M3TeamEvent*> events;
    for (const M3TeamEvent& event : game.TeamEventsList) events.push_back(&event);
    std::ranges::stable_sort(events, std::greater(), [](const auto* event) { return event->time; });
    for (const M3TeamEvent* event : events) {
        const M3TeamMate* mate = team->GetTeammate(event->owner_id);
        if (!mate) continue;
        const bool bYou = mate->id == game.lMLinkID;
        auto block = winList->winContent->NewChild<WinM3TeamEventsBlock>();
        block->SetSize(0.9 * RowWidth(), 0);
        block->Set(*event, *mate, bYou);
        Place(*block, bYou ? 0.1 * RowWidth() : 0);
    }
}
