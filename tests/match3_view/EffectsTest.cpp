// What the effects look like over time, where ground joins, and coins that belong to the player on arrival.
#include <gtest/gtest.h>

#include <cmath>
#include <string>

#include "engine/GeoS.h"
#include "match3/M3Board.h"
#include "match3_view/M3Ground.h"
#include "match3_view/WinM3Fx.h"
#include "platform/TestPlatform.h"
#include "ui/UiStage.h"

namespace {

constexpr double kStep = 1.0 / 64;  // exact, so that times add up

}  // namespace

TEST(Effects, LastAndGrowAsTheirPlanSays) {
    UiStage stage;
    struct {
        const char* id;
        int param0;
        double seconds, first, last;  // heights in pixels
    } const cases[] = {
        {"token_collapse", 0, 0.4, 170, 170}, {"bonus_explode", 0, 0.5, 35, 35},
        {"bonus_explode", 2, 0.5, 35, 675},   {"combo_bonus", 0, 0.3, 310, 100},
        {"node_glow", 0, 2.5, 110, 110},      {"line_blast", 1, 1, 60, 60},
        {"level_complete", 0, 3, 200, 200},   {"blocker_collapse", 0, 0.35, 110, 165},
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
        for (; !effect.bNeedDelete && time < 10; time += kStep) effect.ProcessFrame(kStep);
        EXPECT_NEAR(time, expected.seconds, 5 * kStep);
        EXPECT_NEAR(effect.Sprite().height, expected.last, 0.01);
    }
}

TEST(Effects, PiecesFlyApart) {
    UiStage stage;
    const int ways[][2] = {{-30, 0}, {0, 30}, {30, 0}, {0, -30}};
    for (int quarter = 0; quarter < 4; ++quarter)
        for (const bool bFalls : {false, true}) {
            WinM3Particles effect;
            Random random(1);
            effect.x = 500, effect.y = 400;
            effect.Set(stage.geo, random, bFalls ? "blocker_collapse_g" : "blocker_collapse",
                       {.param1 = quarter});
            effect.ProcessFrame(1);
            EXPECT_NEAR(effect.x, 500 + (bFalls ? 0 : ways[quarter][0]), 0.01);
            EXPECT_NEAR(effect.y, 400 + ways[quarter][1] + (bFalls ? 300 : 0), 0.01);
        }
}

TEST(Effects, AnIncomeIsCreditedWhenItArrives) {
    UiStage stage;
    stage.geo.fDeltaTime = kStep;
    const int coins = stage.geo.lCoinsNum;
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
            EXPECT_EQ(told, 0);
            stage.Frame();
        }
        EXPECT_NEAR(time, expected.arrives, 3 * kStep);
        stage.Frame();
        EXPECT_EQ(told, 1);
        stage.root->Unlink(fx.get());
    }
    EXPECT_EQ(stage.geo.lCoinsNum, coins + 7);
    EXPECT_EQ(stage.geo.lPremNum, 7);
}

TEST(Ground, JoinsTheGroundBesideIt) {
    ItemDesc sand, weed;
    for (const auto& [key, value] : {std::pair("id", "52"), {"type", "blocker"}, {"ground", "1"}})
        sand.Set(key, value);
    for (const auto& [key, value] : {std::pair("id", "1"), {"type", "play"}}) weed.Set(key, value);
    TokenDescs tokens;
    tokens.Add(sand);
    tokens.Add(weed);

    struct {
        const char* picture;
        int quarters[8];  // column and row of each, clockwise from the upper left
    } const cases[] = {
        {"... .#. ...", {1, 0, 6, 2, 0, 2, 0, 1}},  // alone
        {"### ### ###", {0, 0, 2, 1, 1, 2, 3, 3}},  // inside
        {"... ### ...", {6, 3, 4, 3, 0, 3, 7, 2}},  // middle of a row
        {".#. ### .#.", {3, 1, 3, 2, 2, 3, 1, 3}},  // a cross
        {"#.# .#. #.#", {1, 0, 6, 2, 0, 2, 0, 1}},  // corners alone don't join
    };
    for (const auto& expected : cases) {
        SCOPED_TRACE(expected.picture);
        M3BoardListener nobody;
        Random random(1);
        PlayerState player;
        M3Board board(nobody, tokens, random, player);
        board.map_nodes_x = board.map_nodes_y = 3;
        board.BuildMap();
        int node = 0;
        for (const char* sign = expected.picture; *sign; ++sign)
            if (*sign != ' ') board.MakeToken(*sign == '#' ? 52 : 1, node++);
        M3Token& centre = *board.GetToken(4);
        DetGroundUV(board, centre);
        const int found[] = {centre.ground_u,  centre.ground_v,  centre.ground_u1, centre.ground_v1,
                             centre.ground_u2, centre.ground_v2, centre.ground_u3, centre.ground_v3};
        EXPECT_TRUE(std::ranges::equal(found, expected.quarters)) << testing::PrintToString(found);
    }
}
