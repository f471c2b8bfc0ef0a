// Cuts a frame into rectangles that don't overlap: what a list of splitters leaves of it, what they cover of
// it, or places for rectangles that are packed into it.
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/RECT.h"

class DynamicRect : public RECT {
public:
    using RECT::RECT;
    DynamicRect(const RECT& rect) : RECT(rect) {}

    void CopyD(const DynamicRect& v) {  // edges and places, no states
        Copy(v);
        cache_u = v.cache_u, cache_v = v.cache_v;
        render_x = v.render_x, render_y = v.render_y;
        screen_offset_x = v.screen_offset_x, screen_offset_y = v.screen_offset_y;
    }

    bool bNoCache = false;            // what lies here changes too often to be kept
    double cache_u = 0, cache_v = 0;  // top left corner inside the packing frame

    // The caller's own notes
    bool bOnFrameAnimation = false, bValid = false, bFree = false;
    int lDynamicAreaState = 0, lAnimationListState = 0;
    double render_x = 0, render_y = 0;
    double screen_offset_x = 0, screen_offset_y = 0;
    std::optional<RECT> update_rect;
};

class RSPNode {
public:
    void SetFrame(double x1, double y1, double x2, double y2) { FrameRect.Set(x1, y1, x2, y2); }

    // Appends the frame less all splitters from `first` on.
    void Process(const std::vector<RECT>& splitters, size_t first, std::vector<RECT>& result) const;

    // Appends what these splitters cover. A piece is bNoCache when all that cover it are.
    void ProcessUnion(const std::vector<DynamicRect>& splitters, size_t first,
                      std::vector<DynamicRect>& result) const;

    // Joins rectangles that lie in one another or side by side, up to one unit apart; with a limit only up to
    // that length. Returns how many went away.
    static int Fusion(std::vector<DynamicRect>& rects, double limit = 0);

    // Packs into a frame of that size. False when some found no place: they are in overLimit then.
    bool Pack(double width, double height, const std::vector<DynamicRect*>& rects,
              std::vector<DynamicRect*>& overLimit);
    bool ProcessPack(DynamicRect& rect);  // one more; false: there is no place for it
    void Release();                       // what was packed; the frame stays

    DynamicRect FrameRect;

private:
    // While packing: a filled node takes nothing more; a split one asks its free parts, `nearer` first.
    bool bLeaf = false;
    std::unique_ptr<RSPNode> nearer, farther;
};
