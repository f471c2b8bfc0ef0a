#include <gtest/gtest.h>

#include "models/CollisionBase.h"
#include "models/OBB.h"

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
