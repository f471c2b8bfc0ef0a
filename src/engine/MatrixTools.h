// What is asked of a matrix now and then: rarer projections, reflections, many points at once.
#pragma once

#include <span>

#include "engine/CMatrix.h"

// Without perspective: the depth runs from 0 at zNear to 1 at zFar.
CMatrix BuildOrthoMatrix(double vpWidth, double vpHeight, double zNear, double zFar);
CMatrix BuildScaleMatrix(double s);
CMatrix MakeReflect(const CVector& unitNormal, double d);  // at the plane normal . p + d = 0

CVector GetScale(const CMatrix& m);  // the lengths of its rows
bool IsNan(const CMatrix& m);

// CMatrix::Projection for every point; zData gets what it returns. All three are equally long.
void BatchProjection(const CMatrix& viewProjection, std::span<const CVector> src, std::span<CVector> dst,
                     std::span<double> zData, double halfWidth, double halfHeight);
