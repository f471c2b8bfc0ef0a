/*
 * Builds a dialog around one picture, with sizes that follow from the shorter side of the screen,
 * and lays the translated message over it.
 */
#include "social/WinM3News.h"

#include <algorithm>

#include "engine/GeoS.h"
#include "game/Game.h"
#include "screens/WinM3Lettering.h"

namespace {
// As wide as the shorter side of the screen
double RefWidth(const GeoS& geo) {
    return std::min(geo.lWidth, geo.lHeight) / geo.fScreenScale;
}
}  // namespace

// Passed in reference units, hence the division by the screen scale. A shorter side of 1080 at
// scale 1 gives 1080 by 585.
WinM3News::WinM3News(GeoS& geo) : WinM3Dialog(geo, Frame::Window, RefWidth(geo), 0.5 * RefWidth(geo) + 45) {
    winBack->grad_color_0 = 0x2A92FE;
    winImage = AddPicture("interface/news_teams.png", 0, 0);
    // Twice as wide as high: 972 by 486 in a dialog 1080 wide.
    winImage->SetSize(0.9 * lWidth, 0.45 * lWidth);
    winImage->Move(CenterX(*winImage), (lHeight - winImage->lHeight) / 2.);

    auto message = winImage->NewChild<WinM3Lettering>();
    message->SetParagraph();
    message->SetSize(0.7 * winImage->lWidth, Px(64));
    message->SetColor(0xFFCF3E);
    message->SetText(Game::me->GetString("sid_news"), Px(80));
    message->Move((winImage->lWidth - message->lWidth) / 2., Px(120) - message->lHeight / 2.);

    AddCloseButton();
    winCloseButton->Move(lWidth - 1.1 * winCloseButton->lWidth, 0);
}

void WinM3News::OnButtonClick(WinG* win) {
    if (win->sCommand == "close") Game::me->OpenNews(false);
}
