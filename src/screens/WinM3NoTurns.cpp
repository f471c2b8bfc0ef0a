/*
 * Builds the dialog from the board of the lost level: a line for each goal and a common bar in the
 * result panel, a picture of what is offered, and the button that sells it. Title, picture and the
 * amount added depend on bTimeLevel. ContinueLevel leaves the purchase to the server when there is
 * one and otherwise changes gems and board itself, while the close button leads to GiveUpLevel.
 */
#include "screens/WinM3NoTurns.h"

#include "engine/GeoS.h"
#include "engine/Prices.h"
#include "game/Game.h"
#include "match3_view/WinM3Map.h"
#include "screens/GiveUpLevel.h"
#include "screens/WinM3LineItem.h"
#include "screens/WinM3ProgressBar.h"
#include "server/IServer.h"

WinM3NoTurns::WinM3NoTurns(GeoS& geo, WinM3Map* winmap)
    : WinM3Dialog(geo, Frame::Window, 1000, 900), winmap(winmap) {
    // Without a map the dialog is still built, with the title for turns and an empty result panel.
    const bool bTimeLevel = winmap && winmap->board.bTimeLevel;
    AddTab(Game::me->GetString(bTimeLevel ? "sid_no_time" : "sid_no_turns"), 60);
    AddCloseButton("close_no_turns");

    winResultBlock = AddPanel(80, 300);
    if (winmap) {
        const M3Board& board = winmap->board;
        winTask1 = AddTask(board.lLevelTask1TokenID, board.lLevelTask1Num, board.lLevelDefaultTask1Num);
        winTask2 = AddTask(board.lLevelTask2TokenID, board.lLevelTask2Num, board.lLevelDefaultTask2Num);
        // Comes after both goals, because it reads winTask1 and winTask2 to find the lower one.
        AddProgress(board);
    }
    winAddTurnsIcon =
        AddPicture(bTimeLevel ? "interface/add_time_icon_2.png" : "interface/add_turns_icon_3.png", 270, 420);
    AddContinueButton();
}

std::shared_ptr<WinM3LineItem> WinM3NoTurns::AddTask(int token_id, int reached, int total) {
    if (token_id <= 0) return nullptr;
    // Read before the new line joins the panel: with no child there yet the line starts at 24,
    // with one at 24 + 88 = 112.
    const size_t number = winResultBlock->List.size();
    auto line = winResultBlock->NewChild<WinM3LineItem>();
    line->fRefIconSize = 80;
    line->SetSize(0.94 * winResultBlock->lWidth, Px(80));
    line->Move((winResultBlock->lWidth - line->lWidth) / 2, Px(24 + 88 * number));
    // Set works from the size of the line and from fRefIconSize, so both are given before it.
    line->Set(Game::me->GetString("sid_collected"), std::to_string(reached) + "/" + std::to_string(total));
    if (Game::me->GetTokenDesc(std::to_string(token_id))) SetGoalPicture(*line->winIcon, token_id, false);
    return line;
}

// In the middle of the room that the goals leave in their panel
void WinM3NoTurns::AddProgress(const M3Board& board) {
    const int total = board.lLevelDefaultTask1Num + board.lLevelDefaultTask2Num;
    const WinG* last = winTask2 ? winTask2.get() : winTask1.get();
    // Without a goal there is no line to stand below, and a total of 0 would be divided by at the
    // end.
    if (!last || total <= 0) return;
    const double top = last->y + last->lHeight;
    winProgress = winResultBlock->NewChild<WinM3ProgressBar>();
    winProgress->SetSize(0.94 * winResultBlock->lWidth, Px(70));
    // If the panel is 300 high and the last goal ends at 192, a bar of 70 starts at (192 + 300 -
    // 70) / 2 = 211.
    winProgress->Move((winResultBlock->lWidth - winProgress->lWidth) / 2,
                      (top + winResultBlock->lHeight - winProgress->lHeight) / 2);
    // The goals are added up, not averaged: 20 of 20 and 0 of 60 give 20 / 80 = 0.25.
    winProgress->Set(double(board.lLevelTask1Num + board.lLevelTask2Num) / total);
}

void WinM3NoTurns::AddContinueButton() {
    winOk = AddButton(ButtonColor::Green, "continue_level", 712, 108);
    winOk->Move(CenterX(*winOk), lHeight - Px(128 + 64));
    winOk->SetTextOffset(-Px(44), 0);  // makes room for the gem
    winOk->fTextFitParam = 0.8;
    winOk->SetText(Game::me->GetString("sid_continue_for") + "  " + std::to_string(geo.lAddTurnsPrice),
                   Px(60));
    winPremIcon = NewPicture(*winOk, "interface/prem_shop_item_gem_2.png", Px(70));
    // The gem stands right behind the caption, so it can be placed only after SetText.
    winPremIcon->Move(winOk->winText->x + winOk->winText->lWidth + Px(16),
                      (winOk->lHeight - winPremIcon->lHeight) / 2);
}

void WinM3NoTurns::AnimateTo(double x, double y) {
    entry.Start(*this, x, y);
}

void WinM3NoTurns::ProcessFrame(bool bProcessList) {
    WinG::ProcessFrame(bProcessList);
    entry.Step(*this, geo.fDeltaTime);
}

void WinM3NoTurns::OnButtonClick(WinG* win) {
    if (win->sCommand == "continue_level") ContinueLevel();
    if (win->sCommand == "close_no_turns") GiveUpLevel(winmap.Get());
}

void WinM3NoTurns::ContinueLevel() {
    // When CanPay refuses, the dialog stays open.
    if (!winmap || !CanPay(geo.lAddTurnsPrice)) return;
    M3Board& board = winmap->board;
    // With a server this branch only sends the request; gems and board are not changed here.
    if (IServer* server = Game::me->DataServer.get()) {
        server->BuyTurns(board.bTimeLevel);
    } else {
        geo.lPremNum -= geo.lAddTurnsPrice;
        // lTurnsNum holds seconds on a time level and turns on the others, so one field takes
        // either amount.
        board.lTurnsNum += board.bTimeLevel ? kSeconds : kTurns.amount;
        board.bLevelComplete = false;
        if (winmap->winpanel) winmap->winpanel->SetTurns(board.lTurnsNum, board.bTimeLevel);
    }
    Game::me->OpenNoTurns(false, true);
}
