// The road of a level through the game core: board, panel, music, and back to the tank.
#include <algorithm>

#include "aquarium/AquaBack.h"
#include "core/Vuda.h"
#include "engine/GeoS.h"
#include "match3_view/WinM3Map.h"
#include "screens/WinM3PlayButton.h"
#include "screens/WinM3PlayPanel.h"

void Vuda::SetLevel(int level) {
    geo.lCurrentLevel = level;
    if (winPlay) winPlay->Update();
}

// Spreads the draw from 80 up to the highest level: a draw of 0.5 with 200 levels gives 80 + 60 =
// 140. Where the game has fewer than 80 levels, the outer min wins over first: with 50, the answer
// is 50.
int Vuda::PickRandomLevel() {
    const int first = 80, last = geo.lMaxGameLevel;
    const int level = first + int(geo.platform.random.Next() * (last - first));
    return std::min(std::max(level, first), last);
}

void Vuda::OpenLevel(bool v, bool bEditMode) {
    if (!v) {
        CloseBoard();
        // The random mode ends with its board, so it has to be switched on again before each
        // opening.
        geo.bPlayRandomLevelMode = false;
        return;
    }
    if (DataServer) DataServer->SaveDecor();
    OpenEditDecor(false);
    OpenEditFish(false);
    if (winmap) return;

    int level = geo.lCurrentLevel;
    if (geo.bPlayRandomLevelMode) {
        // A level queued in lNextRandomLevel serves once: the exchange leaves 0, which makes the
        // next opening draw one.
        level = std::exchange(lNextRandomLevel, 0);
        if (!level) level = PickRandomLevel();
        geo.lCurrentRandomLevel = level;
    }
    // A plain edit start goes on without a record, as it lays out a default level. Otherwise a
    // missing record ends the call here, before any window is made.
    if (!bEditMode || geo.bPlayRandomLevelMode) {
        if (!HasLevelRecord(level)) return;
        geo.PlayMusic(GetRandomMusicFilename("gameplay", geo.platform.random));
    }

    WinG& root = static_cast<WinG&>(*geo.ui);
    winmap = root.NewChild<WinM3Map>(*this);
    bWinReported = false;
    winmap->board.bEditMode = bEditMode;
    winmap->board.bStoreBuild = IsStoreBuild();
    winpanel = root.NewChild<WinM3PlayPanel>(winmap.get());
    winmap->winpanel = winpanel.get();
    winmap->pOnButtonClick = Bind(this, &Vuda::OnButtonClick);
    winmap->SetBackColor(0x4040A0, 0.7);
    if (bEditMode && !geo.bPlayRandomLevelMode)
        winmap->MakeDefaultLevel();
    else
        winmap->SetLevel(level);

    // The result will show what the next level brings into the shop: its picture loads meanwhile.
    if (!geo.bPlayRandomLevelMode) {
        const ItemDesc* item = GetObjectDesc(std::to_string(GetShopLevelObjID(geo.lCurrentLevel + 1)));
        // The name is kept only if a texture came back, because CloseBoard releases whatever is
        // named there.
        if (item && item->Has("icon") && geo.LoadTexture(item->Text("icon")))
            sLevelResultCachedNewItemTexture = item->Text("icon");
    }
    winmap->PlaceBeside();
    if (!bEditMode) TutorialEvent("open_level", geo.lCurrentLevel);
    AquaBackground->Fade(0x505070);
}

// A won level counts once its board has come to rest: who closes the game during the fireworks has won all
// the same.
void Vuda::ReportWin() {
    if (!winmap || bWinReported || winmap->board.bEditMode || !winmap->board.IsWon()) return;
    // Set before the report, and cleared by OpenLevel with each new board: a second call, as from
    // SaveBeforeSleep, must not count the same win twice.
    bWinReported = true;
    const int level = winmap->board.lLevelID;
    if (DataServer)
        DataServer->UpdateLevelResult(true, level, geo.lMovesBonus, winmap->GetLevelReport());
    else
        SetLevel(level + 1);
}

void Vuda::CloseBoard() {
    if (!winmap) return;
    SetTutorialState();
    CloseBoardDialogs();
    CloseWin(winmap);
    CloseWin(winpanel);
    SetMusicTimer();
    if (!sLevelResultCachedNewItemTexture.empty()) geo.ReleaseTexture(sLevelResultCachedNewItemTexture);
    // An empty name means nothing to release, so the next closing can't give the same texture back
    // twice.
    sLevelResultCachedNewItemTexture.clear();
}

// Dialogs that would act on a level that is over.
void Vuda::CloseBoardDialogs() {
    OpenOptionsLevelExit(false);
    OpenBuyBonus(false);
}

void Vuda::SetMusicTimer(bool bForceSet) {
    // Unless forced, the timer is set only when no music plays; a draw of 0.5 gives 3 + 1 = 4.
    if (bForceSet || !geo.IsMusicPlay()) fMusicTimer = 3 + 2 * geo.platform.random.Next();
}

void Vuda::AddLevelTurns(int amount) {
    if (!winmap) return;
    M3Board& board = winmap->board;
    board.lTurnsNum += amount;
    // Counts purchases, not turns: adding 5 turns raises lTurnsNum by 5 and this by 1.
    board.lTurnsBuyNum++;
    board.bLevelComplete = false;
    if (winpanel) winpanel->SetTurns(board.lTurnsNum, board.bTimeLevel);
}

bool Vuda::UpdateBonusState(int code) {
    if (winpanel) winpanel->UpdateBonusState(code);
    return winpanel != nullptr;
}

const TokenDescs& Vuda::GetTokenDescs() {
    if (!Tokens) Tokens = std::make_unique<TokenDescs>(DBTokensList);
    return *Tokens;
}

const ItemDesc* Vuda::GetLevelRecord(int level) {
    return GetLevelDesc(std::to_string(level));
}

M3BoardListener::Tutorial Vuda::GetTutorial() const {
    return {bTutorial, bTutorialControlLock, lTutorialNode0, lTutorialNode1};
}

void Vuda::UseBonus(int code) {
    if (DataServer) DataServer->UseBonus(code);
}

void Vuda::SetTutorialState(const std::string&) {
    bTutorial = false;
    bTutorialControlLock = false;
    sTutorialButtonID.clear();
    // -1 stands for no cell, since 0 is the first cell of a board.
    lTutorialNode0 = lTutorialNode1 = -1;
}
