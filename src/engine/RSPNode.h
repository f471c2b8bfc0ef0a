// Cuts a frame into rectangles that don't overlap: what is left of it beside a list of splitters, or places
// for a list of rectangles that are packed into it.
#pragma once

#include <memory>
#include <vector>

#include "engine/RECT.h"

// A rectangle to be packed, and where it was put.
class DynamicRect : public RECT {
public:
    using RECT::RECT;
    double cache_u = 0, cache_v = 0;  // top left corner inside the packing frame
    int lAnimationListState = 0;      // the caller's number for it
};

class RSPNode {
public:
    void SetFrame(double x1, double y1, double x2, double y2) { FrameRect.Set(x1, y1, x2, y2); }

    // Appends the frame less all splitters from `first` on.
    void Process(const std::vector<RECT>& splitters, size_t first, std::vector<RECT>& result) const;

    // Packs into a frame of that size. False when some found no place: they are in overLimit then.
    bool Pack(double width, double height, const std::vector<DynamicRect*>& rects,
              std::vector<DynamicRect*>& overLimit);

private:
    bool ProcessPack(DynamicRect& rect);

    RECT FrameRect;
    // While packing: a filled node takes nothing more; a split one asks its free parts, `nearer` first.
    bool bLeaf = false;
    std::unique_ptr<RSPNode> nearer, farther;
};
