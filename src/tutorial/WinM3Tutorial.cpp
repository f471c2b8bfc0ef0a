/*
 * Leads the player through the table of steps. SetState looks a step up, and Enter puts its rules
 * into the shared Tutorial object and the board, then shows shade, text and arrow. The awaited
 * event in ProcessEvent and the timer in ProcessFrame both come back to SetState with the link of
 * the current step.
 */
#include "tutorial/WinM3Tutorial.h"

#include <algorithm>

#include "aquarium/AquaShop.h"
#include "aquarium/WinM3ShopBuy.h"
#include "aquarium/WinM3ShopIcon.h"
#include "engine/GeoS.h"
#include "match3_view/WinM3Map.h"
#include "screens/WinM3Message.h"
#include "screens/WinM3OptionsLang.h"
#include "screens/WinM3PlayPanel.h"
#include "tutorial/Tutorial.h"
#include "tutorial/WinM3TutorialArrow.h"

void WinM3Tutorial::SetState(std::string_view id) {
    const M3TutorialState* step = FindTutorialStep(id);
    if (!step) return Game::me->SetTutorialState();
    CurrentState = step;
    fLinkTimer = step->fLinkTimer;
    Enter(*step);
}

void WinM3Tutorial::Enter(const M3TutorialState& step) {
    Tutorial& tutorial = Game::As<Tutorial>();
    tutorial.bTutorialControlLock = true;
    tutorial.sTutorialButtonID = step.sEventBlock;
    tutorial.lTutorialNode0 = step.lNode0;
    tutorial.lTutorialNode1 = step.lNode1;
    // A step without a list clears that of the step before.
    if (tutorial.winmap) tutorial.winmap->board.TutorialDropList = step.DropList;
    GiveBoosters(step);

    // The old shade goes in any case, so a step that lights nothing leaves the screen bright.
    tutorial.AreaShade(false);
    if (!step.LitNodes.empty() || !step.LitWindows.empty())
        tutorial.AreaShade(true, {step.LitNodes, step.LitWindows, step.fShadeWait});
    // The dialogs open before the text and the arrow, because KeepTargetFree and ShowArrow take
    // their places from them.
    if (step.sID == "select_lang") tutorial.OpenOptionsLang(true);
    if (step.sID == "open_buy_fish") tutorial.OpenShop(true);
    // ShowArrow leaves an old arrow alone while its target is missing, and ProcessFrame tries
    // again only when there is no arrow. So the old one has to go first.
    if (step.sID == "buy_fish") tutorial.TutorialArrow(false);
    ShowText();
    ShowArrow();
}

void WinM3Tutorial::ShowText() {
    if (!CurrentState) return;
    Game& game = *Game::me;
    game.MessageBox(game.GetString(CurrentState->sText), CurrentState->bOkButton ? "tutorial_next" : "",
                    CurrentState->lPosCode);
    if (CurrentState->sID == "level_2_map_bonus_4")
        game.winMessage->SetBottomImage("interface/map_bonuses.png", Px(384), Px(96));
    game.winMessage->Top();
    // Comes last, since it measures and moves the message that was just made.
    KeepTargetFree();
}

// On a narrow screen the text would lie over the first fish or over some languages, and take their touches.
void WinM3Tutorial::KeepTargetFree() {
    const Game& game = *Game::me;
    WinM3Message& message = *game.winMessage;
    if (CurrentState->sID == "select_lang" && game.winOptionsLang) {
        const double dialog_end = game.winOptionsLang->screen_pos.x + game.winOptionsLang->lWidth;
        if (message.x < dialog_end) PlaceBeside(*game.winOptionsLang, message);
    }
    if (CurrentState->sID == "buy_fish" && game.winShopBuy) PlaceBeside(*game.winShopBuy, message);
    if (CurrentState->sID != "open_buy_fish" || !game.winShop) return;
    // Moves the text to the right only; one that already lies clear of the fish keeps its place.
    if (const WinM3ShopIcon* fish = game.winShop->GetTutorialShopItem())
        message.Move(std::max<double>(message.x, fish->screen_pos.x + fish->lWidth + Px(16)), message.y);
}

// The dialog makes room for the text that speaks of it.
void WinM3Tutorial::PlaceBeside(WinG& dialog, WinM3Message& message) {
    // With a screen of 1000, gap 16, dialog 400, message 600 and an icon that looks out by 50, the
    // others take 482. The message shrinks to 518, the dialog goes to 16 and the message to 432,
    // so that the icon ends at 1000.
    const double gap = Px(16);
    const double dolphin = message.winIcon->x + message.winIcon->lWidth - message.lWidth;  // looks out
    const double others = gap + dialog.lWidth + gap + dolphin;
    message.SetWidth(std::min(double(message.lWidth), geo.lWidth - others));
    // Reads the message's width again after SetWidth; what is left over is shared between both
    // sides.
    const double left = gap + (geo.lWidth - others - message.lWidth) / 2;
    dialog.Move(left, dialog.y);
    message.Move(left + dialog.lWidth + gap, (geo.lHeight - message.lHeight) / 2.);
}

// Whoever has none would be stuck here.
void WinM3Tutorial::GiveBoosters(const M3TutorialState& step) {
    constexpr int kEnough = 3;
    for (const int code : step.Boosters) {
        // Fills up to three and takes nothing away: 1 becomes 3, 5 stays 5.
        if (geo.BonusNum[code] >= kEnough) continue;
        geo.BonusNum[code] = kEnough;
        if (Game::me->DataServer) Game::me->DataServer->StoreBonus(code);
        if (Game::me->winpanel) Game::me->winpanel->UpdateBonusState(code);
    }
}

void WinM3Tutorial::ShowArrow() {
    Tutorial& tutorial = Game::As<Tutorial>();
    const int code = CurrentState->lArrowAngleCode;
    if (code < 0) return tutorial.TutorialArrow(false);
    const std::string& id =
        CurrentState->sArrowTarget.empty() ? CurrentState->sEventBlock : CurrentState->sArrowTarget;
    const auto* target = static_cast<const WinG*>(geo.ui->GetByID(id));
    if (CurrentState->sID == "open_buy_fish" && tutorial.winShop)
        target = tutorial.winShop->GetTutorialShopItem();
    // No target yet: whatever arrow there is stays as it was.
    if (!target) return;
    const Point aim = WinM3TutorialArrow::AimPoint(*target, code);
    tutorial.TutorialArrow(true, int(aim.x), int(aim.y), code);
    tutorial.winTutorialArrow->Top();
}

// True tells the caller that this was the awaited event and that the tutorial has gone on.
bool WinM3Tutorial::ProcessEvent(std::string_view id) {
    if (!CurrentState || id != CurrentState->sEventBlock) return false;
    SetState(CurrentState->sLink);
    return true;
}

void WinM3Tutorial::ProcessFrame(bool bProcessList) {
    WinG::ProcessFrame(bProcessList);
    if (!CurrentState) return;
    // A step with time 0 never gets in here, so it waits for its event alone.
    if (fLinkTimer > 0) {
        fLinkTimer -= geo.fDeltaTime;
        if (fLinkTimer <= 0) return SetState(CurrentState->sLink);
    }
    // The dialog with the button comes a moment after the step.
    if (CurrentState->sID == "buy_fish" && !Game::me->winTutorialArrow) ShowArrow();
}
