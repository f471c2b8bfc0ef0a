#include "tutorial/Tutorial.h"

void Tutorial::SetTutorialState(const std::string&) {
    bTutorial = false;
    bTutorialControlLock = false;
    sTutorialButtonID.clear();
    lTutorialNode0 = lTutorialNode1 = -1;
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
