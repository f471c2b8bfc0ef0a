/*
 * Supplies the parts from which team and member rows are put together. Parts at the left move
 * fLeft on, columns add to fColumns from the right edge, and the name comes after both. Badge
 * pictures wait: AddBadge only notes the file, and ShowPicture sets it.
 */
#include "teams/WinM3TeamRow.h"

#include <algorithm>

#include "social/Social.h"
#include "teams/WinM3TeamIcon.h"

void WinM3TeamRow::Highlight() {
    SetGradientFill(0xFFA98BF7, 0xFF6F4BD8);
}

void WinM3TeamRow::AddBadge(int icon_code) {
    winTeamIcon = NewChild<WinM3TeamIcon>();
    winTeamIcon->SetSize(lHeight, lHeight);
    winTeamIcon->Move(fLeft, 0);
    fLeft += lHeight;
    sIconFileName = Social::GetTeamIconCodeFileName(icon_code);
    bNeedIconSet = true;
}

void WinM3TeamRow::AddAchiev(int achiev) {
    // Claims the column before placing it, so the cup starts at the column's left edge.
    fColumns += Px(95);
    const double size = 0.35 * lHeight, left = lWidth - fColumns;
    const auto cup = AddPicture("interface/achiev_cup_s.png", size, left, (lHeight - size) / 2);
    const auto number = AddText(std::to_string(achiev), 0.42 * lHeight);
    number->Move(left + cup->lWidth + Px(8), (lHeight - number->lHeight) / 2);
}

void WinM3TeamRow::AddMate(int position, const M3TeamMate& mate) {
    AddPosition(position);
    // Codes below 1 become 1, so each mate gets a portrait code of at least 1.
    AddPortrait(std::max(mate.icon_code, 1));
}

// The star and the word stand under the leader's name, and both lines together in the middle.
void WinM3TeamRow::AddMateName(const M3TeamMate& mate) {
    AddName(mate.name, 0.48 * lHeight);
    if (!mate.bLeader) return;
    const double size = int(0.35 * lHeight), step = winName->lHeight + int(Px(4));
    // Centres name and star as one block. In a row 110 high with a scale of 1 and a name 52 high,
    // step is 56 and the star 38, so the name starts at 8 and the star ends at 102.
    winName->Move(winName->x, (lHeight - step - size) / 2);
    const auto star = AddPicture("interface/star.png", size, winName->x + Px(8), winName->y + step);
    const auto word = AddText("Leader", Px(40));
    word->Move(star->x + star->lWidth + Px(8), star->y + (star->lHeight - word->lHeight) / 2);
}

void WinM3TeamRow::ShowPicture() {
    // Member rows have no badge, so the pointer may be null.
    if (winTeamIcon) winTeamIcon->Set(sIconFileName);
    WinM3RankRow::ShowPicture();
}
