#include "social/WinM3DailyGift2.h"

#include <array>
#include <cmath>

#include "base/Random.h"
#include "engine/GeoS.h"
#include "engine/Prices.h"
#include "game/Game.h"
#include "social/Social.h"

namespace {

constexpr int kColumns = 4, kBoxes = 8;

// Draws each number from 0 to N - 1 once. One that is taken gives way to the next free one; the first of the
// draw, `likely`, comes up twice as often as the others.
template <size_t N>
class Draw {
public:
    Draw(Random& random, int likely) : random(random), likely(likely) {}
    void Take(int number) {
        if (number >= 0 && number < int(N)) taken[number] = true;
    }
    int Next() {
        int number = random.Below(N + 1);
        if (number == N) number = likely;
        for (size_t i = 0; i < N && taken[number]; i++) number = (number + 1) % N;
        taken[number] = true;
        return number;
    }

private:
    Random& random;
    const int likely;
    std::array<bool, N> taken{};
};

}  // namespace

WinM3DailyGift2::WinM3DailyGift2(GeoS& geo) : WinM3GiftScreen(geo, 0.3) {
    winCloseButton->sCommand = "close_daily_gift";
    AddTitle();
    for (int i = 0; i < kBoxes; i++) PlaceGift();
}

void WinM3DailyGift2::AddTitle() {
    auto title = NewChild<WinText>();
    title->SetShadow(0x000000, 0.5);
    title->SetText(Game::me->GetString("sid_daily_gift"), Px(70));
    title->FitToWidth(lWidth - Px(40));
    title->Move((lWidth - title->lWidth) / 2., Px(20));
}

void WinM3DailyGift2::PlaceGift() {
    const int i = int(GiftList.size());
    const double step = std::round(Px(300));
    const auto box = AddGift(*this);
    box->Move(lWidth / 2. + (i % kColumns - 2) * step, lHeight / 4. + i / kColumns * Px(300));
    box->pOnClick = [this, i] { OnItemClick(i); };
}

void WinM3DailyGift2::OnItemClick(int chosen) {
    bGiftSelected = true;
    Appear();  // another "Ok!" would take the gift unseen
    Draw<kGifts.size()> codes(geo.platform.random, 0);
    Draw<kBoxes - 1> delays(geo.platform.random, kBoxes - 2);
    codes.Take(geo.lDailyGiftID);
    for (int i = 0; i < kBoxes; i++) {
        if (i == chosen) {
            GiftList[i]->Set(geo.lDailyGiftID);
            continue;
        }
        GiftList[i]->Set(codes.Next());
        GiftList[i]->AutoOpen(0.7 + 0.2 * delays.Next());
    }
}

// Whoever doesn't choose gets a box opened, and sees what is in it before the screen goes.
void WinM3DailyGift2::OnOk(WinG*) {
    if (!bGiftSelected) {
        const int i = geo.platform.random.Below(kBoxes + 1) % kBoxes;
        GiftList[i]->ProcessClick();
        return;
    }
    Social& game = Game::As<Social>();
    game.OpenDailyGift(false);
    game.ResetIdleTime();
    game.AcceptDailyGift(geo.lDailyGiftID);
}
