/*
 * Takes a level from its choice to its end. OpenLevel picks the number, checks the record and
 * builds board and panel, whose sight and motion ShowBoard then ties to geo.bPlayMode. ShowBoard
 * also calls ReportWin, which passes a win on once for each board. CloseBoard closes both windows
 * and lets SetMusicTimer start the wait that ProcessMusicTimer counts down.
 */
#include "screens/LevelRoad.h"

#include <algorithm>

#include "engine/GeoS.h"
#include "match3_view/WinM3Map.h"
#include "platform/Log.h"
#include "screens/WinM3PlayPanel.h"

void LevelRoad::SetLevel(int level) {
    geo.lCurrentLevel = level;
    Update();
    // The task window reads the level only as it opens, so an open one is closed and opened again.
    if (winLevelTask) {  // the goals of another one
        OpenLevelTask(false);
        OpenLevelTask(true);
    }
    StartTutorial();
}

int LevelRoad::PickRandomLevel() {
    const int first = 80, last = geo.lMaxGameLevel;
    // With last = 100 a draw of 0.5 gives 80 + int(0.5 * 20) = 90. With last = 50 the first clamp
    // gives 80 and the second one 50, so the result is never above lMaxGameLevel.
    const int level = first + int(geo.platform.random.Next() * (last - first));
    return std::min(std::max(level, first), last);
}

// More than a test: when the record is not there, it also ends play mode and tells the player.
bool LevelRoad::HasLevelRecord(int level) {
    if (GetLevelDesc(std::to_string(level))) return true;
    Trace("There is no record of level " + std::to_string(level));
    geo.bPlayMode = false;
    geo.bPlayRandomLevelMode = false;
    UpdateInterfaceOnPlayMode();
    MessageBox(GetString("sid_play_max_level"), "close_message_box");
    return false;
}

void LevelRoad::OpenLevel(bool v, bool bEditMode) {
    if (!v) {
        CloseBoard();
        geo.bPlayRandomLevelMode = false;
        return;
    }
    if (DataServer) DataServer->SaveDecor();
    MessageBox();  // it would stick out behind the board
    ClosePopups();
    // A second call leaves an open board alone, but the decor is saved and messages and popups are
    // closed by then.
    if (winmap) return;

    int level = geo.lCurrentLevel;
    if (geo.bPlayRandomLevelMode) {
        // A number drawn earlier is used up here, so that the following random level gets a new
        // draw.
        level = std::exchange(lNextRandomLevel, 0);
        if (!level) level = PickRandomLevel();
        geo.lCurrentRandomLevel = level;
    }
    // A plain edit board needs no record, because it starts from MakeDefaultLevel; it gets no
    // level music either.
    if (!bEditMode || geo.bPlayRandomLevelMode) {
        if (!HasLevelRecord(level)) return;
        geo.PlayMusic(GetRandomMusicFilename("gameplay", geo.platform.random));
    }

    winmap = Root().NewChild<WinM3Map>(*this);
    // ReportWin sets this flag, and a new board must be able to report again.
    bWinReported = false;
    winmap->board.bEditMode = bEditMode;
    winmap->board.bStoreBuild = IsStoreBuild();
    winpanel = Root().NewChild<WinM3PlayPanel>(winmap.get());
    winmap->winpanel = winpanel.get();
    winmap->pOnButtonClick = Commands();
    winmap->SetBackColor(0x4040A0, 0.7);
    if (bEditMode && !geo.bPlayRandomLevelMode)
        winmap->MakeDefaultLevel();
    else
        winmap->SetLevel(level);
    PreloadNextShopItem();
    winmap->PlaceBeside();
    if (!bEditMode) TutorialEvent("open_level", geo.lCurrentLevel);
    FadeTank(0x505070);
}

void LevelRoad::OnPlayAnswered() {
    // With a board open the answer changes nothing; without one, play mode must end, as there is
    // nothing to play.
    if (winmap) return;
    geo.bPlayMode = geo.bPlayRandomLevelMode = false;
    UpdateInterfaceOnPlayMode();
}

void LevelRoad::OnTurnsAnswered() {
    // Only a lost level gets the dialog. Once AddLevelTurns has cleared bLevelComplete, the level
    // goes on and nothing opens.
    if (winmap && winmap->board.bLevelComplete && !winmap->board.IsWon()) OpenNoTurns(true);
}

// The result will show what the next level brings into the shop: its picture loads meanwhile.
void LevelRoad::PreloadNextShopItem() {
    if (geo.bPlayRandomLevelMode) return;
    const ItemDesc* item = GetObjectDesc(std::to_string(GetShopLevelObjID(geo.lCurrentLevel + 1)));
    // The member holds the texture until CloseBoard lets go of it.
    if (item) LevelResultCachedNewItemTexture = geo.LoadTexture(item->Text("icon"));
}

void LevelRoad::CloseBoard() {
    if (!winmap) return;
    SetTutorialState();
    CloseLevelDialogs();
    CloseWin(winmap);
    CloseWin(winpanel);
    SetMusicTimer();
    LevelResultCachedNewItemTexture = nullptr;
}

void LevelRoad::ShowBoard() {
    if (!winmap) return;
    if (winmap->board.lLevelState != M3Board::STATE_LEVEL_COMPLETE_STATIC_WAIT) ReportWin();
    winmap->Freeze(!geo.bPlayMode);
    winmap->bVisible = geo.bPlayMode;
    if (!winpanel) return;
    winpanel->bVisible = winmap->bVisible;
    winpanel->bFreeze = winmap->bFreeze;
}

// A won level counts once its board has come to rest: who closes the game during the
// fireworks has won all the same.
void LevelRoad::ReportWin() {
    if (!winmap || bWinReported || winmap->board.bEditMode || !winmap->board.IsWon()) return;
    // Set before the calls below, so that one which leads back here returns at once.
    bWinReported = true;
    SetTutorialState();  // nothing more to wait for, and no shade over the fireworks
    const int level = winmap->board.lLevelID;
    if (DataServer)
        DataServer->UpdateLevelResult(true, level, geo.lMovesBonus, winmap->GetLevelReport());
    else
        SetLevel(level + 1);
    if (DataServer) DataServer->SavePending();  // whatever happens now
}

void LevelRoad::SetMusicTimer(bool bForceSet) {
    // A draw of 0.5 gives 4 seconds. Unless forced, the timer is left alone while music plays.
    if (bForceSet || !geo.IsMusicPlay()) fMusicTimer = 3 + 2 * geo.platform.random.Next();
}

void LevelRoad::ProcessMusicTimer() {
    // Zero or less means that the timer is off, so the music starts once, in the frame that takes
    // it down to 0.
    if (winmap || fMusicTimer <= 0) return;
    fMusicTimer -= geo.fDeltaTime;
    if (fMusicTimer <= 0) geo.PlayMusic(GetRandomMusicFilename("ambient", geo.platform.random), 0.7);
}

void LevelRoad::AddLevelTurns(int amount) {
    if (!winmap) return;
    M3Board& board = winmap->board;
    board.lTurnsNum += amount;
    // Counts purchases, not turns: buying 5 turns adds 5 above and 1 here.
    board.lTurnsBuyNum++;
    // The level was complete for want of turns; this lets it go on.
    board.bLevelComplete = false;
    if (winpanel) winpanel->SetTurns(board.lTurnsNum, board.bTimeLevel);
}

bool LevelRoad::UpdateBonusState(int code) {
    if (winpanel) winpanel->UpdateBonusState(code);
    // Tells the caller whether there was a panel to update.
    return winpanel != nullptr;
}

const TokenDescs& LevelRoad::GetTokenDescs() {
    if (!Tokens) Tokens = std::make_unique<TokenDescs>(DBTokensList);
    return *Tokens;
}

const ItemDesc* LevelRoad::GetLevelRecord(int level) {
    return GetLevelDesc(std::to_string(level));
}

void LevelRoad::UseBonus(int code) {
    if (DataServer) DataServer->UseBonus(code);
}
