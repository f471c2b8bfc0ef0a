// A clickable window with a caption. Give it its size first, then a back (a picture, or a gradient with round
// corners), then the caption, which is shrunk to fit, and last the caption's colour.
#pragma once

#include "ui/WinG.h"

class WinText;

class WinButton : public WinG {
public:
    explicit WinButton(GeoS& geo);  // takes clicks, blends with "font"

    // The caption. Height in pixels. Colour, shadow and alignment need a caption to act on.
    void SetText(std::string_view text, double font_height = 0);
    void SetTextColor(uint32_t color, double alpha = 1);
    void SetTextShadow(uint32_t color, double alpha = 1);
    void SetTextOffset(double x, double y);  // from the centre, in pixels
    void AlignText(int align);               // ALIGN_

    // A click shifts the button by so many pixels for a tenth of a second: (true, 0, Px(4)) dips it.
    void SetClickAnimation(bool v, double x, double y);

    void ProcessClick(int x, int y) override;
    void ProcessFrame(bool bProcessList = true) override;
    void Render(bool bProcessList = true) override;

    static constexpr int ALIGN_LEFT = 0, ALIGN_CENTER = 1, ALIGN_RIGHT = 2;

    std::shared_ptr<WinText> winText;  // none before the first SetText
    int lTextOffsetX = 0, lTextOffsetY = 0;
    bool bAutoCenterText = true;
    int lTextAlign = ALIGN_LEFT;
    double fTextFitParam = 0.9;  // part of the width that the caption may take

    bool bAutosize = false;         // SetText makes the button as wide as the caption and two margins
    int lTextBorderOffsetRef = 32;  // that margin, on a screen 1080 high

    // The picture as two end caps and a stretched middle
    bool b3ComponentsBack = false;
    double fCapWidthRel = 0.15;    // cap, as part of the button's width
    double fTexCapWidthRel = 0.3;  // cap, as part of the picture's width

    bool bCross = false;  // closes its window; the key Escape presses it, too

    bool bClickAnimation = false;
    int lClickAnimationX = 0, lClickAnimationY = 0;

private:
    void CenterText();
    void Render3Components();
};
