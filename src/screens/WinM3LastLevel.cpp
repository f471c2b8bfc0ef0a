/*
 * Lays a message from the top and an offer from the bottom of one box. The text comes first
 * because its height decides that of the window; the button and the OK button hang on the lower
 * edge and can only follow once Resize is done, and centring comes last.
 */
#include "screens/WinM3LastLevel.h"

#include <algorithm>

#include "engine/GeoS.h"
#include "game/Game.h"

namespace {
constexpr double kRefPlaySize = 150;
}

// The message, and under it the offer of a random level.
WinM3LastLevel::WinM3LastLevel(GeoS& geo) : WinM3MessageBase(geo, lRefHeight) {
    LayText(Game::me->GetString("sid_play_max_level"), 50);
    const double offer = Px(kRefPlaySize + kRefMargin);
    // The box grows with a long text but never falls below lRefHeight. A text that ends at 300
    // units puts the play button at 316, since the offer's height is exactly what AddRandomLevel
    // takes off the lower edge.
    Resize(lWidth, std::max(winTextBlock->y + winTextBlock->lHeight + Px(16) + offer, Px(lRefHeight)));
    AddRandomLevel();
    AddOk();
    MoveToCenter();
}

void WinM3LastLevel::AddRandomLevel() {
    winPlayRandomLevel = NewChild<WinButton>();
    winPlayRandomLevel->SetSize(Px(kRefPlaySize), Px(kRefPlaySize));
    winPlayRandomLevel->Move(Px(kRefMargin), lHeight - Px(kRefPlaySize + kRefMargin));
    winPlayRandomLevel->SetShader("sprite_copy_a");
    winPlayRandomLevel->SetImage("interface/button_play_3.png");
    winPlayRandomLevel->SetText("?", 0.8 * winPlayRandomLevel->lHeight);
    winPlayRandomLevel->SetTextShadow(0x354900);
    winPlayRandomLevel->sCommand = "play_random_level";
    winPlayRandomLevel->pOnButtonClick = Bind(this, &WinM3Dialog::OnButtonClick);

    // AddParagraph scales its arguments itself, so they are plain units, unlike the pixels for
    // SetSize and Move.
    winPlayRandomText = AddParagraph(490, kRefPlaySize);
    winPlayRandomText->SetText(Game::me->GetString("sid_play_last_level"), Px(40));
    winPlayRandomText->Move(winPlayRandomLevel->x + winPlayRandomLevel->lWidth + Px(16),
                            winPlayRandomLevel->y);
}

void WinM3LastLevel::AddOk() {
    winOk = AddButton(ButtonColor::Green, "close_last_level", 170, 90);
    winOk->SetText("OK", 0.6 * winOk->lHeight);
    winOk->SetTextColor(0xE4F66B);
    winOk->bCross = true;
    // Flush with the lower edge of the window, 70 units from the right one.
    winOk->Move(lWidth - winOk->lWidth - Px(70), lHeight - winOk->lHeight);
}

bool WinM3LastLevel::ProcessCommand(const std::string& command) {
    // The command of the random level isn't handled here: false is returned for it, as for any
    // command but this one.
    if (command != "close_last_level") return false;
    Game::me->OpenLastLevel(false);
    return true;
}
