/*
 * Turns the feed of the player's team into bubbles. MakeObjectsList clears the list before it
 * fills it, so it can run again when the feed has changed.
 */
#include "teams/WinM3TeamEvents.h"

#include "base/Ranking.h"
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
    for (const M3TeamEvent* event : Ranked(game.TeamEventsList, &M3TeamEvent::time)) {
        const M3TeamMate* mate = team->GetTeammate(event->owner_id);
        if (!mate) continue;
        const bool bYou = mate->id == game.lMLinkID;
        auto block = winList->winContent->NewChild<WinM3TeamEventsBlock>();
        block->SetSize(0.9 * RowWidth(), 0);
        // Settles the bubble's height, 0 until now, so it goes before Place.
        block->Set(*event, *mate, bYou);
        // One's own bubble is shifted by the 0.1 that its width leaves free, so it ends at the
        // row's right edge.
        Place(*block, bYou ? 0.1 * RowWidth() : 0);
    }
}
