#include "social/WinM3LeaderboardIcon.h"

namespace {
constexpr uint32_t kHalo = 0x0B3A78, kPale = 0xCFEBFF;
}

WinM3LeaderboardIcon::WinM3LeaderboardIcon(GeoS& geo) : WinM3ListRow(geo) {
    SetTech("font");
    lRoundRect = int(Px(20));
    SetGradientFill(0xFF3FA9F5, 0xFF1F7FD6);
}

std::shared_ptr<WinText> WinM3LeaderboardIcon::AddText(const std::string& text, double height,
                                                       uint32_t color) {
    auto win = NewChild<WinText>();
    win->SetColor(color);
    win->SetShadow(kHalo, 0.5);
    win->SetText(text, height);
    return win;
}

void WinM3LeaderboardIcon::Set(int position, const M3LeaderboardUser& user) {
    const double h = lHeight, gap = Px(8), letters = int(0.6 * h);
    const double column = lWidth - 1.2 * h;  // of the level
    const auto centre = [](WinG& win, double left, double width) { return left + (width - win.lWidth) / 2; };

    winPos = AddText(std::to_string(position), letters);
    winPos->FitToWidth(h - gap);
    winPos->Move(centre(*winPos, 0, h), (h - winPos->lHeight) / 2);

    winPlayerIcon = NewChild<WinM3Portrait>();
    winPlayerIcon->SetSize(h, h);
    winPlayerIcon->Move(h, 0);
    lIconCode = user.icon_code;
    sIconAddress = user.icon;
    bNeedIconSet = true;

    const double left = 2 * h + gap;
    winName = AddText(user.name, 0.75 * letters);
    winName->FitToWidth(column - gap - left);
    winName->Move(left, (0.5 * h - winName->lHeight) / 2);

    auto cup = NewChild<WinG>();
    cup->SetSize(0.4 * h, 0.4 * h);
    cup->Move(left, 0.5 * h);
    cup->SetShader("sprite_copy_a");
    cup->SetTech("font");
    cup->SetImage("interface/achiev_cup_s.png");
    winAchiev = AddText(std::to_string(user.achiev), 0.65 * letters);
    winAchiev->Move(left + cup->lWidth + gap, cup->y + (cup->lHeight - winAchiev->lHeight) / 2);

    auto label = AddText("Level", 0.5 * letters, kPale);
    label->Move(centre(*label, column, 1.2 * h), (0.35 * h - label->lHeight) / 2);
    winLevel = AddText(std::to_string(user.level), 0.8 * letters);
    winLevel->FitToWidth(1.2 * h - gap);
    winLevel->Move(centre(*winLevel, column, 1.2 * h), 0.35 * h + (0.6 * h - winLevel->lHeight) / 2);
}

void WinM3LeaderboardIcon::ShowPicture() {
    winPlayerIcon->Set(lIconCode, sIconAddress);
}
