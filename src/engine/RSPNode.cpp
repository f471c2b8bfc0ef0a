/*
 * Splits a frame along the edges of other rectangles into pieces that don't overlap. Process and
 * ProcessUnion take the splitters in order, cut the frame at the first one that overlaps it and go
 * on with the parts and the splitters after it, so their nodes live only during the recursion.
 * Pack instead grows a tree that stays until Release, and ProcessPack searches it for a free
 * place. Fusion goes the other way and joins the rectangles of a plain list.
 */
#include "engine/RSPNode.h"

namespace {

// The parts of a frame beside a splitter: those at its sides take the full height, those above and below only
// its own width.
template <class Visit>
void ForEachPart(const RECT& frame, const RECT& s, Visit visit) {
    const auto part = [&](double x1, double y1, double x2, double y2) {
        RSPNode node;
        node.SetFrame(x1, y1, x2, y2);
        visit(node);
    };
    // The splitter must overlap the frame. For a frame 0, 0, 10, 10 and a splitter 2, 3, 5, 6 the
    // parts have the areas 20, 50, 9 and 12, together 100 less the 9 of the splitter.
    const double left = std::max(s.x1, frame.x1), right = std::min(s.x2, frame.x2);
    if (s.x1 > frame.x1) part(frame.x1, frame.y1, s.x1, frame.y2);
    if (s.x2 < frame.x2) part(s.x2, frame.y1, frame.x2, frame.y2);
    if (s.y1 > frame.y1) part(left, frame.y1, right, s.y1);
    if (s.y2 < frame.y2) part(left, s.y2, right, frame.y2);
}

// Along one axis: whether b touches a, and a then reaches over both.
bool Join(double& a1, double& a2, double b1, double b2, double limit) {
    // A limit of 0 means none. With a at 10..20 and b at 0..9 the gap of one unit still joins them
    // to 0..20, but not under a limit of 15.
    const auto fits = [&](double length) { return limit == 0 || length <= limit; };
    if (b2 >= a1 - 1 && b2 <= a2 && fits(a2 - b1)) {
        a1 = b1;
        return true;
    }
    if (b1 >= a1 && b1 <= a2 + 1 && fits(b2 - a1)) {
        a2 = b2;
        return true;
    }
    return false;
}

// Containment is tested first and ignores the limit. The Join along one axis relies on that: it
// moves one edge of a to b's, which would shrink a if b lay inside. Elsewhere two sides must match
// exactly, or the union would be no rectangle.
bool Join(DynamicRect& a, const DynamicRect& b, double limit) {
    if (a.InsideRect(b)) return true;
    if (b.InsideRect(a)) {
        a.Copy(b);
        return true;
    }
    return (a.x1 == b.x1 && a.x2 == b.x2 && Join(a.y1, a.y2, b.y1, b.y2, limit)) ||
           (a.y1 == b.y1 && a.y2 == b.y2 && Join(a.x1, a.x2, b.x1, b.x2, limit));
}

}  // namespace

// Splitters that miss the frame miss all its parts too, so the parts needn't look at them again.
void RSPNode::Process(const std::vector<RECT>& splitters, size_t first, std::vector<RECT>& result) const {
    while (first < splitters.size() && !FrameRect.Cross(splitters[first])) ++first;
    if (first == splitters.size()) {
        result.push_back(FrameRect);
        return;
    }
    ForEachPart(FrameRect, splitters[first],
                [&](const RSPNode& part) { part.Process(splitters, first + 1, result); });
}

void RSPNode::ProcessUnion(const std::vector<DynamicRect>& splitters, size_t first,
                           std::vector<DynamicRect>& result) const {
    while (first < splitters.size() && !FrameRect.Cross(splitters[first])) ++first;
    if (first == splitters.size()) return;
    DynamicRect piece = FrameRect;
    piece.BuildIntersection(splitters[first]);
    // Needs the final edges of the piece. One splitter that may be cached is enough to make the
    // piece cacheable, even if it covers only a corner.
    piece.bNoCache = std::all_of(splitters.begin() + first, splitters.end(), [&](const DynamicRect& other) {
        return other.bNoCache || !piece.Cross(other);
    });
    result.push_back(piece);
    ForEachPart(FrameRect, splitters[first],
                [&](const RSPNode& part) { part.ProcessUnion(splitters, first + 1, result); });
}

// Starts with the smallest areas. If nothing joins, rects keeps its order; otherwise it comes back
// in the sorted order.
int RSPNode::Fusion(std::vector<DynamicRect>& rects, double limit) {
    std::vector<DynamicRect> sorted = rects;
    std::stable_sort(sorted.begin(), sorted.end(),
                     [](const auto& a, const auto& b) { return RECT::SortOrderAsc(a, b) < 0; });
    for (size_t i = 0; i < sorted.size(); ++i) {
        // What has grown may touch others that it didn't touch before.
        for (size_t k = 0; k < sorted.size();) {
            if (k == i || !Join(sorted[i], sorted[k], limit)) {
                ++k;
                continue;
            }
            sorted[i].bNoCache = sorted[i].bNoCache && sorted[k].bNoCache;
            sorted.erase(sorted.begin() + k);
            // Erasing an element before i moves the grown rectangle down by one, so i follows it.
            if (k < i) --i;
            k = 0;
        }
    }
    const int gone = int(rects.size() - sorted.size());
    if (gone > 0) rects = std::move(sorted);
    return gone;
}

// Places the rectangles in the order given. overLimit must be another vector than rects, since it
// is emptied before rects is read.
bool RSPNode::Pack(double width, double height, const std::vector<DynamicRect*>& rects,
                   std::vector<DynamicRect*>& overLimit) {
    Release();
    SetFrame(0, 0, width, height);
    overLimit.clear();
    for (DynamicRect* rect : rects)
        if (!ProcessPack(*rect)) overLimit.push_back(rect);
    return overLimit.empty();
}

void RSPNode::Release() {
    bLeaf = false;
    nearer = nullptr;
    farther = nullptr;
}

// Searches depth first for a free node that is large enough and puts the rectangle in its top left
// corner. One that finds no place keeps its old cache_u and cache_v.
bool RSPNode::ProcessPack(DynamicRect& rect) {
    if (bLeaf) return false;
    if (nearer) return nearer->ProcessPack(rect) || farther->ProcessPack(rect);

    const RECT& frame = FrameRect;
    const double restX = frame.Width() - rect.Width(), restY = frame.Height() - rect.Height();
    if (restX < 0 || restY < 0) return false;
    rect.cache_u = frame.x1;
    rect.cache_v = frame.y1;
    bLeaf = restX == 0 && restY == 0;
    if (bLeaf) return true;

    // Cut along the longer rest, so that the larger free part stays whole.
    const double x = frame.x1 + rect.Width(), y = frame.y1 + rect.Height();
    nearer = std::make_unique<RSPNode>();
    farther = std::make_unique<RSPNode>();
    // A 30 by 20 rectangle in a 100 by 50 frame leaves 70 and 30, so nearer gets 30 by 30 below it
    // and farther gets 70 by 50 at its right.
    if (restX > restY) {
        nearer->SetFrame(frame.x1, y, x, frame.y2);
        farther->SetFrame(x, frame.y1, frame.x2, frame.y2);
    } else {
        nearer->SetFrame(x, frame.y1, frame.x2, y);
        farther->SetFrame(frame.x1, y, frame.x2, frame.y2);
    }
    return true;
}
