#include "tutorial/Tutorial.h"

#include "engine/GeoS.h"
#include "tutorial/WinM3Tutorial.h"
#include "tutorial/WinM3TutorialArrow.h"

void Tutorial::SetTutorialState(const std::string& id) {
    if (!id.empty()) {
        bTutorial = true;
        OpenPlain(winTutorial, true);
        return winTutorial->SetState(id);
    }
    bTutorial = false;
    bTutorialControlLock = false;
    sTutorialButtonID.clear();
    lTutorialNode0 = lTutorialNode1 = -1;
    if (!winTutorial) return;  // a message that shows is somebody else's
    CloseWin(winTutorial);
    TutorialArrow(false);
    AreaShade(false);
    MessageBox();
}

// For a new player, and not in the middle of a level. What lies over the controls
// goes: the lock would keep it there.
void Tutorial::StartTutorial() {
    constexpr int kCoinsForAFish = 1000;
    if (geo.lCurrentLevel != 1 || geo.lCoinsNum < kCoinsForAFish || winmap || winEditor) return;
    ClosePopups();
    SetTutorialState(geo.bSelectLanguageOnTutorial ? "select_lang" : "start");
}

void Tutorial::TutorialEvent(std::string_view sid, int lParam0) {
    if (sid == "open_level")
        SetTutorialState("open_level_" + std::to_string(lParam0));
    else if (winTutorial)
        winTutorial->ProcessEvent(sid);
}

bool Tutorial::IsTutorialControlBlock(std::string_view id) {
    if (!bTutorial || !bTutorialControlLock) return false;
    if (sTutorialButtonID.empty() || id != sTutorialButtonID) return true;
    TutorialEvent(id);
    return false;
}

M3BoardListener::Tutorial Tutorial::GetTutorial() const {
    return {bTutorial, bTutorialControlLock, lTutorialNode0, lTutorialNode1};
}

void Tutorial::OnMessageClosed() {
    if (winTutorial) winTutorial->ShowText();
}

// A request that waits for the end of the fade-out would bring the dark back after the tutorial.
void Tutorial::AreaShade(bool v, const WinM3AreaShade::Holes& holes) {
    if (v) {
        OpenPlain(winAreaShade, true);
        winAreaShade->On(holes);
    } else if (winAreaShade) {
        winAreaShade->DropQueued();
        winAreaShade->Off();
    }
}

void Tutorial::ProcessAreaShade() {
    if (winAreaShade && winAreaShade->lMode == WinM3AreaShade::MODE_WAIT_FOR_DELETE) CloseWin(winAreaShade);
}

void Tutorial::TutorialArrow(bool v, int x, int y, int angle_code) {
    OpenPlain(winTutorialArrow, v);
    if (v) winTutorialArrow->SetPos(x, y, angle_code);
}
