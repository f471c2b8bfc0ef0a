#include <gtest/gtest.h>

#include "base/Random.h"
#include "engine/GeoS.h"
#include "models/CollisionBase.h"
#include "models/CollisionNode.h"
#include "models/OBB.h"
#include "models/TriangleCut.h"
#include "platform/TestPlatform.h"

namespace {

// Triangles across the z axis, as large as 1, at these heights
CollisionBase Across(const std::vector<double>& heights) {
    CollisionBase result;
    result.Init(int(heights.size()) * 3, int(heights.size()));
    for (size_t i = 0; i < result.vertexes_n.size(); ++i) {
        result.vertexes_n[i] = {i % 3 == 1 ? 1.0 : 0, i % 3 == 2 ? 1.0 : 0, heights[i / 3]};
        result.indexes[i] = int(i);
    }
    return result;
}

}  // namespace

TEST(TriangleRay, FindsTheSmallestCrossingFromEitherSide) {
    CVector normal(7, 7, 7);
    EXPECT_EQ(Across({}).TestRay({0.2, 0.2, 0}, {0, 0, 1}, nullptr, &normal), -1);
    EXPECT_EQ(normal, CVector(7, 7, 7));
    EXPECT_EQ(Across({5, 3, 4}).TestRay({0.2, 0.2, 0}, {0, 0, 1}, nullptr, &normal), 3);
    EXPECT_EQ(normal, CVector(0, 0, 1));
    EXPECT_EQ(Across({5, 3, 4}).TestRay({0.2, 0.2, 9}, {0, 0, -2}, nullptr, &normal), 2);
    EXPECT_EQ(normal, CVector(0, 0, 1));
    EXPECT_EQ(Across({-2, 3}).TestRay({0.2, 0.2, 0}, {0, 0, 1}), -2);  // behind the origin
    EXPECT_EQ(Across({3}).TestRay({0, 0, 0}, {0, 0, 1}), 3);           // a corner
    EXPECT_EQ(Across({3}).TestRay({0.6, 0.6, 0}, {0, 0, 1}), -1);
    EXPECT_EQ(Across({3}).TestRay({0, 0, 0}, {0, 0, 0}), -1);

    CMatrix half;  // the object is twice as large in the world
    for (const int i : {0, 5, 10}) half.matrix[i] = 0.5;
    EXPECT_EQ(Across({3}).TestRay({0.2, 0.2, 0}, {0, 0, 12}, &half), 0.5);
}

TEST(BoxRay, CrossesTheFirstFaceInItsOrder) {
    OBB box;
    box.Set({-1, -1, -1}, {1, 1, 1});
    EXPECT_EQ(box.Vertexs[6], CVector(-1, 1, -1));
    EXPECT_EQ(box.GetVolume(), 8);
    const CMatrix moved(0, 0, 0, 10, 0, 0);
    EXPECT_EQ(box.Ray({0, 5, 0}, {0, -5, 0}, CMatrix()), 4);
    EXPECT_EQ(box.Ray({-5, 0, 0}, {5, 0, 0}, CMatrix()), 6);  // its far side comes first
    EXPECT_EQ(box.Ray({0.5, 0, 0}, {0, 0.5, 0}, CMatrix()), -1);
    EXPECT_EQ(box.Ray({10, 5, 0}, {10, -5, 0}, moved), 4);
    EXPECT_EQ(box.Ray({0, 5, 0}, {0, -5, 0}, moved), -1);

    const float points[] = {1, 2, 3, -1, 5, 0, 9};
    box.BuildByVertexs(points);
    EXPECT_EQ(box.Vertexs[OBB::VMIN], CVector(-1, 2, 0));
    EXPECT_EQ(box.Vertexs[OBB::VMAX], CVector(1, 5, 3));
}

// --- Trees: they find what a test of every triangle finds

namespace {

struct CollisionTrees : testing::Test {
    TestPlatform machine;
    GeoS geo{machine, nullptr};
};

// A floor of small squares in waves, as seen from above
TriangleSoup Waves(int side) {
    TriangleSoup soup;
    for (int y = 0; y <= side; ++y)
        for (int x = 0; x <= side; ++x)
            soup.vertexes.push_back({double(x), double(y), std::sin(x * 0.7) + std::cos(y * 0.9)});
    for (int y = 0; y < side; ++y)
        for (int x = 0; x < side; ++x) {
            const int a = y * (side + 1) + x, b = a + side + 1;
            soup.indexes.insert(soup.indexes.end(), {a, a + 1, b, a + 1, b + 1, b});
        }
    return soup;
}

}  // namespace

TEST_F(CollisionTrees, FindTheSameAsATestOfAllTriangles) {
    const TriangleSoup soup = Waves(16);
    CollisionBase all;
    all.vertexes_n = soup.vertexes;
    all.indexes = soup.indexes;
    all.numTriangle = int(soup.indexes.size() / 3);
    const CollisionBspNodeX bsp(geo, soup);
    const CollisionMatrixNode matrix(geo, soup, {0, 0, -2}, {16, 16, 2});
    ASSERT_FALSE(bsp.IsLeaf());

    Random random(3);
    int hits = 0;
    for (int i = 0; i < 500; ++i) {
        // Steep enough to cross the waves once
        const CVector from(16 * random.Next(), 16 * random.Next(), 3 + random.Next());
        const CVector to(from.x + random.Next() - 0.5, from.y + random.Next() - 0.5, -3);
        const double t = all.TestRay(from, {to.x - from.x, to.y - from.y, to.z - from.z});
        hits += t >= 0;
        EXPECT_NEAR(bsp.Ray(from, to), t, 1e-9);
        EXPECT_NEAR(matrix.Ray(from, to), t, 1e-9);
        EXPECT_EQ(bsp.Ray(to, from), -1);  // from behind
        EXPECT_NEAR(matrix.Ray(to, from), t < 0 ? -1 : 1 - t, 1e-9);
        EXPECT_EQ(bsp.Ray(from, {to.x, to.y, 2.5}), -1);  // ends above the floor
    }
    EXPECT_GT(hits, 400);
}

TEST_F(CollisionTrees, StopAtTheirLimits) {
    TriangleSoup point{{{1, 1, 1}}, std::vector<int>(21 * 3, 0)};
    const CollisionNode* node = nullptr;
    const CollisionBspNodeX tree(geo, point);
    int depth = 0;
    for (node = &tree; !node->IsLeaf(); node = node->posChild.get(), ++depth)
        EXPECT_TRUE(node->negChild->node_indexes.empty());
    EXPECT_EQ(depth, 7);
    EXPECT_EQ(node->node_indexes.size(), 63u);
    point.indexes.resize(20 * 3);
    EXPECT_TRUE(CollisionBspNodeX(geo, point).IsLeaf());
    EXPECT_EQ(CollisionBspNodeX(geo, TriangleSoup()).Ray({0, 0, 0}, {1, 1, 1}), -1);
}

TEST_F(CollisionTrees, TellWhatTheyDid) {
    const TriangleSoup soup = Waves(15);
    const CollisionBspNodeX tree(geo, soup);
    EXPECT_GT(geo.dwBspSplits, 0);
    tree.Ray({3.5, 3.5, 9}, {3.5, 3.5, -9});
    EXPECT_EQ(geo.dwRays, 1);
    const int tested = geo.dwTrianglesRay;
    EXPECT_TRUE(tested > 0 && tested < 100) << tested;  // of 450

    // The picture: all cells, and for a moment the triangles that were tested
    geo.onContext3DCreate(machine.stage.gpu);
    geo.Render(nullptr, nullptr);  // looks at them
    const auto lines = [&] {
        machine.stage.gpu.Reset();
        tree.Render();
        return machine.stage.gpu.draws.size();
    };
    for (int i = 0; i < 3; ++i) geo.ProcessFrame();
    const size_t cells = lines();
    EXPECT_GT(cells, 200u);
    tree.Ray({3.5, 3.5, 9}, {3.5, 3.5, -9});
    EXPECT_EQ(lines(), cells + 3 * geo.dwTrianglesRay);
    for (int i = 0; i < 3; ++i) geo.ProcessFrame();
    EXPECT_EQ(lines(), cells);
    EXPECT_EQ(geo.dwRays + geo.dwTrianglesRay, 0);
}

TEST_F(CollisionTrees, PushPointsOutOfCellsThatHoldSomething) {
    // One triangle in the first of the smallest cells, which are 1 x 1 x 2
    const TriangleSoup soup{{{0.1, 0.1, 0.1}, {0.9, 0.1, 0.1}, {0.1, 0.9, 0.1}}, {0, 1, 2}};
    const CollisionMatrixNode tree(geo, soup, {0, 0, 0}, {32, 32, 32});
    const auto pushed = [&](const CVector& from) {
        CVector point = from, force;
        tree.ProcessCollision(point, force, 1);
        EXPECT_NEAR(point.Dist(from), force.Len(), 1e-12);
        return force;
    };
    EXPECT_EQ(pushed({0.5, 0.5, 1}), CVector());  // its middle
    EXPECT_EQ(pushed({5, 5, 5}), CVector());      // an empty cell
    EXPECT_EQ(pushed({-1, 0, 0}), CVector());
    EXPECT_EQ(pushed({0, 0, 0}), CVector(-0.25, -0.25, -0.5));  // a corner: half of the way to it

    CVector point, force;
    CollisionMatrixNode(geo, soup, {}, {}).ProcessCollision(point, force, 1);  // cells without any size
    EXPECT_EQ(point, CVector());
}

TEST(TriangleCut, PiecesCoverTheTriangleAndFaceAsItDoes) {
    PlaneBase floor;
    floor.normal = {0, 0, 1};
    floor.d = 0;
    struct {
        double a, b, c;
        TriangleSide side;
        size_t pieces, above;
    } cases[] = {
        {1, 2, 0.005, TriangleSide::Positive, 0, 0},   {0, -1, -1, TriangleSide::Negative, 0, 0},
        {0, 0, 0, TriangleSide::Positive, 0, 0},       {1, -1, -1, TriangleSide::OneInside, 3, 1},
        {-1, -1, 1, TriangleSide::OneInside, 3, 1},    {1, -2, 1, TriangleSide::TwoInside, 3, 2},
        {1, 1, -2, TriangleSide::TwoInside, 3, 2},     {1, -1, 0, TriangleSide::ThroughCorner, 2, 1},
        {-1, 1, 0, TriangleSide::ThroughCorner, 2, 1},
    };
    for (const auto& c : cases) {
        const Triangle triangle{CVector(0, 0, c.a), CVector(4, 0, c.b), CVector(0, 4, c.c)};
        EXPECT_EQ(ClassifyTriangle(floor, triangle), c.side);
        const std::vector<Triangle> pieces = SplitTriangle(floor, triangle);
        ASSERT_EQ(pieces.size(), c.pieces);
        CVector sum;
        for (size_t i = 0; i < pieces.size(); ++i) {
            const auto& [p, q, r] = pieces[i];
            sum.Add(TriangleNormal(p, q, r));
            EXPECT_GT(TriangleNormal(p, q, r).z, 0);
            EXPECT_EQ((p.z + q.z + r.z) > 0, i < c.above);
        }
        const CVector whole = TriangleNormal(triangle[0], triangle[1], triangle[2]);
        EXPECT_NEAR(sum.Dist(pieces.empty() ? CVector() : whole), 0, 1e-9);
    }
    EXPECT_EQ(ClassifyTriangle(floor, {CVector(0, 0, 0), CVector(0, 4, 0), CVector(4, 0, 0)}),
              TriangleSide::Negative);
}
