/*
 * Lays out a team's summary in two halves parted by a thin line. Set places the line first, then
 * the head and the description to its left, and at last the label and number pairs to its right.
 * Sizes inside the halves are reference pixels turned into real ones by Px.
 */
#include "teams/WinM3TeamInfoTeam.h"

#include "engine/GeoS.h"
#include "teams/TeamLook.h"
#include "teams/WinM3TeamIcon.h"

void WinM3TeamInfoTeam::Set(const M3TeamInfo& team) {
    auto divider = NewChild<WinG>();
    divider->SetSize(2, 0.8 * lHeight);
    divider->Move(lWidth / 2 - 1, 0.1 * lHeight);
    divider->SetTech("font");
    divider->SetBackColor(0xFFFFFF, 0.28);

    AddHead(team);
    AddDescription();
    const std::pair<const char*, std::string> blocks[] = {
        {"Team type", "Open"},
        {"Team score", Int2String(team.rating, " ")},
        {"Required level", Int2String(team.level, " ")},
        {"Weekly help count", Int2String(team.help, " ")},
    };
    int index = 0;
    for (const auto& [label, value] : blocks) AddBlock(label, value, index++, int(std::size(blocks)));
}

void WinM3TeamInfoTeam::AddHead(const M3TeamInfo& team) {
    AddBadge(team.icon_code);
    // AddBadge makes the badge as high as the row, far too large in this tall one, so it is sized
    // and moved again before anything is measured from it.
    winTeamIcon->SetSize(Px(140), Px(140));
    winTeamIcon->Move(Px(8), Px(8));
    const double left = winTeamIcon->x + winTeamIcon->lWidth + Px(8);
    winName = AddText(team.name, Px(53));
    // The name may reach to 4 reference pixels before the dividing line. It is fitted first,
    // because the centring below uses the height that results.
    winName->FitToWidth(lWidth / 2 - Px(4) - left);
    winName->Move(left, Px(8) + (Px(66) - winName->lHeight) / 2);
    const auto label = AddText("Players", Px(40), 0xCFEBFF);
    label->Move(left, Px(8 + 66));

    const auto pill = AddBox(*this, Px(130), Px(45), 0xFF0A4C9E, 0xFF1565C0);
    pill->Move(left, label->y + label->lHeight + Px(8));
    const auto members = AddText(MembersText(team.members_num), Px(40));
    members->Move(pill->x + (pill->lWidth - members->lWidth) / 2,
                  pill->y + (pill->lHeight - members->lHeight) / 2);
}

// Teams have no text of their own yet.
void WinM3TeamInfoTeam::AddDescription() {
    auto text = NewChild<WinText>();
    text->bMultyline = text->bWordWrap = true;
    text->SetSize(lWidth / 2 - Px(32), Px(100));
    text->SetText("Team message and description. Multyline text...", Px(40));
    text->Move(Px(16), Px(178));
}

void WinM3TeamInfoTeam::AddBlock(const std::string& label, const std::string& value, int index, int count) {
    const double letters = Px(40), step = Px(50);
    // Centres the group of lines in the row. For a height of 290 and four lines the first top is
    // (290 - 150 - 40) / 2 = 50, the others follow at 100, 150 and 200, and the last ends at 240,
    // again 50 from the edge.
    const double top = (lHeight - step * (count - 1) - letters) / 2 + index * step;
    AddText(label, letters)->Move(lWidth / 2 + Px(16), top);
    const auto number = AddText(value, letters);
    // Numbers end at a common right edge, so the text has to exist before its width can place it.
    number->Move(lWidth - Px(16) - number->lWidth, top);
}
