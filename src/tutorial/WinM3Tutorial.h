// The tutorial while it runs: it stands at one step, waits for that step's event or time, and goes on. It
// draws nothing itself.
#pragma once

#include "tutorial/TutorialSteps.h"
#include "ui/WinG.h"

class WinM3Message;

class WinM3Tutorial : public WinG {
public:
    using WinG::WinG;

    void SetState(std::string_view id);  // a step that doesn't exist ends the tutorial
    bool ProcessEvent(std::string_view id);
    void ShowText();  // again, when another message has taken its place
    void ProcessFrame(bool bProcessList = true) override;

    const M3TutorialState* CurrentState = nullptr;

private:
    void Enter(const M3TutorialState& step);
    void KeepTargetFree();
    void PlaceBeside(WinG& dialog, WinM3Message& message);
    void GiveBoosters(const M3TutorialState& step);
    void ShowArrow();

    double fLinkTimer = 0;  // seconds until it goes on by itself, 0 for never
};
