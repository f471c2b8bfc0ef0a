/*
 * Lays out one bubble of the feed. Set keeps the name and the portrait's file name, places the
 * portrait and goes on to SetMessage or SetRequest, which colour the bubble, settle its height and
 * place the texts. PlaceAtSide and PlaceOpposite mirror the layout by bYou and measure from the
 * bubble's width, so both must be known before anything is placed. The portrait's image is left to
 * ShowPicture.
 */
#include "teams/WinM3TeamEventsBlock.h"

#include <algorithm>

#include "engine/GeoS.h"
#include "screens/ScreenLook.h"
#include "social/Social.h"
#include "teams/TeamLook.h"
#include "teams/Teams.h"
#include "teams/WinM3TeamEventsPlayerIcon.h"
#include "ui/WinText.h"

namespace {
constexpr double kRefCorner = 50;
constexpr double kRefIconSize = 110, kRefIconMargin = 12;
constexpr uint32_t kDark = 0x1B3F6B;
}  // namespace

WinM3TeamEventsBlock::WinM3TeamEventsBlock(GeoS& geo) : WinM3ListRow(geo) {
    SetTech("font");
    lRoundRect = int(Px(kRefCorner));
    winNameBack = NewChild<WinG>();
    winNameBack->SetTech("font");
    winPlayerIcon = NewChild<WinM3TeamEventsPlayerIcon>();
    winName = NewChild<WinText>();
    winMessage = NewChild<WinText>();
    winTime = NewChild<WinText>();
}

void WinM3TeamEventsBlock::Set(const M3TeamEvent& event, const M3TeamMate& mate, bool bYou) {
    this->bYou = bYou;
    sName = bYou ? "You" : mate.name;
    // The player's portrait is the one chosen in the game, whatever the team's list has for them.
    sIconFileName = Social::GetIconCodeFileName(bYou ? Game::me->lPlayerIconCode : mate.icon_code);
    bNeedIconSet = true;
    winPlayerIcon->SetSize(Px(kRefIconSize), Px(kRefIconSize));
    PlaceAtSide(*winPlayerIcon, kRefIconMargin, kRefIconMargin);
    if (event.type == M3TeamEvent::TYPE_LIVE_REQUEST)
        SetRequest(event.lval);
    else
        SetMessage(event.message);
}

void WinM3TeamEventsBlock::ShowPicture() {
    winPlayerIcon->SetImage(sIconFileName, false, kPower2Rescale);
}

void WinM3TeamEventsBlock::PlaceAtSide(WinG& win, double ref_margin, double ref_y) {
    // In a bubble 800 wide, a portrait of 110 with a margin of 12 stands at 12 for others and at
    // 800 - 12 - 110 = 678 for the player. The window needs its final width by now.
    win.Move(bYou ? lWidth - Px(ref_margin) - win.lWidth : Px(ref_margin), Px(ref_y));
}

void WinM3TeamEventsBlock::PlaceOpposite(WinG& win, double ref_margin, double ref_y) {
    win.Move(bYou ? Px(ref_margin) : lWidth - Px(ref_margin) - win.lWidth, Px(ref_y));
}

// Beside the portrait
void WinM3TeamEventsBlock::SetName(double ref_gap, double ref_y) {
    winName->SetText(sName, Px(48));
    winName->FitToWidth(lWidth - winPlayerIcon->lWidth - Px(16));
    // The offset spans the portrait and its margin: with a gap of 32, the name starts 12 + 110 +
    // 32 = 154 from the side.
    PlaceAtSide(*winName, kRefIconMargin + kRefIconSize + ref_gap, ref_y);
}

// --- A message

void WinM3TeamEventsBlock::SetMessage(const std::string& message) {
    if (bYou)
        SetGradientFill(0xFFE6F6FF, 0xFFC3E4FB);
    else
        SetGradientFill(0xFFC4E7FF, 0xFF93CBF5);
    // The name goes first: the pill behind it, the column of the text and the height of the bubble
    // all follow from its place and size.
    SetName(32, 16);
    winNameBack->SetSize(winName->lWidth + 2 * Px(16), winName->lHeight + 2 * Px(5));
    winNameBack->Move(winName->x - Px(16), winName->y - Px(5));
    winNameBack->lRoundRect = winNameBack->lHeight / 2;
    winNameBack->SetGradientFill(0xFF2B7FD0, 0xFF1A61B0);

    const double left = bYou ? Px(30) : winName->x;
    // One's own text ends 12 beyond the name, which is 154 - 12 = 142 from the right edge and
    // clear of the portrait, which takes up the last 122.
    const double right = bYou ? winName->x + winName->lWidth + Px(12) : lWidth - Px(30);
    winMessage->bMultyline = winMessage->bWordWrap = winMessage->bAjustHeight = true;
    winMessage->SetColor(kDark);
    // The 50 is a start; the height is read further down, once SetText has fitted it to the text.
    winMessage->SetSize(right - left, Px(50));
    winMessage->SetText(message, Px(45));
    winMessage->Move(left, winName->y + winName->lHeight + Px(12));
    const double text_bottom = message.empty() ? 0 : winMessage->y + winMessage->lHeight + Px(12);
    // A short text leaves the height to the portrait, 110 + 2 * 12 = 134; a longer one pushes the
    // lower edge down. An empty one counts as 0.
    SetSize(lWidth, std::max(winPlayerIcon->lHeight + 2 * Px(kRefIconMargin), text_bottom));

    winTime->SetColor(0x5E87B0);
    winTime->SetText("3d ago", Px(36));
    PlaceOpposite(*winTime, 30, 12);
}

// --- A request for lives

void WinM3TeamEventsBlock::SetRequest(int help_count) {
    SetGradientFill(0xFFFFF8DC, 0xFFF6E3A6);
    // The height is set before AddHelpBar, which places the bar from the lower edge.
    SetSize(lWidth, Px(220));
    SetName(16, 8);
    // The band has the bubble's upper corners; its own lower ones are left out.
    winNameBack->SetSize(lWidth, Px(66) + lRoundRect);
    winNameBack->lRoundRect = lRoundRect;
    winNameBack->dwRoundRectRenderMask = ROUND_RECT_RENDER_MASK_TOP | ROUND_RECT_RENDER_MASK_CENTER;
    winNameBack->SetGradientFill(0xFFF2A93B, 0xFFE58E1E);
    winTime->SetText("Requesting lives", Px(40));
    PlaceOpposite(*winTime, 30, 14);
    AddHelpBar(help_count);
}

void WinM3TeamEventsBlock::AddHelpBar(int help_count) {
    const auto bar = AddBox(*this, 0.7 * lWidth, Px(70), 0xFFB08A4A, 0xFFC9A566);
    bar->Move((lWidth - bar->lWidth) / 2, lHeight - Px(20) - bar->lHeight);
    // The cast keeps the fraction: 3 of 5 lives fill 0.6 of the inner width, where a division of
    // whole numbers would give 0.
    const double inset = int(Px(4)), part = double(help_count) / Teams::lTeamHelpMax;
    const auto line =
        AddBox(*bar, (bar->lWidth - 2 * inset) * part, bar->lHeight - 2 * inset, 0xFFFF8FA0, 0xFFE8344F);
    line->Move(inset, inset);
    // Without lives the line has no width, so it is switched off.
    line->Off(help_count <= 0);

    const auto heart = NewPicture(*bar, "interface/lives.png", Px(90));
    heart->Move(-0.35 * heart->lWidth, (bar->lHeight - heart->lHeight) / 2);

    winLivesNum = bar->NewChild<WinText>();
    winLivesNum->SetShadow(0x5A3A10, 0.6);
    winLivesNum->SetText(std::to_string(help_count) + "/" + std::to_string(Teams::lTeamHelpMax), Px(50));
    winLivesNum->Move((bar->lWidth - winLivesNum->lWidth) / 2, (bar->lHeight - winLivesNum->lHeight) / 2);
    AddHelpButton(*bar, help_count);
}

// One's own request leads to the mailbox; others get help until they have all that they asked for.
void WinM3TeamEventsBlock::AddHelpButton(const WinG& bar, int help_count) {
    // The pill is a child of the bubble, as the bar is, so the bar's coordinates hold for it too.
    // The trough sticks out by the inset above and below, which makes the button in it as high as
    // the bar.
    const double inset = int(Px(8)), right = bar.x + bar.lWidth;
    Pill pill{.top = bar.y - inset, .height = bar.lHeight + 2 * inset, .inset = inset, .letters = Px(46)};
    if (bYou) {
        // As wide as it is high, and apart from the bar; the pill for others overlaps the bar's
        // end by 60 instead.
        pill.left = right + Px(28);
        pill.width = pill.height;
        pill.color = PillColor::Blue;
        pill.caption = "i";
        pill.command = "open_team_mailbox";
        AddPill(*this, pill, [](WinG*) { Game::me->OpenTeamMailbox(true); });
        return;
    }
    // Counts above the maximum are full too. The pill then keeps its place but loses its colour,
    // its command and its click animation.
    const bool bFull = help_count >= Teams::lTeamHelpMax;
    pill.left = right - Px(60);
    pill.width = Px(160);
    pill.color = bFull ? PillColor::Pale : PillColor::Green;
    pill.caption = "Help";
    pill.command = bFull ? "" : "help";
    const auto button = AddPill(*this, pill);
    if (bFull) button->SetClickAnimation(false, 0, 0);
}
