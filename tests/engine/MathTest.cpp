/*
 * Checks the engine's geometry against numbers worked out beforehand: vectors, matrices,
 * quaternions, the orbiting camera, a plane, rounded paths and the cutting and packing of
 * rectangles. The tests need neither platform nor GPU and share no state, so they can run singly
 * and in any order. Where a formula is hard to follow by hand, a test goes there and back, or
 * compares two ways to the same result, such as a matrix built at once and one put together from
 * single turns. The checks also fix the conventions that other code relies on: the order of turns,
 * the layout of a matrix and the return values for degenerate input.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <numbers>

#include "engine/OrbitCamera.h"
#include "engine/PathSpline.h"
#include "engine/PlaneBase.h"
#include "engine/Quaternion.h"
#include "engine/RSPNode.h"

namespace {
constexpr double kPi = std::numbers::pi;

// Compares by the distance between the two points, not number by number. A NaN anywhere makes the
// comparison false and so fails the test.
void ExpectNear(const CVector& actual, const CVector& expected, double tolerance = 1e-9) {
    EXPECT_LT(actual.Dist(expected), tolerance) << actual.x << " " << actual.y << " " << actual.z;
}
}  // namespace

TEST(CVector, SnapsTurnsAndMeasures) {
    CVector v(-15, 29.9, 4);
    // Snapping cuts towards zero and doesn't round: -15 becomes -10 and 29.9 becomes 20. A step of
    // 0 gives the zero vector instead of a division by zero.
    v.Snap(10);
    EXPECT_EQ(v, CVector(-10, 20, 0));
    v.Snap(0);
    EXPECT_EQ(v, CVector());
    v.SetN(-kPi / 2, 7, -2 * kPi);
    // Angles are brought into the range from 0 up to a full turn: 7 - 2 * pi is 0.7168, and a
    // whole turn backwards becomes 0.
    v.NormilizeAnglesPlus();
    ExpectNear(v, {3 * kPi / 2, 0.7168146928204138, 0});
    // The distance is to the endless line, not to the piece between the two points: x = 7 lies far
    // past the end, yet the answer is the height 5. Two equal points define no line and give 0.
    EXPECT_EQ(CVector(7, 5, 0).PointToLineDist({-1, 0, 0}, {1, 0, 0}), 5);
    EXPECT_EQ(CVector(7, 5, 0).PointToLineDist({1, 0, 0}, {1, 0, 0}), 0);
}

TEST(CMatrix, AnglesSurviveTheWayThroughAMatrix) {
    // With a quarter turn about x, the turns about y and z fall into the same axis and can't be
    // told apart. GetAngles then sets y to 0 and puts the rest into z: 0.5 - 0.3 = 0.2 for the
    // positive quarter, 0.5 + 0.3 = 0.8 for the negative.
    const struct {
        CVector in, out;
    } cases[] = {
        {{0.4, -2, 3}, {0.4, -2, 3}},
        {{kPi / 2, 0.3, 0.5}, {kPi / 2, 0, 0.2}},
        {{-kPi / 2, 0.3, 0.5}, {-kPi / 2, 0, 0.8}},
    };
    for (const auto& c : cases) {
        CVector angles;
        CMatrix(c.in.x, c.in.y, c.in.z).GetAngles(angles);
        ExpectNear(angles, c.out);
    }
    CMatrix rounded(-kPi / 2);
    // Rounding can push this element, a sine, slightly above 1, where the arc sine has no value.
    // GetAngles has to catch that.
    rounded.matrix[9] = 1 + 1e-15;
    CVector angles;
    rounded.GetAngles(angles);
    EXPECT_FALSE(angles.IsNaN());
}

TEST(CMatrix, AppendedTurnsMatchTheBuiltOnes) {
    CMatrix appended;
    // This is the order that the constructor stands for, although it takes its angles as x, y, z:
    // first about z, then x, then y, and the shift last.
    appended.AppendRotation({0, 0, 1}, 0.3);
    appended.AppendRotation({1, 0, 0}, 0.5);
    appended.AppendRotation({0, 1, 0}, -0.7);
    appended.AppendTranslation(1, 2, 3);
    const CMatrix built(0.5, -0.7, 0.3, 1, 2, 3);
    for (int i = 0; i < 16; ++i) EXPECT_NEAR(appended.matrix[i], built.matrix[i], 1e-12);

    CMatrix inverse = built;
    inverse.Inverse();
    CVector there, back;
    built.Mult2Dest({4, 5, 6}, there);
    inverse.Mult2Dest(there, back);
    ExpectNear(back, {4, 5, 6});
    // MultInv2Dest goes back through the matrix itself and must agree with the inverse made above.
    built.MultInv2Dest(there, back);
    ExpectNear(back, {4, 5, 6});
}

TEST(CMatrix, LooksFromAPointToAnother) {
    CMatrix view;
    EXPECT_TRUE(view.BuildViewMatrix({0, 0, -10}, {}, {0, 1, 0}));
    EXPECT_EQ(view, CMatrix(0, 0, 0, 0, 0, 10));
    // Looking straight along the up direction leaves no way to find the side. The view is then
    // built without any turn, just moved, and still counts as a success.
    EXPECT_TRUE(view.BuildViewMatrix({1, 2, 3}, {1, 7, 3}, {0, 1, 0}));  // along the up direction
    EXPECT_EQ(view, CMatrix(0, 0, 0, -1, -2, -3));
    EXPECT_FALSE(view.BuildViewMatrix({1, 2, 3}, {1, 2, 3}, {0, 1, 0}));
    // After a refusal the matrix holds what it held before, not a half-built view.
    EXPECT_EQ(view, CMatrix(0, 0, 0, -1, -2, -3));
}

// The operations with a known answer, each given as the numbers that it leaves.
TEST(Geometry, OperationsGiveTheValuesWorkedOutByHand) {
    using Numbers = std::vector<double>;
    const auto of = [](const CVector& v) { return Numbers{v.x, v.y, v.z}; };
    const auto all = [](const CMatrix& m) { return Numbers(m.matrix.begin(), m.matrix.end()); };
    // Starts from a matrix full of other values, so an element that the operation forgets to write
    // shows up in the comparison.
    const auto made = [&](auto operation) {
        CMatrix m(0.1, 0.2, 0.3, 7, 8, 9);  // whatever stood there before must not show
        operation(m);
        return all(m);
    };
    // The axes stand in elements 0 to 2, 4 to 6 and 8 to 10, the position in 12 to 14. The
    // expected lists below are written in that order.
    CMatrix quarter(0, 0, kPi / 2, 1, 2, 3);  // x turns to y, y to -x; then one, two, three further
    CMatrix counted;
    for (int i = 0; i < 16; ++i) counted.matrix[i] = i;
    // Tells the two orders of multiplication apart. SMultM(quarter, shift) shifts first, and the
    // turn carries the 10 to y: 2 + 10 = 12. EqMultiply with the same two matrices turns first, so
    // the 10 stays in x: 1 + 10 = 11.
    CMatrix shift(0, 0, 0, 10, 0, 0);

    CVector v(3, 0, 4), scale;
    const double length = v.Normalize();
    CVector negated(9, 9, 9), none, low(1, 5, 3), high = low;
    negated.SetInv({1, -2, 3});
    low.Min({2, 4, 3});
    high.Max({2, 4, 3});
    CMatrix grown = quarter;
    CMatrix three;
    three.BuildScaleMatrix(3);
    grown.MultM(three);
    grown.GetScale(scale);

    CMatrix eye;
    // The up direction given here leans forward. Its part along the view is taken out and the rest
    // is normalized, which leaves (0, 1, 0). Without a direction, as in blind, it stays as given,
    // even its length of 3.
    eye.BuildViewMatrix({0, 0, -10}, {0, 0, 5}, {0, 3, 3});
    CMatrix blind;
    blind.BuildViewMatrix({1, 2, 3}, {1, 2, 3}, {0, 3, 0});

    Numbers moved(5, -1);
    // Reads three numbers from index 2, the point (1, 0, 0), and writes its image (1, 3, 3) from
    // index 1 on. The -1 at both ends shows that nothing beside them was touched.
    quarter.XMult2Dest(moved, 1, Numbers{0, 0, 1, 0, 0}, 2);

    // Two opposite corners of the visible box, near at the lower left and far at the upper right.
    // Pixels count downwards, so y = -64 lands on 1080. Depth runs from 0 to 1 and nearness is one
    // minus that, written to every third number.
    const Numbers corners = {-112, -64, 0.1, 112, 64, 2000};
    Numbers pixels(4), nearness = {5, 6, 7, 8, 9, 10}, depths(2);
    CMatrix ortho;
    ortho.BuildOrthoMatrix(224, 128, 0.1, 2000);
    ortho.BatchProjection(corners, pixels, nearness, 2, 960, 540, depths);

    Quaternion stored;
    stored.SetV({1, 2, 3}, 4);

    const double c = std::cos(0.5), s = std::sin(0.5);
    // Results and expectations are flat lists, so scalars, vectors and matrices can share one
    // loop.
    const struct {
        const char* operation;
        Numbers actual, expected;
    } cases[] = {
        {"CVector::Normalize", {length, v.x, v.y, v.z}, {5, 0.6, 0, 0.8}},
        {"CVector::Normalize of nothing", {none.Normalize(), none.x, none.y, none.z}, {0, 0, 0, 0}},
        {"CVector::SetInv", of(negated), {-1, 2, -3}},
        {"CVector::Min", of(low), {1, 4, 3}},
        {"CVector::Max", of(high), {2, 5, 3}},
        {"BuildRotateX",
         made([](CMatrix& m) { m.BuildRotateX(0.5); }),
         {1, 0, 0, 0, 0, c, s, 0, 0, -s, c, 0, 0, 0, 0, 1}},
        {"BuildScaleMatrix", all(three), {3, 0, 0, 0, 0, 3, 0, 0, 0, 0, 3, 0, 0, 0, 0, 1}},
        {"MakeReflect",
         made([](CMatrix& m) { m.MakeReflect(0.6, 0.8, 0, -5); }),
         {0.28, -0.96, 0, 0, -0.96, -0.28, 0, 0, 0, 0, 1, 0, 6, 8, 0, 1}},
        {"BuildFromVector",
         made([](CMatrix& m) {
             // The first axis points from the second point to the first, (3, 0, 0) brought to
             // length 1. The points themselves don't end up in the position.
             m.BuildFromVector({5, 1, 1}, {2, 1, 1}, {0, 1, 0});
         }),
         {1, 0, 0, 0, 0, 0, 1, 0, 0, -1, 0, 0, 0, 0, 0, 1}},
        {"SetFromRaw", made([&](CMatrix& m) { m.SetFromRaw(counted.matrix); }), all(counted)},
        {"SetPosN, SetVyN, SetScale",
         made([&](CMatrix& m) {
             // Here each element holds its own index, so the list shows at once which ones a
             // setter wrote: 12 to 14, 4 to 6, and 3, 7, 11 for the scale.
             m = counted;
             m.SetPosN(-1, -2, -3);
             m.SetVyN(-4, -5, -6);
             m.SetScale(-7, -8, -9);
         }),
         {0, 1, 2, -7, -4, -5, -6, -8, 8, 9, 10, -9, -1, -2, -3, 15}},
        {"GetScale", of(scale), {3, 3, 3}},
        {"MultM by itself",
         made([&](CMatrix& m) { m = quarter, m.MultM(m); }),
         {-1, 0, 0, 0, 0, -1, 0, 0, 0, 0, 1, 0, -1, 3, 6, 1}},
        {"SMultM",
         made([&](CMatrix& m) { m.SMultM(quarter, shift); }),
         {0, 1, 0, 0, -1, 0, 0, 0, 0, 0, 1, 0, 1, 12, 3, 1}},
        {"EqMultiply",
         made([&](CMatrix& m) { m.EqMultiply(quarter.matrix, shift.matrix); }),
         {0, 1, 0, 0, -1, 0, 0, 0, 0, 0, 1, 0, 11, 2, 3, 1}},
        {"Mult", of(quarter.Mult(1, 0, 0)), {1, 3, 3}},
        {"MultInv", of(quarter.MultInv(1, 3, 3)), {1, 0, 0}},
        {"XMult2Dest", moved, {-1, 1, 3, 3, -1}},
        {"BatchProjection: pixels", pixels, {0, 1080, 1920, 0}},
        {"BatchProjection: nearness", nearness, {5, 6, 1, 8, 9, 0}},
        {"BatchProjection: depths", depths, {0, 1}},
        {"BuildViewMatrix: eye", of(eye.lookFrom), {0, 0, -10}},
        {"BuildViewMatrix: forward", of(eye.lookTo), {0, 0, 1}},
        {"BuildViewMatrix: up", of(eye.up), {0, 1, 0}},
        {"BuildViewMatrix without direction: up", of(blind.up), {0, 3, 0}},
        {"Quaternion::SetV", {stored.x, stored.y, stored.z, stored.w}, {1, 2, 3, 4}},
    };
    for (const auto& test : cases) {
        // The sizes must agree before the loop below may use one index for both lists.
        ASSERT_EQ(test.actual.size(), test.expected.size()) << test.operation;
        for (size_t i = 0; i < test.expected.size(); ++i)
            EXPECT_NEAR(test.actual[i], test.expected[i], 1e-12) << test.operation << ", number " << i;
    }
    EXPECT_FALSE(quarter.IsNan());
    quarter.matrix[7] = std::nan("");
    EXPECT_TRUE(quarter.IsNan());
}

TEST(OrbitCamera, ShowsTheTankFromItsFront) {
    OrbitCamera camera;
    CMatrix projection, all;
    projection.BuildProjectionMatrix(0.5, 1920, 1080, 0.1, 2000);
    all.SMultM(projection, camera.viewMatrix);
    CVector screen;
    EXPECT_NEAR(all.Projection({0, 0, 0}, screen, 960, 540), 149.90749537476873, 1e-9);
    EXPECT_NEAR(screen.x, 960, 1e-9);
    EXPECT_NEAR(screen.y, 962.9622753817615, 1e-9);
    // The camera aims at a point 30 above the origin, so that point lands in the middle of the
    // screen and the origin below it.
    all.Projection({0, 30, 0}, screen, 960, 540);
    EXPECT_NEAR(screen.y, 540, 1e-9);

    camera.SetTarget(10, 5, 0);
    camera.Zoom(-10);
    // The target's x goes into the view negated and its y as it stands. Zooming by -10 moves the
    // camera away, from 150 to 160.
    EXPECT_EQ(camera.viewMatrix, CMatrix(0, 0, 0, -10, 5, 160));
    camera.SetTarget(0, 0, 0);
    camera.Orbit(0.1, 0);
    EXPECT_NEAR(camera.viewMatrix.matrix[5], std::cos(5 * kPi / 180), 1e-12);
}

TEST(OrbitCamera, FollowsThePointer) {
    constexpr int kWidth = 1000, kHeight = 800;
    // Does what the start of a drag needs: the pointer's place first, then the point from which
    // the pull is measured, then the button.
    const auto startDrag = [](OrbitCamera& camera, double x, double y) {
        camera.MouseMove(x, y);
        camera.XAngLock = x;
        camera.YAngLock = y;
        camera.bMouseDown = true;
    };
    const auto place = [](const OrbitCamera& camera) {
        CVector pos;
        camera.viewMatrix.GetPos(pos);
        return pos;
    };
    OrbitCamera camera;
    const CMatrix before = camera.viewMatrix;
    camera.MouseMove(500, 400);
    EXPECT_EQ(camera.viewMatrix, before);
    startDrag(camera, 500, 400);
    camera.MouseMove(500, 440);  // 40 pixels down: a tenth, which is 5 degrees
    EXPECT_NEAR(camera.viewMatrix.matrix[5], std::cos(5 * kPi / 180), 1e-12);
    camera.MouseMove(500, 400);
    EXPECT_EQ(camera.viewMatrix, before);
    camera.MouseUp();

    // Near the right edge it gathers speed, and comes to rest once the pointer is back in the middle.
    camera.bOnBorderScrollMode = true;
    camera.MouseMove(900, 400);
    for (int i = 0; i < 20; ++i) camera.ProcessFrame(0.1, kWidth, kHeight);
    // The speed grows by 0.1 a frame up to 1: the first ten frames add up to 5.5, the next ten to
    // 10. Slowing down takes ten frames as well, and after them the view has to stand still
    // exactly.
    ExpectNear(place(camera), {-15.5, -30, 150});  // 0.1, 0.2 ... 1, and 1 for each of the last ten
    camera.MouseMove(500, 400);
    for (int i = 0; i < 10; ++i) camera.ProcessFrame(0.1, kWidth, kHeight);
    const CVector rest = place(camera);
    camera.ProcessFrame(0.1, kWidth, kHeight);
    EXPECT_EQ(place(camera), rest);

    OrbitCamera map;
    map.bHexmapMode = true;
    // The target is kept inside this area in x and z. MovTarget asks for 100 each way further down
    // and ends at 5 and -5.
    map.vHexmapAreaMin.SetN(-5, 0, -5);
    map.vHexmapAreaMax.SetN(5, 0, 5);
    startDrag(map, 500, 400);
    map.MouseMove(503, 300);  // 3 pixels aside are no pull
    map.ProcessFrame(0.1, kWidth, kHeight);
    // A second camera, placed directly, gives the expected view: in map mode the camera is tilted
    // like one turned by Orbit(0.8, 0).
    OrbitCamera expected;
    expected.SetTarget(0, -30, 1);
    expected.Orbit(0.8, 0);
    ExpectNear(place(map), place(expected));
    map.MovTarget(100, 0, -100);
    expected.SetTarget(5, -30, -5);
    ExpectNear(place(map), place(expected));

    // Half way from the camera's body, 30 above the ground, to a point as far below it
    OrbitCamera cursor;
    cursor.bHexmapMode = true;
    cursor.vHexmapAreaMax.SetN(20, 0, 0);
    cursor.vTemp1.SetN(40, -30, -50);
    // The height isn't held by the area: -30 + 60 gives 30 although the area's greatest y is 0.
    // The cursor is then the middle of (20, 30, 150) and (40, -30, -50), which is (30, 0, 50).
    cursor.MovTarget(20, 60, 0);
    ExpectNear(cursor.vPos, {20, 30, 150});
    ExpectNear(cursor.vHexmapCursorTarget, {30, 0, 50});
    CVector ahead;
    cursor.WorldMatrix.Mult2Dest({20, 30, 0}, ahead);  // the target
    ExpectNear(ahead, {0, 0, 150});
}

TEST(Quaternion, BlendsAndBecomesAMatrix) {
    const auto aboutZ = [](double angle) {
        Quaternion q;
        q.x = q.y = 0, q.z = std::sin(angle / 2), q.w = std::cos(angle / 2);
        return q;
    };
    Quaternion half;
    half.Slerp(aboutZ(0), aboutZ(1), 0.5);
    EXPECT_NEAR(half.z, std::sin(0.25), 1e-12);
    // The plain blend takes the mean of the numbers: sin(0.25) / 2 and (1 + cos(0.25)) / 2. The
    // result isn't brought back to length 1.
    half.Slerp(aboutZ(0), aboutZ(0.5), 0.5);  // close poses: a plain blend
    EXPECT_NEAR(half.z, 0.12370197962726147, 1e-12);
    EXPECT_NEAR(half.w, 0.9844562108553223, 1e-12);

    // One turn after the other
    Quaternion first, second, both;
    first.SetByAng(0.3, 0, 0);
    second.SetByAng(0, 0.5, 0);
    // The right-hand factor turns first, so this is x before y, the same order as in the matrix
    // compared with it.
    both.Mul(second, first);
    CMatrix turned;
    both.GetMatrix(turned);
    const CMatrix expected(0.3, 0.5, 0);
    for (int i = 0; i < 16; ++i) EXPECT_NEAR(turned.matrix[i], expected.matrix[i], 1e-12);

    // Every branch of the way back: about each axis by half a turn, and a small turn
    for (const CVector& angles :
         {CVector(kPi, 0, 0), CVector(0, kPi, 0), CVector(0, 0, kPi), CVector(0.1, 0.2, 0.3)}) {
        // For half a turn w is 0, so it can't be divided by and the largest of the other parts has
        // to lead. Matrices are compared, not quaternions, because q and -q stand for the same
        // turn.
        const CMatrix matrix(angles.x, angles.y, angles.z);
        Quaternion q;
        CMatrix back;
        q.SetByMatrix(matrix);
        q.GetMatrix(back);
        for (int i = 0; i < 16; ++i) EXPECT_NEAR(back.matrix[i], matrix.matrix[i], 1e-12);
    }
}

TEST(PlaneBase, MeetsASegment) {
    PlaneBase ground;
    ground.normal.SetN(0, 1, 0);
    ground.d = 0;
    CVector point(7, 7, 7);
    // Both ends lie on the same side, so there is no meeting, and the caller's point must stay as
    // it was.
    EXPECT_FALSE(ground.Intersection({0, 1, 0}, {0, 2, 0}, point));
    EXPECT_EQ(point, CVector(7, 7, 7));
    // From height 1 down to -3 the plane is met after a quarter of the way, at x = 1.
    EXPECT_TRUE(ground.Intersection({0, 1, 0}, {4, -3, 0}, point));
    EXPECT_EQ(point, CVector(1, 0, 0));
    EXPECT_TRUE(ground.Intersection({3, 0, 0}, {5, 0, 0}, point));  // lies in the plane
    EXPECT_EQ(point, CVector(3, 0, 0));
}

TEST(PathSpline, GivesPlacesAlongThePath) {
    const std::vector<CVector> line = {{0, 0, 0}, {10, 0, 0}};
    const std::vector<CVector> corner = {{0, 0, 0}, {10, 10, 0}, {10, 0, 10}};
    const std::vector<CVector> doubled = {{0, 0, 0}, {0, 0, 0}, {10, 0, 0}};
    // A node owns the path from the middle of the leg before it to the middle of the leg after it,
    // so 0.75 of the line belongs to node 1, which has no next one. Outside 0 to 1, and for fewer
    // than two points, the node is -1 and the position isn't written. A doubled first point is
    // passed over.
    const struct {
        const std::vector<CVector>& path;
        double part;
        int node, next, half;
        CVector position;
    } cases[] = {
        {line, 0.25, 0, 1, 1, {2.5, 0, 0}},  {line, 0.5, 0, 1, 1, {5, 0, 0}},
        {line, 0.75, 1, -1, 1, {7.5, 0, 0}}, {line, 1, 1, -1, 1, {10, 0, 0}},
        {line, -0.1, -1, -1, 0, {}},         {line, 1.0000001, -1, -1, 0, {}},
        {doubled, 0, 1, 2, 0, {0, 0, 0}},    {{}, 0, -1, -1, 0, {}},
        {{{1, 1, 1}}, 0, -1, -1, 0, {}},
    };
    for (const auto& c : cases) {
        PathSpline spline;
        spline.SetPath(c.path);
        CVector position, direction;
        EXPECT_EQ(spline.GetPathPos(c.part, position, direction), c.node) << c.part;
        EXPECT_EQ(spline.lPathNextNode, c.next) << c.part;
        EXPECT_EQ(spline.lPathSegmentHalfCode, c.half) << c.part;
        ExpectNear(position, c.position);
        if (c.node >= 0) ExpectNear(direction, {1, 0, 0});
    }

    PathSpline spline;
    spline.SetPath({{0, 0, 0}, {10, 0, 0}, {10, 0, 10}});
    // Half a leg, the bend and another half leg: 5 + 8.114 + 5. The bend is shorter than the 10
    // that the sharp corner would take.
    EXPECT_NEAR(spline.GetPathLen(), 18.11404241179023, 1e-9);
    CVector position, direction;
    EXPECT_EQ(spline.GetPathPos(0.5, position, direction), 1);
    // The bend is a quadratic curve from (5, 0, 0) to (10, 0, 5) pulled towards the corner. In its
    // middle x is (5 + 2 * 10 + 10) / 4 = 8.75 and z is 5 / 4 = 1.25.
    ExpectNear(position, {8.75, 0, 1.25});
    spline.SetPath(corner);
    spline.GetPathPos(0.5, position, direction);
    spline.fTurnDistExpand = 2;
    // The two half legs at the corner measure sqrt(50) each, and the factor doubles their sum.
    EXPECT_NEAR(spline.DetPathLen(1), 4 * std::sqrt(50), 1e-9);
    EXPECT_GT(position.y, 4);  // y doesn't bend towards the corner's 10
    EXPECT_LT(position.y, 6);
}

TEST(RECT, CutsAndSorts) {
    RECT rect(10, 0, 0, 10);
    rect.Normalize();
    EXPECT_EQ(rect, RECT(0, 0, 10, 10));
    // Rectangles that share just an edge don't cross, and then the rectangle isn't changed. When
    // they do cross, it is cut to the common part.
    EXPECT_FALSE(rect.CrossR({10, 0, 20, 10}));  // a common edge
    EXPECT_EQ(rect, RECT(0, 0, 10, 10));
    EXPECT_TRUE(rect.CrossR({5, -5, 20, 5}));
    EXPECT_EQ(rect, RECT(5, 0, 10, 5));
    // The order goes by size, 25 against 81, and not by place. Equal sizes give 0.
    EXPECT_EQ(RECT::SortOrderAsc(rect, {0, 0, 9, 9}), -1);
    EXPECT_EQ(RECT::SortOrderDes(rect, {0, 0, 9, 9}), 1);
    EXPECT_EQ(RECT::SortOrderDes(rect, {0, 0, 5, 5}), 0);
}

TEST(RSPNode, CutsHolesIntoAFrame) {
    RSPNode node;
    node.SetFrame(0, 0, 100, 100);
    std::vector<RECT> rest;
    node.Process({{100, 0, 200, 100}, {25, 25, 75, 75}}, 0, rest);  // the first only touches
    // The strips left and right of the hole take the full height, and those above and below fill
    // the width between them. The order belongs to the result, as the lists are compared one by
    // one.
    const std::vector<RECT> expected = {
        {0, 0, 25, 100}, {75, 0, 100, 100}, {25, 0, 75, 25}, {25, 75, 75, 100}};
    EXPECT_EQ(rest, expected);
    rest.clear();
    node.Process({{-1, -1, 101, 101}}, 0, rest);
    EXPECT_TRUE(rest.empty());
}

TEST(RSPNode, GathersWhatIsCovered) {
    RSPNode node;
    node.SetFrame(0, 0, 100, 100);
    DynamicRect busy(25, 25, 75, 75), still(50, 25, 200, 75);
    busy.bNoCache = true;
    std::vector<DynamicRect> covered;
    node.ProcessUnion({busy}, 0, covered);
    ASSERT_EQ(covered.size(), 1u);
    EXPECT_EQ(covered[0], RECT(25, 25, 75, 75));
    EXPECT_TRUE(covered[0].bNoCache);
    covered.clear();
    // The mark is lost as soon as an unmarked rectangle shares the area. What reaches past busy is
    // added as a piece of its own, cut from 200 to the frame's 100.
    node.ProcessUnion({busy, still}, 0, covered);
    ASSERT_EQ(covered.size(), 2u);
    EXPECT_FALSE(covered[0].bNoCache);
    EXPECT_EQ(covered[1], RECT(75, 25, 100, 75));
}

TEST(RSPNode, JoinsNeighbours) {
    // A gap of 1 is bridged and a gap of 2 is not. In the fifth case the three stacked pieces must
    // become one before the tall one beside them fits, and they come out of order, so a single
    // pass over neighbours in the list wouldn't do.
    const struct {
        std::vector<DynamicRect> rects;
        double limit;
        size_t left;
        RECT first;
    } cases[] = {
        {{{0, 0, 10, 10}, {11, 0, 21, 10}}, 0, 1, {0, 0, 21, 10}},
        {{{0, 0, 10, 10}, {12, 0, 22, 10}}, 0, 2, {0, 0, 10, 10}},
        {{{0, 0, 10, 10}, {11, 0, 21, 10}}, 20, 2, {0, 0, 10, 10}},
        {{{0, 0, 10, 10}, {2, 2, 4, 4}}, 0, 1, {0, 0, 10, 10}},
        {{{0, 0, 10, 10}, {0, 20, 10, 30}, {0, 10, 10, 20}, {10, 0, 20, 30}}, 0, 1, {0, 0, 20, 30}},
        {{{0, 0, 10, 10}}, 0, 1, {0, 0, 10, 10}},
    };
    // A copy of the case, because Fusion shortens the list in place. It returns how many
    // rectangles it removed.
    for (auto c : cases) {
        const size_t before = c.rects.size();
        EXPECT_EQ(RSPNode::Fusion(c.rects, c.limit), int(before - c.left));
        EXPECT_EQ(c.rects.size(), c.left);
        EXPECT_EQ(c.rects[0], c.first);
    }
}

TEST(RSPNode, PacksRectangles) {
    // The first three fill the 100 x 100 exactly: 2400 + 1600 + 6000 = 10000. Not even one pixel
    // is left for the last. It is reported in over, while the others keep the places they were
    // given.
    DynamicRect a(0, 0, 60, 40), b(0, 0, 40, 40), c(0, 0, 100, 60), tooMuch(0, 0, 1, 1);
    RSPNode node;
    std::vector<DynamicRect*> over;
    EXPECT_FALSE(node.Pack(100, 100, {&a, &b, &c, &tooMuch}, over));
    EXPECT_EQ(over, std::vector<DynamicRect*>{&tooMuch});
    EXPECT_EQ(std::pair(b.cache_u, b.cache_v), std::pair(60.0, 0.0));
    EXPECT_EQ(std::pair(c.cache_u, c.cache_v), std::pair(0.0, 40.0));
}
