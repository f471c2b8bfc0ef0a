/*
 * Runs a side column of level tools and the windows it opens: the level's text, the token picker,
 * the level test and the picture detector. Whether such a window is open is told by its pointer.
 * In a frame the editor first runs a postponed action if the board has come to rest, then the
 * panel's own work, and last copies the board's selection to a button.
 */
#include "editor/WinM3Editor.h"

#include <utility>

#include "editor/WinM3EditorButton.h"
#include "editor/WinM3EditorIconsList.h"
#include "editor/WinM3EditorLevelDetector.h"
#include "editor/WinM3EditorLevelTest.h"
#include "engine/GeoS.h"
#include "game/Game.h"
#include "match3/LevelText.h"
#include "match3_view/WinM3Map.h"
#include "ui/WinTextField.h"

WinM3Editor::WinM3Editor(GeoS& geo, WinM3Map& winmap)
    : WinM3EditorPanel(geo, 54), winBack(NewChild<WinG>()), winmap(winmap), board(winmap.board) {
    winBack->SetBackColor(0x1C1C1C);
    winButtonsBack->Top();
}

void WinM3Editor::Init() {
    WinM3EditorPanel::Init();
    MakeButtons();
    Update();
}

void WinM3Editor::SetSize(double width, double height) {
    WinM3EditorPanel::SetSize(width, height);
    winBack->SetSize(width, height);
}

void WinM3Editor::SetMode(int mode) {
    lEditMode = board.lEditMode = mode;
}

void WinM3Editor::ProcessFrame(bool bProcessList) {
    constexpr int kQuietFrames = 2;  // in the first one matches are found
    // The action is taken out of pAtRest before it runs, so it runs once and may itself leave a
    // new one there. With 0 or 1 still frames it keeps waiting.
    if (pAtRest && board.lStaticFramesNum >= kQuietFrames) std::exchange(pAtRest, nullptr)();
    WinM3EditorPanel::ProcessFrame(bProcessList);
    if (board.lSelectedNode == lCurrentNodeVal) return;
    lCurrentNodeVal = board.lSelectedNode;
    GetButton("test_level")->SetNumVal(lCurrentNodeVal);
}

void WinM3Editor::onMouseWheel(int delta) {
    if (LevelCodeMC && LevelCodeMC->IsCursorOver(geo.lCursorX, geo.lCursorY))
        LevelCodeMC->Scroll(-delta);
    else
        WinM3EditorPanel::onMouseWheel(delta);
}

// --- The level as text

std::string WinM3Editor::MakeLevelDataString() const {
    // The leading :: picks the free function; without it the name would mean this method, which
    // takes no board.
    return ::MakeLevelDataString(board);
}

void WinM3Editor::OpenLevelCode() {
    LevelCodeMC = NewChild<WinTextField>();
    LevelCodeMC->bReadOnly = true;
    LevelCodeMC->SetSize(400, 200);
    LevelCodeMC->Move(lWidth, 0);
    LevelCodeMC->SetText(MakeLevelDataString(), 16);
    LevelCodeMC->pOnEnd = [this](bool) {
        CloseBoxes();
        SwitchButtonsOff();
    };
}

void WinM3Editor::CloseBoxes() {
    WinM3EditorPanel::CloseBoxes();
    CloseWin(LevelCodeMC);
    // A postponed action goes with the boxes, so it can't run after the user has moved on to
    // something else.
    pAtRest = nullptr;
}

// --- The picker. While it is open it serves whichever button is clicked last.

void WinM3Editor::OpenTokensList(bool v, std::string_view type) {
    if (!v) return CloseWin(IconsList);
    // A list that is open stays as it was filled; to show another type it has to be closed first.
    if (IconsList) return;
    constexpr int kGap = 32;
    IconsList = NewChild<WinM3EditorIconsList>();
    IconsList->pOnButtonClick = Bind(this, &WinM3Editor::OnIconsListClick);
    IconsList->Move(lWidth + kGap, 0);
    for (const ItemDesc& desc : Game::me->DBTokensList)
        if (type.empty() || desc.Text("type") == type) IconsList->AddToken(desc);
}

// --- The tester takes the column's place

void WinM3Editor::EndTutorial() {
    Game::me->SetTutorialState();
    Game::me->bTutorialControlLock = false;
}

void WinM3Editor::StartLevelTest(bool v) {
    EndTutorial();
    winBack->bVisible = winButtonsBack->bVisible = !v;
    // The picker and an earlier tester go in both directions, so a second start replaces the
    // running test instead of adding one.
    OpenTokensList(false);
    CloseWin(winLevelTest);
    if (!v) return SwitchButtonsOff();
    winLevelTest = NewChild<WinM3EditorLevelTest>(winmap);
    winLevelTest->pOnButtonClick = [this](WinG*) { StartLevelTest(false); };
}

// --- A level from a picture

// Its button may have been switched off by others, so what counts is whether the detector is there.
void WinM3Editor::OpenLevelDetector(bool) {
    EndTutorial();
    if (winLevelDetector) {
        CloseWin(winLevelDetector);
        SwitchButtonsOff();
    } else {
        winLevelDetector = NewChild<WinM3EditorLevelDetector>(winmap, [this] { Update(); });
    }
}
