/*
 * Gives the screens their common fills, pictures and time text. The fills and SetLocked change a
 * window that the caller owns, while NewPicture and NewCloseButton make a child and return it.
 * SetGoalPicture finds the description of a token and leaves the choice of picture to
 * SetTokenPicture, which falls back to a cell of the shared atlas.
 */
#include "screens/ScreenLook.h"

#include "base/Numbers.h"
#include "engine/GeoS.h"
#include "game/Game.h"
#include "ui/WinButton.h"

namespace {
// In reference units; Px turns it into pixels for the window.
constexpr double kRefCorner = 30;

// The rows follow the order of ButtonColor, whose value is the index. A new colour needs its row
// at the same place.
constexpr uint32_t kButtonFills[][4] = {
    {0xFFA9FDA8, 0xFF00FC57, 0xFF009C2B, 0xFF179D4D},  // green
    {0xFFFD9196, 0xFFFE272D, 0xFFDC4A22, 0xFFA74F16},  // red
    {0xFF9EB7BD, 0xFF7F9DA7, 0xFF5A6577, 0xFF6B6B6B},  // grey
    {0xFF9AD8FF, 0xFF2BA6FF, 0xFF0B6AD0, 0xFF1A5CA8},  // blue
};
}  // namespace

void SetButtonFill(WinG& win, ButtonColor color) {
    const auto& fill = kButtonFills[int(color)];
    win.lRoundRect = ToInt(win.Px(kRefCorner));
    win.SetGradientFill4(fill[0], fill[1], fill[2], fill[3], 0, 0.2, 0.8, 1);
    win.bGradientFades = true;  // its dialog fades in
}

void SetPanelFill(WinG& win) {
    win.lRoundRect = ToInt(win.Px(kRefCorner));
    win.SetGradientFill3(0xFF0070D2, 0xFF0077D9, 0xFF068CE3, 0, 0.5, 1);
    win.bGradientFades = true;
}

void SetLocked(WinG& win) {
    win.SetShader("sprite_copy_a");
    win.SetImageAlpha(0.4);
}

std::shared_ptr<WinG> NewPicture(WinG& parent, const std::string& file, double size) {
    auto picture = parent.NewChild<WinG>();
    picture->SetSize(size, size);
    picture->SetShader("sprite_copy_a");
    picture->SetTech("font");
    picture->SetImage(file);
    return picture;
}

std::shared_ptr<WinButton> NewCloseButton(WinG& window, const std::string& command, WinClick onClick,
                                          double ref_size) {
    auto button = window.NewChild<WinButton>();
    button->SetSize(window.Px(ref_size), window.Px(ref_size));
    button->SetShader("sprite_copy_a");
    button->SetImage("interface/button_close.png");
    button->bCross = true;
    // Placed once, from the width the window has now, so the window must be sized before. In a
    // window 1000 wide a button of 90 stands at x = 910.
    button->Move(window.lWidth - button->lWidth, 0);
    button->sCommand = command;
    button->pOnButtonClick = std::move(onClick);
    return button;
}

void SetGoalPicture(WinG& win, int token_id, bool bOvIcon) {
    // Game::me must be set by now, as it is used without a check.
    const ItemDesc* desc = Game::me->GetTokenDesc(std::to_string(token_id));
    if (!desc) return win.SetBackColor(0x202020);
    const std::string& picture = desc->Text("task_icon");
    SetTokenPicture(win, *desc, picture, bOvIcon);
}

// Only this cell of the atlas, which is the window's picture
static void SetAtlasCell(WinG& win, int column, int row) {
    const GeoS& geo = win.geo;
    const double du = geo.fM3TextureTexelOffsetU, dv = geo.fM3TextureTexelOffsetV;
    // The offsets draw the edges inwards, so that filtering does not pick up the neighbouring
    // cells. With 8 columns, column 2 runs from 0.25 + du to 0.375 - du. The casts to double keep
    // the division from being cut to whole numbers.
    win.SetUV(double(column) / geo.lM3TextureTilesU + du, double(row) / geo.lM3TextureTilesV + dv,
              double(column + 1) / geo.lM3TextureTilesU - du, double(row + 1) / geo.lM3TextureTilesV - dv);
}

void SetTokenPicture(WinG& win, const ItemDesc& desc, const std::string& picture, bool bOvIcon) {
    win.SetShader("sprite_copy_a");
    win.SetTech("font");
    win.SetUV();
    // The first that exists wins: the given picture, then the image of the description, then the
    // atlas cell.
    if (!picture.empty()) return win.SetImage(picture);
    if (desc.Has("image")) return win.SetImage(desc.Text("image"));  // an object is larger than a cell

    // The other cell shows only if the caller allows it and the token has the flag.
    const bool ov = bOvIcon && desc.Flag("ov_icon");
    win.SetImage(win.geo.sM3TilesTexture);
    SetAtlasCell(win, desc.Int(ov ? "ov_u" : "pos_u"), desc.Int(ov ? "ov_v" : "pos_v"));
}

std::string TimeText(int seconds) {
    // For 65 seconds the rest is "5", one digit, so ":0" goes before it: 1:05. Minutes are not
    // turned into hours.
    const std::string rest = std::to_string(seconds % 60);
    return std::to_string(seconds / 60) + (rest.size() < 2 ? ":0" : ":") + rest;
}
