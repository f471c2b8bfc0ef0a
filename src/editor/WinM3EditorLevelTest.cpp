/*
 * Shows a bar at the bottom of the screen that drives a level tester and prints its statistics. In
 * a frame the tester advances, then the learning part if there is one, and last the captions and
 * the text are brought up to date from their state. A click on the exit goes to the owner; the
 * others change the tester or the learning part, and the captions follow in the next update.
 */
#include "editor/WinM3EditorLevelTest.h"

#include "editor/LevelLearning.h"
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
    // Without developer options learning stays null. UpdateCaptions and ProcessFrame test for
    // that, while OnButtonClick relies on the buttons below not being there.
    if (!geo.bShowDevOptions) return;
    learning = std::make_unique<LevelLearning>(*this, winmap);
    winLearnButton = AddButton("AUTO", "auto_play");
    winServerConnect = AddButton("SERVER", "toggle_server_connection");
    winViewDevSampleN = AddButton("VS>", "view_dev_sample_next");
    winViewDevSampleP = AddButton("<VS", "view_dev_sample_prev");
    UpdateCaptions();
}

WinM3EditorLevelTest::~WinM3EditorLevelTest() = default;

std::shared_ptr<WinButton> WinM3EditorLevelTest::AddButton(const std::string& caption,
                                                           const std::string& command) {
    auto button = NewChild<WinButton>();
    button->SetBackColor(0x465A46);
    button->sCommand = command;
    button->pOnButtonClick = Bind(this, &WinM3EditorLevelTest::OnButtonClick);
    // It joins the list before its caption is set, because SetCaption places the listed buttons
    // and this one has to be among them.
    ButtonsList.push_back(button);
    SetCaption(*button, caption);
    return button;
}

void WinM3EditorLevelTest::SetCaption(WinButton& button, const std::string& caption) {
    // Captions are set again every frame, so an unchanged one must not cost a new layout.
    if (button.winText && button.winText->sText == caption) return;
    constexpr int kMargin = 12;
    button.SetSize(lWidth, lFontH);  // room for the text, whose width decides
    button.SetText(caption, lFontH);
    button.SetTextColor(0xE6F2E6);
    button.SetSize(button.winText->lWidth + 2 * kMargin, lFontH);
    button.AlignText(WinButton::ALIGN_CENTER);
    // From the right edge leftwards in order of creation: in a bar of 1000 with a gap of 4, widths
    // of 80 and 100 land at 916 and 812. All are placed again, since one new width shifts those
    // after it.
    int right = lWidth;
    for (const auto& each : ButtonsList) {
        right -= each->lWidth + lGap;
        each->Move(right, lGap);
    }
}

void WinM3EditorLevelTest::UpdateCaptions() {
    // Indexed by lServerState, so the order must be that of SampleServerState: disconnected,
    // connecting, connected.
    constexpr const char* kServerStates[] = {"SERVER (D)", "SERVER (I)", "SERVER (C)"};
    SetCaption(*winStartButton, tester->bAutoplay ? "STOP" : "START");
    if (!learning) return;
    const std::string sample = std::to_string(learning->samples.dev_sample_view_index);
    SetCaption(*winLearnButton, tester->bAutoplay ? "AUTO: ON " : "AUTO: OFF");
    SetCaption(*winServerConnect, kServerStates[learning->server.lServerState]);
    SetCaption(*winViewDevSampleN, sample + " VS>");
    SetCaption(*winViewDevSampleP, "<VS " + sample);
}

void WinM3EditorLevelTest::OnButtonClick(WinG* win) {
    const std::string& command = win->sCommand;
    // The owner may close this window in its handler, so nothing here is touched afterwards.
    if (command == "exit_level_test") return pOnButtonClick(win);
    if (command == "start_level_test" || command == "auto_play") tester->bAutoplay = !tester->bAutoplay;
    if (command == "toggle_server_connection") learning->server.ToggleServerConnection();
    if (command == "view_dev_sample_next") learning->samples.ViewDevSample(1);
    if (command == "view_dev_sample_prev") learning->samples.ViewDevSample(-1);
}

void WinM3EditorLevelTest::ProcessFrame(bool bProcessList) {
    WinG::ProcessFrame(bProcessList);
    // Release has dropped the tester, and a frame that comes later must stop here.
    if (!tester) return;
    tester->ProcessFrame();
    if (learning) learning->ProcessFrame();
    UpdateCaptions();
    const size_t samples = learning ? learning->learner.samples.size() : 0;
    const int cycles = learning ? learning->learner.learn_cycles : 0;
    winStatsText->SetText(
        tester->StatsText() + "    SAMPLES: " + std::to_string(samples) + " (" + std::to_string(cycles) + ")",
        lFontH);
}

// The level comes back on a board that must still be there: the editor closes before it.
void WinM3EditorLevelTest::Release() {
    tester = nullptr;
    learning = nullptr;
    WinG::Release();
}
