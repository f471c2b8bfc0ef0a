/*
 * Lays out a ranking row from both ends towards the middle. fLeft grows with the position and the
 * portrait, fColumns with the number columns, and the name gets the room between them, so it has
 * to come last. The steps measure against lWidth and lHeight, which must be set before. The
 * portrait only gets its place at first; its code and address are kept until ShowPicture hands
 * them over.
 */
#include "social/WinM3RankRow.h"

#include "screens/ScreenLook.h"

namespace {
constexpr uint32_t kHalo = 0x0B3A78, kPale = 0xCFEBFF;
constexpr double kRefGap = 8;

double Centred(const WinG& win, double left, double width) {
    return left + (width - win.lWidth) / 2;
}
}  // namespace

WinM3RankRow::WinM3RankRow(GeoS& geo) : WinM3ListRow(geo) {
    SetTech("font");
    lRoundRect = int(Px(20));
    SetGradientFill(0xFF3FA9F5, 0xFF1F7FD6);
}

std::shared_ptr<WinText> WinM3RankRow::AddText(const std::string& text, double height, uint32_t color) {
    auto win = NewChild<WinText>();
    win->SetColor(color);
    win->SetShadow(kHalo, 0.5);
    win->SetText(text, height);
    return win;
}

std::shared_ptr<WinG> WinM3RankRow::AddPicture(const std::string& file, double size, double left,
                                               double top) {
    auto win = NewPicture(*this, file, size);
    win->Move(left, top);
    return win;
}

void WinM3RankRow::AddPosition(int position) {
    const double h = lHeight;
    winPos = AddText(std::to_string(position), int(0.6 * h));
    winPos->FitToWidth(h - Px(kRefGap));
    winPos->Move(Centred(*winPos, fLeft, h), (h - winPos->lHeight) / 2);
    fLeft += h;
}

void WinM3RankRow::AddPortrait(int icon_code, const std::string& address) {
    winPlayerIcon = NewChild<WinM3Portrait>();
    winPlayerIcon->SetSize(lHeight, lHeight);
    winPlayerIcon->Move(fLeft, 0);
    fLeft += lHeight;
    lIconCode = icon_code;
    sIconAddress = address;
    bNeedIconSet = true;
}

std::shared_ptr<WinText> WinM3RankRow::AddColumn(const std::string& label, const std::string& value,
                                                 double width) {
    const double h = lHeight, room = width - Px(kRefGap);
    // The width is added first, so that lWidth - fColumns is the left edge of this column: in a
    // row 600 wide, columns of 100 and then 80 start at 500 and 420.
    fColumns += width;
    const auto heading = AddText(label, 0.3 * h, kPale);
    heading->FitToWidth(room);
    // In a row 100 high the heading is centred in the top 35 and the value in the 60 below.
    heading->Move(Centred(*heading, lWidth - fColumns, width), (0.35 * h - heading->lHeight) / 2);
    auto win = AddText(value, 0.48 * h);
    win->FitToWidth(room);
    win->Move(Centred(*win, lWidth - fColumns, width), 0.35 * h + (0.6 * h - win->lHeight) / 2);
    return win;
}

void WinM3RankRow::AddName(const std::string& name, double height) {
    const double left = fLeft + Px(kRefGap);
    winName = AddText(name, height);
    winName->FitToWidth(lWidth - fColumns - Px(kRefGap) - left);
    winName->Move(left, (lHeight - winName->lHeight) / 2);
}

void WinM3RankRow::ShowPicture() {
    // A row that was built without AddPortrait has no portrait to load.
    if (winPlayerIcon) winPlayerIcon->Set(lIconCode, sIconAddress);
}
