#include "engine/RSPNode.h"

void RSPNode::Process(const std::vector<RECT>& splitters, size_t first, std::vector<RECT>& result) const {
    const RECT& frame = FrameRect;
    while (first < splitters.size() && !frame.Cross(splitters[first])) ++first;
    if (first == splitters.size()) {
        result.push_back(frame);
        return;
    }
    const RECT& s = splitters[first];
    const auto process = [&](const RECT& part) {
        RSPNode node;
        node.FrameRect = part;
        node.Process(splitters, first + 1, result);
    };
    // The parts at the sides take the full height, those above and below only the width of the splitter.
    const double left = std::max(s.x1, frame.x1), right = std::min(s.x2, frame.x2);
    if (s.x1 > frame.x1) process({frame.x1, frame.y1, s.x1, frame.y2});
    if (s.x2 < frame.x2) process({s.x2, frame.y1, frame.x2, frame.y2});
    if (s.y1 > frame.y1) process({left, frame.y1, right, s.y1});
    if (s.y2 < frame.y2) process({left, s.y2, right, frame.y2});
}

bool RSPNode::Pack(double width, double height, const std::vector<DynamicRect*>& rects,
                   std::vector<DynamicRect*>& overLimit) {
    *this = RSPNode();
    SetFrame(0, 0, width, height);
    overLimit.clear();
    for (DynamicRect* rect : rects)
        if (!ProcessPack(*rect)) overLimit.push_back(rect);
    return overLimit.empty();
}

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
    if (restX > restY) {
        nearer->SetFrame(frame.x1, y, x, frame.y2);
        farther->SetFrame(x, frame.y1, frame.x2, frame.y2);
    } else {
        nearer->SetFrame(x, frame.y1, frame.x2, y);
        farther->SetFrame(frame.x1, y, frame.x2, frame.y2);
    }
    return true;
}
