// The shape of a fin in the side view: rays that run from its root to its tip.
#pragma once

#include "fish/FishDesign.h"

Point FinPoint(const FishDesign::Fin& fin, double u, double v);  // u: front to back, v: root to tip
float FinWidth(const FishDesign::Fin& fin, double v);            // from front to back
float FinLength(const FishDesign::Fin& fin);                     // of the longest ray

Point PointOnCurve(const std::vector<Point>& points, double t);  // a smooth line through all points, t 0 to 1
float Distance(const Point& a, const Point& b);
