// What the effects look like over time, where ground joins, and coins that belong to the player on arrival.
#include <gtest/gtest.h>

#include <array>
#include <string>

#include "engine/GeoS.h"
#include "match3/TestBoard.h"
#include "match3_view/M3Ground.h"
#include "match3_view/WinM3Fx.h"
#include "platform/TestPlatform.h"
#include "ui/UiStage.h"

namespace {

constexpr double kStep = 1.0 / 64;  // exact, so that times add up

}  // namespace

TEST(Effects, LastAndGrowAsTheirPlanSays) {
    UiStage stage;
    // The same id may grow or not by its parameter: bonus_explode stays at 35 with 0 and goes from
    // 35 to 675 with 2. The last case expects an unknown id to show nothing and still end after
    // 0.4 seconds.
    struct {
        const char* id;
        int param0;
        double seconds, first, last;  // heights in pixels
    } const cases[] = {
        {"token_collapse", 0, 0.4, 170, 170}, {"bonus_explode", 0, 0.5, 35, 35},
        {"bonus_explode", 2, 0.5, 35, 675},   {"combo_bonus", 0, 0.3, 310, 100},
        {"node_glow", 0, 2.5, 110, 110},      {"line_blast", 1, 1, 60, 60},
        {"level_complete", 0, 3, 200, 200},   {"blocker_collapse", 0, 0.35, 110, 165},
        {"prism_ray", 1, 2.5, 60, 60},        {"harpoon", 0, 0.2, 1800, 500},
        {"of another game", 0, 0.4, 0, 0},
    };
    for (const auto& expected : cases) {
        SCOPED_TRACE(std::string(expected.id) + " " + std::to_string(expected.param0));
        WinM3Particles effect;
        Random random(1);
        effect.Set(stage.geo, random, expected.id,
                   {.param0 = expected.param0, .file = "tokens/break_box.png"});
        EXPECT_NEAR(effect.Sprite().height, expected.first, 0.01);
        double time = 0;
        // The effect itself says when it is over. The limit of 10 seconds makes one that never
        // ends fail instead of hanging the test.
        for (; !effect.bNeedDelete && time < 10; time += kStep) effect.ProcessFrame(kStep);
        EXPECT_NEAR(time, expected.seconds, 5 * kStep);
        EXPECT_NEAR(effect.Sprite().height, expected.last, 0.01);
    }
}

TEST(Effects, PiecesFlyApart) {
    UiStage stage;
    // The shift for each quarter, in x and y: left, down, right, up.
    const int ways[][2] = {{-30, 0}, {0, 30}, {30, 0}, {0, -30}};
    for (int quarter = 0; quarter < 4; ++quarter)
        for (const bool bFalls : {false, true}) {
            WinM3Particles effect;
            Random random(1);
            effect.x = 500, effect.y = 400;
            effect.Set(stage.geo, random, bFalls ? "blocker_collapse_g" : "blocker_collapse",
                       {.param1 = quarter});
            effect.ProcessFrame(1);
            // A falling piece loses its sideways shift and gains 300 downwards: quarter 0 ends at
            // 500, 700 instead of 470, 400, and quarter 1 at 500, 730 instead of 500, 430.
            EXPECT_NEAR(effect.x, 500 + (bFalls ? 0 : ways[quarter][0]), 0.01);
            EXPECT_NEAR(effect.y, 400 + ways[quarter][1] + (bFalls ? 300 : 0), 0.01);
        }
}

TEST(Effects, AnIncomeIsCreditedWhenItArrives) {
    UiStage stage;
    // Each stage frame now lasts as long as the step by which the loop counts its time.
    stage.geo.fDeltaTime = kStep;
    const int coins = stage.geo.lCoinsNum;
    // A delay of 1 is used up in 0.5 seconds, and 0.5 + 1.25 gives the 1.75 of the second case.
    struct {
        bool bGems;
        double delay, arrives;
    } const cases[] = {{false, 0, 1.25}, {true, 1, 1.75}};  // a delay counts twice as fast
    for (const auto& expected : cases) {
        auto fx = stage.root->NewChild<WinM3Fx>();
        int told = 0;
        fx->pOnIncome = [&] { ++told; };
        fx->Set("coin_income", 7, expected.bGems);
        fx->fProcessDelay = expected.delay;
        double time = 0;
        for (; !fx->bNeedDelete && time < 10; time += kStep) {
            // Checked ahead of every frame, so an income reported while the coins are still flying
            // fails here.
            EXPECT_EQ(told, 0);
            stage.Frame();
        }
        EXPECT_NEAR(time, expected.arrives, 3 * kStep);
        // One frame beyond the end: by now the callback must have come, and not a second time.
        stage.Frame();
        EXPECT_EQ(told, 1);
        // The next case shares this root, whose frames must no longer reach the finished effect.
        stage.root->Unlink(fx.get());
    }
    // Each case pays into its own purse, and exactly once.
    EXPECT_EQ(stage.geo.lCoinsNum, coins + 7);
    EXPECT_EQ(stage.geo.lPremNum, 7);
}

TEST(Ground, JoinsTheGroundBesideIt) {
    // A corner counts only where both sides next to it are ground. So the picture with corners
    // alone expects the same as the lone cell, while the full square and the cross differ in all
    // four quarters.
    struct {
        const char* picture;
        std::array<int, 8> quarters;  // column and row of each, clockwise from the upper left
        std::array<int, 4> overlay;   // left, right
        int whole, whole_overlay;     // of the earlier form
    } const cases[] = {
        {"1 1 1 \n 1 52 1 \n 1 1 1", {1, 0, 6, 2, 0, 2, 0, 1}, {2, 1, 3, 1}, 4, 62},  // alone
        {"52 52 52 \n 52 52 52 \n 52 52 52", {0, 0, 2, 1, 1, 2, 3, 3}, {0, 0, 1, 0}, 0, 52},
        {"1 1 1 \n 52 52 52 \n 1 1 1", {6, 3, 4, 3, 0, 3, 7, 2}, {0, 1, 1, 1}, 14, 53},
        {"1 52 1 \n 52 52 52 \n 1 52 1", {3, 1, 3, 2, 2, 3, 1, 3}, {0, 2, 1, 2}, 13, 22},
        {"52 1 52 \n 1 52 1 \n 52 1 52", {1, 0, 6, 2, 0, 2, 0, 1}, {2, 1, 3, 1}, 4, 62},  // corners alone
        {"52 52 1 \n 1 52 52 \n 52 1 1", {1, 1, 3, 2, 0, 3, 0, 1}, {2, 1, 1, 1}, 56, 55},
    };
    for (const auto& expected : cases) {
        SCOPED_TRACE(expected.picture);
        TestBoard test(expected.picture);
        M3Token& centre = *test.board.GetToken(4);
        // The cover lies on the centre token as its holder. The calls below are given the centre,
        // but write the overlay into the cover.
        M3Token& cover = *test.board.MakeHolder(34, 4);
        cover.bGround = cover.bGroundOverlay = true;
        DetGroundUV(test.board, centre);
        const std::array quarters = {centre.ground_u,  centre.ground_v,  centre.ground_u1, centre.ground_v1,
                                     centre.ground_u2, centre.ground_v2, centre.ground_u3, centre.ground_v3};
        EXPECT_EQ(quarters, expected.quarters);
        const std::array overlay = {int(cover.ground_ov_u), int(cover.ground_ov_v), int(cover.ground_ov_u1),
                                    int(cover.ground_ov_v1)};
        EXPECT_EQ(overlay, expected.overlay);

        // Overwrites ground_u and ground_v, so it has to come after the quarters have been
        // compared.
        DetGroundUV_old(test.board, centre);
        // Counts cells in rows of eight: 14 is column 6 of row 1.
        EXPECT_EQ(centre.ground_u + 8 * centre.ground_v, expected.whole);
        EXPECT_EQ(cover.ground_ov_u * 16 + 8 * cover.ground_ov_v * 8, expected.whole_overlay);
    }
}
