// A line of the form for a new team: a label and one of three controls, which a Setup operation adds: a text,
// a picture, or a spinner that goes through numbers or words.
#pragma once

#include <string>
#include <vector>

#include "ui/WinG.h"

class WinText;

class WinM3TeamCreateBlock : public WinG {
public:
    explicit WinM3TeamCreateBlock(GeoS& geo);
    void SetName(const std::string& name);  // the label, once the line has got its size

    void SetupInput(bool bMultiline = false, const std::string& text = "", int limit = 0);  // 0: any length
    void SetInputText(const std::string& text);

    void SetupIcon(const std::string& file);

    void AddSpinnerValText(const std::string& text);  // before the set-up: what stands for 0, 1, 2 ...
    // Both ends are included. At an end it stops, or goes on at the other one. Steps grow from 1 to 10 to 100
    // as long as the same button is pressed.
    void SetupNumSpinner(int val = 1, int min = 0, int max = 1, bool bWrap = false,
                         bool bStepControl = false);
    void OnButtonClick(WinG* win);

    int lSpinnerVal = 0;
    std::shared_ptr<WinText> winName, winInput, winSpinnerText;
    std::shared_ptr<WinG> winSpinnerPrev, winSpinnerNext;

private:
    std::shared_ptr<WinG> AddField(double width, double height);
    std::shared_ptr<WinG> AddSpinnerButton(const char* caption, const char* command, double left);
    void Step(int direction);
    void SetSpinnerVal(int val);

    std::shared_ptr<WinG> winInputBack, winSpinnerBack;
    bool bMultylineText = false;
    int lTextLenLimit = 0;  // in 16-bit units (see Utf8.h)

    int lSpinnerValMin = 0, lSpinnerValMax = 0;
    int lSpinnerClickBalance = 0;  // presses in a row, below 0 for those of "<"
    int lSpinnerValStep = 1;
    bool bSpinnerWrap = false, bSpinnerStepControl = false;
    std::vector<std::string> SpinnerValTexts;  // none: numbers
};
