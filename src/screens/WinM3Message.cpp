/*
 * Lays a box out around its text and lets buttons and a picture extend it. SetText comes first: it
 * drops the picture and takes width and height anew, and the other setters then place their parts
 * by the lower edge as it is at that moment. A text that stands alone is centred and larger until
 * MakeRoom takes that back for a second button or a picture. Taps on the buttons come through the
 * base class to ProcessCommand.
 */
#include "screens/WinM3Message.h"

#include <algorithm>
#include <utility>

#include "base/Numbers.h"
#include "engine/GeoS.h"
#include "game/Game.h"

WinM3Message::WinM3Message(GeoS& geo, WinM3Map*) : WinM3MessageBase(geo, lRefHeight) {
    SetButton("OK", "");
    MoveToCenter();
}

void WinM3Message::SetCause(WinG& dialog) {
    pCause = &dialog;
    bCaused = true;
}

void WinM3Message::ProcessFrame(bool bProcessList) {
    WinM3MessageBase::ProcessFrame(bProcessList);
    // pCause is empty both when the dialog has gone and when there was none, so bCaused tells the
    // two apart.
    if (bCaused && !pCause) Game::me->MessageBox();
}

// Without a button it waits for the player to go on, and a tap on it says so as well.
void WinM3Message::ProcessClick(int, int) {
    if (!winOk) Game::me->TutorialEvent("event_map_action");
}

void WinM3Message::SetText(const std::string& text, bool bAlone) {
    bCaused = false;
    bTextAlone = bAlone;
    SetBottomImage();
    LayBox(Px(lRefWidth), text);
}

void WinM3Message::SetWidth(double width) {
    // The text is copied out first, because LayText writes to the block it is read from.
    LayBox(width, std::string(winTextBlock->sText));
}

void WinM3Message::LayBox(double width, const std::string& text) {
    Resize(width, lHeight);
    PlaceIcon();
    winTextBlock->SetSize(width - Px(2 * kRefMargin), Px(lRefHeight - 2 * kRefMargin));
    winTextBlock->Move(Px(kRefMargin), Px(kRefMargin));
    LayText(text, 50);
    // Only now is the height of the text known. At scale 1 a text 250 high gives a box of 250 +
    // 128 = 378, while one of 100 would give 228 and gets the least height, 300.
    Resize(width, std::max(winTextBlock->lHeight + Px(2 * kRefMargin), Px(lRefHeight)));
    if (bTextAlone) CenterText();
}

void WinM3Message::CenterText() {
    const std::string text(winTextBlock->sText);
    winTextBlock->SetText(text, Px(64));
    // The box was measured with the text at 50, so the larger 64 may not fit between the margins.
    // Then the text goes back to 50.
    if (winTextBlock->lHeight > lHeight - Px(2 * kRefMargin)) winTextBlock->SetText(text, Px(50));
    winTextBlock->Move(winTextBlock->x, (lHeight - winTextBlock->lHeight) / 2);
}

void WinM3Message::MakeRoom() {
    // The flag is cleared before LayBox reads it, so the text is not centred again, and a second
    // call changes nothing.
    if (std::exchange(bTextAlone, false)) LayBox(lWidth, std::string(winTextBlock->sText));
}

void WinM3Message::SetButton(const std::string& label, const std::string& command) {
    if (!winOk) winOk = AddButton(ButtonColor::Green, command, lOkButtonRefWidth, lOkButtonRefHeight);
    Resize(lWidth, lHeight + Px(32));
    winOk->Move(lWidth - winOk->lWidth - Px(70), lHeight - winOk->lHeight);
    winOk->SetText(label, 0.6 * winOk->lHeight);
    winOk->SetTextColor(0xE4F66B);
    winOk->sCommand = command;
    winOk->bCross = true;
}

void WinM3Message::ClearButton() {
    CloseWin(winOk);
}

void WinM3Message::SetExtraButton(const std::string& label, const std::string& command, uint32_t color,
                                  ButtonColor back) {
    MakeRoom();
    // The second button ends 32 to the left of OK, or takes over its right margin when there is no
    // OK. So OK has to be in its place before this runs.
    const double right = winOk ? winOk->x - Px(32) : lWidth - Px(70);
    if (!winExtraButton) {
        winExtraButton = AddButton(ButtonColor::Green, command, 0, lOkButtonRefHeight);
        winExtraButton->bAutosize = true;
        winExtraButton->fTextFitParam = 1;
    }
    SetButtonFill(*winExtraButton, back);
    const double margins = 2 * Px(winExtraButton->lTextBorderOffsetRef);
    winExtraButton->SetSize(right - Px(32) - margins, winExtraButton->lHeight);  // the longest caption
    winExtraButton->SetText(label, 0.45 * winExtraButton->lHeight);
    winExtraButton->SetTextColor(color);
    // Placed after SetText, because the position depends on the final width of the button.
    winExtraButton->Move(right - winExtraButton->lWidth, lHeight - winExtraButton->lHeight);
    winExtraButton->sCommand = command;
}

void WinM3Message::ClearExtraButton() {
    CloseWin(winExtraButton);
}

void WinM3Message::SetBottomImage(const std::string& file, double width, double height) {
    if (file.empty()) return CloseWin(winBottomImage);
    MakeRoom();
    if (!winBottomImage) winBottomImage = AddPicture(file, 0, 0);
    winBottomImage->SetImage(file);
    winBottomImage->SetSize(width, height);
    // At scale 1 a picture 200 high makes the box 216 longer and ends 64 above the lower edge.
    Resize(lWidth, lHeight + height + Px(16));
    winBottomImage->Move(CenterX(*winBottomImage), lHeight - winBottomImage->lHeight - Px(64));
}

void WinM3Message::Align(int code) {
    enum { Low, Middle, High };
    struct Place {
        int x, y;
    };
    // Each entry picks a column from left and a row from top: code 4 is {High, Low}, so the right
    // column and the top row.
    static constexpr Place places[] = {{Middle, Middle}, {Low, Middle},  {Low, Low},
                                       {Middle, Low},    {High, Low},    {High, Middle},
                                       {High, High},     {Middle, High}, {Low, High}};
    // A code outside 0 to 8 gives the centre.
    const Place place = code >= 0 && code < int(std::size(places)) ? places[code] : places[0];

    // The dolphin looks out at the top and at the right.
    const int margin = ToInt(Px(16));
    // winIcon->x counts from the box, so the last entry puts the right edge of the dolphin, not
    // that of the box, on the edge of the screen.
    const double left[] = {double(margin), (geo.lWidth - lWidth) / 2.,
                           double(geo.lWidth - winIcon->x - winIcon->lWidth)};
    // 0.27 is the share of the dolphin that PlaceIcon lets stand above the box, so the margin lies
    // above its head.
    const double top[] = {margin + 0.27 * winIcon->lHeight, (geo.lHeight - lHeight) / 2.,
                          double(geo.lHeight - lHeight - 2 * margin)};
    Move(left[place.x], top[place.y]);
}

bool WinM3Message::ProcessCommand(const std::string& command) {
    if (command != "close_message_box") return false;
    Game::me->MessageBox();
    return true;
}
