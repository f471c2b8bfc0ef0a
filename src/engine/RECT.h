// A rectangle by its edges, in the caller's units, y downward. Nothing keeps the edges in order.
#pragma once

#include <algorithm>

class RECT {
public:
    RECT(double x1 = 0, double y1 = 0, double x2 = 0, double y2 = 0) : x1(x1), y1(y1), x2(x2), y2(y2) {}
    void Set(double left = 0, double top = 0, double right = 0, double bottom = 0) {
        *this = RECT(left, top, right, bottom);
    }
    void Copy(const RECT& v) { *this = v; }
    void Offset(double dx, double dy) { x1 += dx, x2 += dx, y1 += dy, y2 += dy; }
    void BuildIntersection(const RECT& v) {  // with its edges crossed when the two lie apart
        *this = {std::max(x1, v.x1), std::max(y1, v.y1), std::min(x2, v.x2), std::min(y2, v.y2)};
    }
    bool CrossR(const RECT& v) {  // the same only where they overlap
        const bool bCross = Cross(v);
        if (bCross) BuildIntersection(v);
        return bCross;
    }
    void BuildBoundingRect(const RECT& v) {
        *this = {std::min(x1, v.x1), std::min(y1, v.y1), std::max(x2, v.x2), std::max(y2, v.y2)};
    }
    void Normalize() {  // puts the edges in order
        *this = {std::min(x1, x2), std::min(y1, y2), std::max(x1, x2), std::max(y1, y2)};
    }

    double Width() const { return x2 - x1; }
    double Height() const { return y2 - y1; }
    double Square() const { return Width() * Height(); }
    bool Inside(double x, double y) const { return x1 <= x && x <= x2 && y1 <= y && y <= y2; }
    bool InsideRect(const RECT& v) const { return Inside(v.x1, v.y1) && Inside(v.x2, v.y2); }
    bool Cross(const RECT& v) const {  // a common edge is no overlap
        return x1 < v.x2 && x2 > v.x1 && y1 < v.y2 && y2 > v.y1;
    }
    bool Compare(const RECT& v) const { return *this == v; }
    bool operator==(const RECT&) const = default;

    // By area: -1 when a comes first, 1 when b does
    static int SortOrderAsc(const RECT& a, const RECT& b) {
        return (a.Square() > b.Square()) - (a.Square() < b.Square());
    }
    static int SortOrderDes(const RECT& a, const RECT& b) { return SortOrderAsc(b, a); }

    double x1, y1, x2, y2;
};
