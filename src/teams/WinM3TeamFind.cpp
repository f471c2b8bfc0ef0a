/*
 * Lists the teams by level and builds the field for a name. A press on the field opens the soft
 * keyboard with the text so far, and OnSoftKeyboard takes in what is typed, keeps it and lays it
 * out again. The set-up and the "x" go through the same operation with an empty text, so the hint
 * is made in one place.
 */
#include "teams/WinM3TeamFind.h"

#include "engine/GeoS.h"
#include "social/WinM3Clip.h"
#include "teams/TeamLook.h"
#include "teams/Teams.h"
#include "teams/WinM3TeamFindTeam.h"
#include "ui/WinText.h"

void WinM3TeamFind::Init() {
    WinM3TeamListFrame::Init();
    Teams& game = Game::As<Teams>();
    // Ranking needs a filled list; if the teams are there already, this changes nothing.
    game.MakeTestTeams();
    for (const M3TeamInfo* team : game.GetTeamsBy(&M3TeamInfo::level))
        AddRow<WinM3TeamFindTeam>()->Set(*team);
    MakeFindBlock();
}

void WinM3TeamFind::MakeFindBlock() {
    // One handler serves both pills and the "x", and goes by the command of the window pressed.
    const auto clicked = Bind(this, &WinM3TeamFind::OnButtonClick);
    const double top = Px(kRefButtonTop), height = Px(kRefButtonHeight), find_width = 0.23 * lWidth;
    AddPill(*this,
            {.left = lWidth - Px(110) - find_width,
             .top = top,
             .width = find_width,
             .height = height,
             .inset = Px(10),
             .caption = "Find",
             .letters = Px(60),
             .command = "find_team"},
            clicked);
    const auto field = AddPill(*this,
                               {.left = Px(60),
                                .top = top,
                                .width = 0.6 * lWidth,
                                .height = height,
                                .inset = Px(6),
                                .color = PillColor::Field,
                                .command = "open_soft_keyboard"},
                               clicked);
    field->SetClickAnimation(false, 0, 0);

    winSearchRoom = field->NewChild<WinG>();
    winSearchRoom->SetSize(0.8 * field->lWidth, 0.6 * field->lHeight);
    winSearchRoom->Move(Px(20), (field->lHeight - winSearchRoom->lHeight) / 2);
    winSearchText = field->NewChild<WinM3Clip>(*winSearchRoom)->NewChild<WinText>();

    auto clear = field->NewChild<WinButton>();
    clear->SetSize(0.1 * field->lWidth, 0.6 * field->lHeight);
    clear->Move(field->lWidth - Px(10) - clear->lWidth, (field->lHeight - clear->lHeight) / 2);
    clear->SetText("x", clear->lHeight);
    clear->sCommand = "reset_search_text";
    clear->pOnButtonClick = clicked;
    // Comes last, as it writes into winSearchText and measures winSearchRoom.
    OnSoftKeyboard("");
}

void WinM3TeamFind::OnButtonClick(WinG* win) {
    if (win->sCommand == "open_soft_keyboard") geo.OpenSoftKeyboard(true, this, sSearchBuffer);
    if (win->sCommand == "reset_search_text") {
        // The keyboard closes first; when it is opened again, it starts from the emptied buffer.
        geo.OpenSoftKeyboard(false);
        OnSoftKeyboard("");
    }
}

void WinM3TeamFind::OnSoftKeyboard(const std::string& text) {
    sSearchBuffer = text;
    winSearchText->SetColor(text.empty() ? 0x6E9BD6 : 0xDFE8F4);
    // The hint goes to the window and not into sSearchBuffer, so the keyboard doesn't open with it
    // as typed text.
    winSearchText->SetText(text.empty() ? "Type team name" : text, winSearchRoom->lHeight);
    winSearchText->FitToWidth(winSearchRoom->lWidth);
    // The text is a child of the clip and not of the room, so the room's own position has to be
    // added.
    winSearchText->Move(winSearchRoom->x,
                        winSearchRoom->y + (winSearchRoom->lHeight - winSearchText->lHeight) / 2);
}
