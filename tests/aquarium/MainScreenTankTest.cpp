// What the main screen shows of the tank: its background, which fades and stands still behind a level, and
// the stars that it has earned.
#include <gtest/gtest.h>

#include "aquarium/AquaBack.h"
#include "aquarium/AquaDecor.h"
#include "aquarium/M3Aquarium.h"
#include "aquarium/WinM3AquariumSP.h"
#include "aquarium/WinM3StarIcon.h"
#include "platform/GlStage.h"
#include "platform/GpuGl.h"
#include "screens/GameScreen.h"
#include "ui/WinButton.h"

namespace {

class MainScreenTank : public GameTest {};

}  // namespace

TEST_F(MainScreenTank, ADarkTankStandsStillUntilItIsBrightAgain) {
    GameScreen game;
    game->AquaBackground->Fade(0x505070);
    game.Run(0.5);
    EXPECT_FALSE(game.geo.bShowCover);
    game.Run(0.5);
    EXPECT_TRUE(game.geo.bShowCover);
    game->AquaBackground->Fade(0xFFFFFF);
    EXPECT_FALSE(game.geo.bShowCover);
    game.Run(1);
    EXPECT_FALSE(game.geo.bShowCover);

    // A level that is left in the frame in which it opened
    game->AquaBackground->Fade(0x505070);
    game->AquaBackground->Fade(0xFFFFFF);
    game.Run(1);
    EXPECT_FALSE(game.geo.bShowCover);
    EXPECT_EQ(game.geo.dwCurrentBackColorMult, 0xFFFFFFu);
}

// The screen gets it from one texture made in advance, which nobody may see. A second drawing in a frame does
// without. The window changes its size on the way.
TEST_F(MainScreenTank, ABackgroundPackedForTheScreenIsTheSamePixelByPixel) {
    GlStage gl(1023, 601);
    GameScreen game(1023, 601, gl.gpu);
    for (const auto& tank : game->AquariumsList) {
        game->ShowEmptyAquarium(tank->id);
        ASSERT_TRUE(game.WaitFor([&] { return game->AquaBackground->IsLoaded(); }, 5));
        static_cast<GpuGl*>(gl.gpu)->ResizeWindow(1023 + 211 * tank->id, 601 + 120 * tank->id);
        const auto draw = [&] {
            gl.gpu->Clear(0, 0, 0);
            game->AquaBackground->Render();
            gl.gpu->Present();
            return gl.gpu->ReadBackBuffer();
        };
        ++game.geo.dwFrame;
        const Bitmap packed = draw(), smoothed = draw();
        EXPECT_TRUE(std::ranges::equal(packed.Bytes(), smoothed.Bytes())) << "tank " << tank->id;
        EXPECT_NE(packed.GetPixel(packed.Width() / 2, packed.Height() / 2), 0xFF000000u);
    }
}

TEST_F(MainScreenTank, FishAndDecorationsHaveItsColour) {
    GameScreen game;
    const auto tints = [&] {  // of a fish, and of a decoration
        const auto& constants = game.machine.stage.gpu.fragmentConstants;
        game->FishList[0]->Render();
        const auto [threshold, red, green, blue] = constants[3];
        game->DecorList[0]->Render();
        const auto [r, g, b, alpha] = constants[2];
        EXPECT_TRUE(red == r && green == g && blue == b);
        return CVector(red, green, blue);
    };
    const auto show = [&](int tank) {
        game->ShowEmptyAquarium(tank);
        game->PlaceFish("1001", 0, 0);
        game->PlaceDecor("2001", 0, {});
        game.Run(1);
    };
    show(0);
    EXPECT_EQ(tints(), CVector(1, 1, 1));
    game->AquaBackground->Fade(0x505070);
    game.Run(0.7);
    const CVector dark = tints();
    EXPECT_TRUE(dark.x < 0.6 && dark.x < dark.z) << dark.x;
    game->AquaBackground->Fade();
    game.Run(0.4);
    const CVector brighter = tints();
    EXPECT_TRUE(brighter.x > dark.x && brighter.x < 1) << brighter.x;

    show(7);  // a dark place
    EXPECT_LT(tints().x, 0.8);
}

TEST_F(MainScreenTank, ItsLightMovesOnceAFrameAndWaitsBehindAStill) {
    GameScreen game;
    const auto moved = [&, before = game.geo.fCausticOffsetZ] { return game.geo.fCausticOffsetZ - before; };
    game.Frame();
    EXPECT_NEAR(moved(), 5 * 0.016, 1e-9);
    game.geo.MakeScreenShot();
    game.Frame();  // draws the tank twice
    EXPECT_NEAR(moved(), 2 * 5 * 0.016, 1e-9);
    game.geo.SetCover(true);
    game.Run(1);
    EXPECT_NEAR(moved(), 2 * 5 * 0.016, 1e-9);
}

TEST_F(MainScreenTank, StarsFillOneAfterTheOther) {
    GameScreen game;
    const WinM3AquariumSP& stars = *game->winSP;
    const struct {
        int points;
        double star0, star1, star2;
        bool bTrack, bBar;
    } cases[] = {
        {0, 0, 0, 0, true, false},
        {1500, 0.5, 0, 0, true, true},
        {3000, 1, 0, 0, true, false},
        {3000 + 3899, 1, 0.75, 0, true, true},  // nearly full is not full
        {3000 + 3900 + 4800, 1, 1, 1, false, false},
    };
    for (const auto& c : cases) {
        game->SetAquariumSP(0, c.points);
        game->Update();
        EXPECT_EQ(stars.StartList[0]->fProgress, c.star0) << c.points;
        EXPECT_EQ(stars.StartList[1]->fProgress, c.star1) << c.points;
        EXPECT_EQ(stars.StartList[2]->fProgress, c.star2) << c.points;
        EXPECT_EQ(stars.winBarBack->bVisible, c.bTrack) << c.points;
        EXPECT_EQ(stars.winBar->bVisible, c.bBar) << c.points;
    }
}
