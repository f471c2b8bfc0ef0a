/*
 * Compares the fast distance field with a slow sum over all parts, and looks at a painted post
 * pixel by pixel. The first test fills three bodies with random balls, keeps those balls beside
 * the parts, and works out each distance by hand from them. The second uses the Sight that Paint
 * returns to find where points of the sculpture land in the picture.
 */
#include "sculpt/Sculpture.h"

#include <gtest/gtest.h>

#include "sculpt/Growing.h"

// Cells leave out most parts: what is left must give the same distance as all of them, wherever it counts.
TEST(DistanceField, CellsForgetNothingThatMatters) {
    const std::vector<Matter> bodies = {kSlate, kSlate, Glass(kSlate)};
    struct Round {
        Vec center;
        float radius;
    };
    std::vector<Round> balls;
    std::vector<SculpturePart> parts;
    Dice dice(1);
    for (int body = 0; body < 3; ++body)
        for (int i = 0; i < 40; ++i) {
            const Round ball{{dice.Between(-50, 50), dice.Between(10, 90), dice.Between(-50, 50)},
                             body == 2 ? 12.f : dice.Between(3, 14)};
            balls.push_back(ball);
            // The last ten balls of the second body are cut out of it. They come after its thirty
            // solid ones, and byHand takes them in that order.
            const bool isCut = body == 1 && i >= 30;
            parts.push_back({Ball(ball.center, ball.radius).pieces[0], body, 0, isCut});
        }
    const DistanceField field(parts, bodies, -2);
    const auto byHand = [&](const Vec& p, bool hasGlass) {
        float nearest = 1e9f, own = 1e9f;
        for (size_t i = 0; i < parts.size(); ++i) {
            // Every 40 parts a new body begins. Its distance is finished on its own before it
            // joins the nearest, so a cut takes nothing from other bodies.
            if (i % 40 == 0) own = 1e9f;
            const float distance = Length(p - balls[i].center) - balls[i].radius;
            // A point 2 inside a cut ball has distance -2, so own becomes at least 2: the point
            // now lies outside the body.
            own = parts[i].isCut ? std::max(own, -distance) : std::min(own, distance);
            if (i % 40 == 39 && (parts[i].body < 2 || hasGlass)) nearest = std::min(nearest, own);
        }
        return nearest;
    };
    for (int i = 0; i < 3000; ++i) {
        const Vec p{dice.Between(-60, 60), dice.Between(0, 100), dice.Between(-60, 60)};
        ASSERT_NEAR(field.Distance(p), byHand(p, true), 0.001f) << p.x << " " << p.y << " " << p.z;
        ASSERT_NEAR(field.Distance(p, DistanceField::NoGlass), byHand(p, false), 0.001f);
        // Approach may fall short of the true distance but must not exceed it, or a step of that
        // length could jump through a surface.
        ASSERT_LE(field.Approach(p, DistanceField::All).distance, byHand(p, true) + 0.001f);
    }
}

TEST(Sculpture, FillsItsPictureAndStandsOnTheLowerEdge) {
    Sculpture post;
    post.Body(kSlate).Add(Cone({30, -20, 0}, {30, 100, 0}, 5, 5));
    Picture picture(40, 100, 1);
    const Sight sight = post.Paint(picture);

    const Mask seen = picture.Alpha();
    const Point top = sight.Of({30, 104, 0}), foot = sight.Of({30, 2, 5});
    // The post stands at x 30, yet has to land in the middle of a picture 40 wide.
    EXPECT_NEAR(top.x, 20, 1.5);
    EXPECT_EQ(seen.At(20, int(top.y) + 2), 1);
    EXPECT_LT(top.y, 6);
    EXPECT_EQ(seen.At(20, int(foot.y) - 2), 1);
    EXPECT_GT(foot.y, 92);
    EXPECT_EQ(seen.At(2, 40), 0);
    // Its shade lies on the sand beside it, and is soft.
    EXPECT_GT(seen.At(int(foot.x) + int(7 * sight.unit), int(foot.y) - 2), 0.02f);
    EXPECT_LT(seen.At(int(foot.x) + int(7 * sight.unit), int(foot.y) - 2), 0.9f);
}
