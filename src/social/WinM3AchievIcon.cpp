/*
 * Builds an achievement card once and refills it whenever the record changes. SetSize creates the
 * child windows, as their places depend on the card's size; Set then works out the progress from
 * the record and hands it to the methods for cups, bar, prize and description. The card keeps only
 * a pointer to the record, which a later refresh and the button's click read again. Collecting a
 * prize is left to the server client, and the card doesn't change by the click itself.
 */
#include "social/WinM3AchievIcon.h"

#include "base/Numbers.h"
#include "engine/GeoS.h"
#include "game/Game.h"
#include "screens/ButtonEdge.h"
#include "screens/ScreenLook.h"
#include "screens/WinM3Lettering.h"
#include "screens/WinM3ProgressBar.h"

namespace {
constexpr uint32_t kInk = 0x0A2F6B;  // on the light card
constexpr uint32_t kUnlitCup = 0x3E90CD;
constexpr double kRefMargin = 24;
}  // namespace

WinM3AchievIcon::WinM3AchievIcon(GeoS& geo) : WinG(geo) {
    SetTech("font");
    lRoundRect = int(Px(30));
    SetGradientFill3(0xFF8FDCFF, 0xFF62C0F7, 0xFF47A5EA, 0, 0.5, 1);
    SetBackColor(0xFFFFFF);
}

// The base call comes first because the Add methods measure by lWidth and lHeight. A second call
// would add a second set of children.
void WinM3AchievIcon::SetSize(double width, double height) {
    WinG::SetSize(width, height);
    AddCups();
    winName = AddLine(200);
    AddBar();
    AddPrize();
    AddDescription();
    AddOkButton();
}

void WinM3AchievIcon::AddCups() {
    // The side is cut to whole pixels and the row centred with what is left: a card 600 wide gives
    // cups of 108, 540 together, starting at 30.
    const int side = int(0.9 * lWidth / kLevels);
    for (int i = 0; i < kLevels; ++i) {
        auto cup = NewChild<WinG>();
        cup->SetSize(side, side);
        cup->SetTech("font");
        cup->SetImage("interface/achiev_cup.png");
        cup->Move((lWidth - kLevels * side) / 2 + i * side, Px(50));
        winCups[i] = cup;
    }
}

std::shared_ptr<WinText> WinM3AchievIcon::AddLine(double ref_y) {
    auto line = NewChild<WinText>();
    line->SetColor(kInk);
    line->Move(0, Px(ref_y));
    return line;
}

void WinM3AchievIcon::AddBar() {
    winProgressBack = NewChild<WinM3ProgressBar>();
    winProgressBack->SetSize(Px(1.45 * 372), Px(1.45 * 63));
    winProgressBack->Move((lWidth - winProgressBack->lWidth) / 2, Px(290));
    winProgressVal = winProgressBack->NewChild<WinM3Lettering>();
}

void WinM3AchievIcon::AddPrize() {
    winPrize = AddLine(400);
    winPrizeTypeIcon = NewPicture(*this, "interface/prem_shop_item_gem_2.png", Px(72));
}

void WinM3AchievIcon::AddDescription() {
    winDescBack = NewChild<WinG>();
    winDescBack->SetSize(0.9 * lWidth, Px(210));
    winDescBack->Move((lWidth - winDescBack->lWidth) / 2, Px(500));
    winDescBack->SetTech("font");
    SetPanelFill(*winDescBack);
    winDesc = winDescBack->NewChild<WinText>();
    winDesc->SetParagraph();
}

void WinM3AchievIcon::AddOkButton() {
    winOk = NewChild<WinButton>();
    winOk->SetSize(Px(512), Px(128));
    SetButtonFill(*winOk, ButtonColor::Green);
    winOk->NewChild<ButtonEdge>();
    winOk->SetText(Game::me->GetString("sid_get"), Px(80));
    winOk->SetTextShadow(kCaptionHalo, 0.6);
    winOk->SetClickAnimation(true, 0, Px(4));
    winOk->Move((lWidth - winOk->lWidth) / 2, lHeight - winOk->lHeight - Px(32));
    winOk->pOnButtonClick = Bind(this, &WinM3AchievIcon::OnButtonClick);
}

// The walk stops at the first level that isn't reached or whose prize waits.
WinM3AchievIcon::Progress WinM3AchievIcon::GetProgress(const ItemDesc& achiev) {
    // Take targets 10, 20, 30 without "inctype" and a counter of 35. With one prize collected,
    // level 0 leaves 25, and level 1 is reached but uncollected: level 1, pending, 20 of 20. With
    // two collected, level 1 leaves 5, short of 30: level 2, not pending, 5 of 30.
    const bool bTotals = achiev.Flag("inctype");
    const int collected = achiev.Int("achiev_prize_state");
    Progress progress;
    progress.counter = achiev.Int("achiev_counter");
    for (; progress.level < kLevels; ++progress.level) {
        progress.target = achiev.Int("level_counter" + std::to_string(progress.level));
        if (progress.counter < progress.target) return progress;
        if (collected <= progress.level) {
            progress.bPending = true;
            // What exceeds the target is hidden while the prize waits, so that the bar is exactly
            // full.
            progress.counter = progress.target;
            return progress;
        }
        if (!bTotals) progress.counter -= progress.target;
    }
    return progress;
}

void WinM3AchievIcon::Set(ItemDesc& achiev) {
    Desc = &achiev;
    const Game& game = *Game::me;
    const Progress progress = GetProgress(achiev);
    const bool bDone = progress.level == kLevels;
    const std::string level = std::to_string(progress.level);

    // The flag counts as 1: a level whose prize waits already has its cup lit.
    SetCups(progress.level + progress.bPending);
    SetLine(*winName, game.GetString(achiev.Text("name")), 70);
    winProgressBack->bVisible = !bDone;
    if (!bDone) SetBar(progress);
    // A finished card has level 5, for which there is no further prize to look up; the empty text
    // hides the icon as well.
    SetPrize(bDone ? "" : std::to_string(achiev.Int("level_prize_num" + level)));
    winOk->bVisible = progress.bPending;
    winOk->sCommand = progress.bPending ? "accept_achiev_prize" : "";

    // While a prize waits the text stays empty, which hides its box; the button lies over the same
    // part of the card.
    std::string text = progress.bPending ? "" : game.GetString(bDone ? "sid_completed" : achiev.Text("desc"));
    if (const size_t place = text.find("%s"); !bDone && place != std::string::npos)
        text.replace(place, 2, Int2String(progress.target));
    SetDescription(text, !bDone);
}

// Centred last, because the width is known only after the text is set and fitted; the height given
// by AddLine is kept.
void WinM3AchievIcon::SetLine(WinText& line, const std::string& text, double ref_height) {
    line.SetText(text, Px(ref_height));
    line.FitToWidth(lWidth - 2 * Px(kRefMargin));
    line.Move((lWidth - line.lWidth) / 2, line.y);
}

void WinM3AchievIcon::SetCups(int lit) {
    for (int i = 0; i < kLevels; ++i) {
        WinG& cup = *winCups[i];
        if (i >= lit) {
            cup.SetImageColor(kUnlitCup);
            continue;
        }
        // Cards are refilled in place, so a cup that was unlit before must lose its tint here.
        cup.ClearImageColor();
        cup.SetShader("sprite_copy_a");
        cup.SetImageShadow(0x000000, 0.5, Px(6), Px(6));
    }
}

void WinM3AchievIcon::SetBar(const Progress& progress) {
    // A target of 0 would mean dividing by zero, so the line is hidden and the bar not set.
    winProgressBack->winProgressLine->bVisible = progress.target > 0;
    if (progress.target > 0) winProgressBack->Set(double(progress.counter) / progress.target);
    winProgressVal->SetText(Int2String(progress.counter) + "/" + Int2String(progress.target), Px(60));
    winProgressVal->FitToWidth(winProgressBack->lWidth - Px(16));
    winProgressVal->Move((winProgressBack->lWidth - winProgressVal->lWidth) / 2,
                         (winProgressBack->lHeight - winProgressVal->lHeight) / 2);
}

void WinM3AchievIcon::SetPrize(const std::string& amount) {
    winPrizeTypeIcon->bVisible = !amount.empty();
    winPrize->SetText(amount.empty() ? "" : Game::me->GetString("sid_prize") + ": " + amount, Px(70));
    // Text, gap and icon are centred as one group. In pixels, with a card of 600, a text of 300,
    // an icon of 72 and a gap of 16, the text starts at 106 and the icon at 422.
    winPrize->Move((lWidth - winPrize->lWidth - winPrizeTypeIcon->lWidth - Px(16)) / 2, winPrize->y);
    winPrizeTypeIcon->Move(winPrize->x + winPrize->lWidth + Px(16), winPrize->y);
}

// In the middle of its box, and smaller where a language needs more room
void WinM3AchievIcon::SetDescription(const std::string& text, bool bBox) {
    winDescBack->bVisible = !text.empty();
    winDescBack->bSolidColor = bBox;
    winDesc->SetColor(bBox ? 0xFFFFFF : kInk);
    // Tries 60, 56 and so on down to 32, and stops at the first height that fits. If none does,
    // the text stays at 32.
    for (double ref_height = 60; ref_height >= 30; ref_height -= 4) {
        winDesc->SetSize(winDescBack->lWidth - Px(kRefMargin), Px(ref_height));
        winDesc->SetText(text, Px(ref_height));
        if (winDesc->lHeight <= winDescBack->lHeight - Px(8)) break;
    }
    winDesc->Move((winDescBack->lWidth - winDesc->lWidth) / 2, (winDescBack->lHeight - winDesc->lHeight) / 2);
}

void WinM3AchievIcon::OnButtonClick(WinG* win) {
    // Set empties the command when no prize waits, so such a click ends here, as does one without
    // a server client.
    if (win->sCommand != "accept_achiev_prize" || !Game::me->DataServer) return;
    Game::me->DataServer->AcceptAchiev(Desc->Text("id"));
}
