#include "editor/WinM3EditorLevelTest.h"

#include "engine/GeoS.h"
#include "match3_view/WinM3Map.h"
#include "ui/WinButton.h"
#include "ui/WinText.h"

WinM3EditorLevelTest::WinM3EditorLevelTest(GeoS& geo, WinM3Map& winmap)
    : WinG(geo), tester(std::make_unique<M3LevelTester>(winmap.board, geo)) {
    bMouse = true;
    SetBackColor(0x1C1C1C);
    SetSize(geo.lWidth, lLineHeight);
    Move(0, geo.lHeight - lLineHeight);
    winStatsText = NewChild<WinText>();
    winStatsText->SetColor(0x95C795);
    winStatsText->Move(4, (lLineHeight - lFontH) / 2);
    winExitButton = AddButton("EXIT", "exit_level_test");
    winStartButton = AddButton("START", "start_level_test");
}

std::shared_ptr<WinButton> WinM3EditorLevelTest::AddButton(const std::string& caption,
                                                           const std::string& command) {
    auto button = NewChild<WinButton>();
    button->SetBackColor(0x465A46);
    button->sCommand = command;
    button->pOnButtonClick = Bind(this, &WinM3EditorLevelTest::OnButtonClick);
    ButtonsList.push_back(button);
    SetCaption(*button, caption);
    return button;
}

void WinM3EditorLevelTest::SetCaption(WinButton& button, const std::string& caption) {
    constexpr int kMargin = 12;
    button.SetSize(lWidth, lFontH);  // room for the text, whose width decides
    button.SetText(caption, lFontH);
    button.SetTextColor(0xE6F2E6);
    button.SetSize(button.winText->lWidth + 2 * kMargin, lFontH);
    button.AlignText(WinButton::ALIGN_CENTER);
    int right = lWidth;
    for (const auto& each : ButtonsList) {
        right -= each->lWidth + lGap;
        each->Move(right, lGap);
    }
}

void WinM3EditorLevelTest::OnButtonClick(WinG* win) {
    if (win->sCommand == "exit_level_test") pOnButtonClick(win);
    if (win->sCommand != "start_level_test") return;
    tester->bAutoplay = !tester->bAutoplay;
    SetCaption(*winStartButton, tester->bAutoplay ? "STOP" : "START");
}

void WinM3EditorLevelTest::ProcessFrame(bool bProcessList) {
    WinG::ProcessFrame(bProcessList);
    if (!tester) return;
    tester->ProcessFrame();
    winStatsText->SetText(tester->StatsText(), lFontH);
}

// The level comes back on a board that must still be there: the editor closes before it.
void WinM3EditorLevelTest::Release() {
    tester = nullptr;
    WinG::Release();
}
