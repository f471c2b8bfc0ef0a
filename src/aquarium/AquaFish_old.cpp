// What the game no longer asks of a fish.
#include "aquarium/AquaFish.h"
#include "engine/GeoS.h"
#include "models/CollisionNode.h"
#include "ui/WinText.h"

void AquaFish::SetText(const std::string& text) {
    if (!winText) {
        winText = std::make_shared<WinText>(geo);
        winText->SetColor(0xF9FFFD);
        winText->bDropShadow = true;
        geo.ui->Link(winText);
    }
    double x, y;
    geo.World2Screen(vPos, x, y);
    winText->SetText(text, 70 * geo.fScreenScale);
    winText->Move(x, y);
}

// 45 degrees aside, and from there to where it wanted to go
void AquaFish::ProcessCollision_old(const CollisionNode& things) {
    constexpr double kLookAhead = 15;
    CVector way = vDestination, ahead;
    way.Sub(vPos);
    ahead = way;
    ahead.Normalize();
    ahead.Mult(kLookAhead);
    ahead.Add(vPos);
    const double hit = things.Ray(vPos, ahead);
    if (hit < 0 || hit > 1) return;
    if (!vAfterDetour) vAfterDetour = vDestination;
    vDestination = CMatrix(0, std::numbers::pi / 4).MultV(way);
    vDestination.Add(vPos);
}

// Pushed back, the harder the nearer it is
void AquaFish::ProcessCollision_Dir(const CollisionNode& things, const CVector& direction, double length) {
    CVector ahead = direction, back = direction;
    ahead.Mult(length);
    ahead.Add(vPos);
    const double hit = things.Ray(vPos, ahead);
    if (hit < 0 || hit > 1) return;
    back.Mult(hit * hit - 1);
    back.Add(vPos);
    SetPosV(back);
}
