#include "editor/LevelDetector.h"

#include <algorithm>
#include <cstdlib>

#include "match3/M3BoardEditor.h"
#include "platform/Log.h"

const std::array<LevelDetector::ScanTokenDesc, LevelDetector::kTokensNum> LevelDetector::TokensDesc = {{
    {"token_red.png", 1, 0, 0},
    {"token_green.png", 2, 0, 0},
    {"token_blue.png", 3, 0, 0},
    {"token_yellow.png", 4, 0, 0},
    {"token_rose.png", 5, 0, 0},
    {"token_red_carpet.png", 1, 20, 0},
    {"token_green_carpet.png", 2, 20, 0},
    {"token_blue_carpet.png", 3, 20, 0},
    {"token_yellow_carpet.png", 4, 20, 0},
    {"token_rose_carpet.png", 5, 20, 0},
    {"token_red_chain.png", 1, 0, 34},
    {"token_green_chain.png", 2, 0, 34},
    {"token_blue_chain.png", 3, 0, 34},
    {"token_yellow_chain.png", 4, 0, 34},
    {"token_rose_chain.png", 5, 0, 34},
    {"token_red_carpet_chain.png", 1, 20, 34},
    {"token_green_carpet_chain.png", 2, 20, 34},
    {"token_blue_carpet_chain.png", 3, 20, 34},
    {"token_rose_carpet_chain.png", 5, 20, 34},
    {"token_rocket_h.png", 8, 0, 0},
    {"token_rocket_v.png", 8, 0, 0},
    {"token_rocket_v_var1.png", 8, 0, 0},
    {"token_rocket_h_carpet.png", 8, 20, 0},
    {"token_bomb.png", 9, 0, 0},
    {"token_bomb_carpet.png", 9, 20, 0},
    {"token_sphere.png", 12, 0, 0},
    {"token_sphere_carpet.png", 12, 20, 0},
    {"empty_node.png", 0, 0, 0},
    {"empty_node_carpet.png", 0, 20, 0},
    {"token_avia.png", 67, 0, 0},
    {"token_avia_carpet.png", 67, 20, 0},
    {"token_donut.png", 36, 0, 0},
    {"token_box.png", 1, 0, 30},
    {"token_box2.png", 1, 0, 27},
    {"token_box3.png", 1, 0, 32},
    {"token_cherry_jelly.png", 19, 0, 0},
    {"token_cherry_jelly_var1.png", 19, 0, 0},
    {"token_red_jelly.png", 1, 0, 37},
    {"token_green_jelly.png", 2, 0, 37},
    {"token_blue_jelly.png", 3, 0, 37},
    {"token_yellow_jelly.png", 4, 0, 37},
    {"token_rose_jelly.png", 5, 0, 37},
}};

namespace {

int Difference(uint32_t a, uint32_t b) {
    const auto channel = [&](int shift) { return std::abs(int(a >> shift & 255) - int(b >> shift & 255)); };
    return channel(0) + channel(8) + channel(16);
}

// How unlike a token may be: a mean difference of each colour, over as many pixels as it is wide. The search
// for the grid is stricter than the one for tokens, which also leaves out the edge of the cell.
constexpr int kGridMargin = 0, kGridUnlike = 22 * 3;
constexpr int kTokenMargin = 1, kTokenUnlike = 28 * 3;
// Water looks much like a cell without a token. There are many holes, and such cells only in a falling board.
constexpr int kEmptyUnlike = 8 * 3;

constexpr int kPlaces = 128;  // of the picture that a step of a search looks at

}  // namespace

LevelDetector::Pixels::Pixels(const Bitmap& picture, int width, int height) : width(width), height(height) {
    buffer.reserve(size_t(width) * height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) buffer.push_back(picture.GetPixel(x, y) & 0xFFFFFF);
}

void LevelDetector::SetToken(size_t index, Pixels pixels) {
    lGridStep = std::max({lGridStep, pixels.width, pixels.height});
    tokens[index] = std::move(pixels);
}

void LevelDetector::Process() {
    if (!bDetected && !bGridDetected) DetectGrid();
    if (!bDetected && bGridDetected) DetectByGrid();
}

// --- Comparing

// The colour differences along the middle row, or more than the limit: a token that looks quite different is
// given up after a few pixels. An odd side has two lines in its middle.
int LevelDetector::CompareRow(const Pixels& token, int x, int y, int margin, int limit) const {
    int sum = 0;
    for (int row = token.height / 2; row <= (token.height + 1) / 2 && row < token.height; ++row)
        for (int column = margin; column < token.width - margin; ++column)
            if ((sum += Difference(token.At(column, row), image.At(x + column, y + row))) > limit) return sum;
    return sum;
}

// Those of the middle column added to it.
int LevelDetector::Compare(const Pixels& token, int x, int y, int margin, int limit) const {
    int sum = CompareRow(token, x, y, margin, limit);
    for (int column = token.width / 2; column <= (token.width + 1) / 2 && column < token.width; ++column)
        for (int row = margin; row < token.height - margin && sum <= limit; ++row)
            sum += Difference(token.At(column, row), image.At(x + column, y + row));
    return sum;
}

LevelDetector::TokenScanData* LevelDetector::FindDetected(int x, int y) {
    constexpr int kSamePlace = 32;
    const auto found = std::ranges::find_if(DetectedList, [&](const TokenScanData& entry) {
        return std::abs(entry.x - x) <= kSamePlace && std::abs(entry.y - y) <= kSamePlace;
    });
    return found == DetectedList.end() ? nullptr : &*found;
}

// A place keeps its best match, and of equal ones the last.
void LevelDetector::ScanAddToken(int id, int corval, int x, int y) {
    TokenScanData* known = FindDetected(x, y);
    if (!known) known = &DetectedList.emplace_back(TokenScanData{id, corval, x, y});
    if (corval <= known->corval) *known = {id, corval, x, y};
}

// Compares every place of the area around this one with all tokens, and keeps the best.
void LevelDetector::DetectToken(int x, int y, int area) {
    for (int py = std::max(y - area / 2, 0); py < y + area / 2; ++py)
        for (int px = std::max(x - area / 2, 0); px < x + area / 2; ++px) {
            const TokenScanData* known = FindDetected(px, py);
            for (int id = 0; id < int(tokens.size()); ++id) {
                const Pixels& token = tokens[id];
                if (px + token.width > image.width || py + token.height > image.height) continue;
                const bool bEmpty = TokensDesc[id].dest_id == 0;
                const int unlike = (bEmpty ? kEmptyUnlike : kTokenUnlike) * token.width;
                const int limit = known ? std::min(known->corval, unlike) : unlike;
                const int corval = Compare(token, px, py, kTokenMargin, limit);
                if (corval > limit) continue;
                ScanAddToken(id, corval, px, py);
                known = FindDetected(px, py);
            }
        }
}

// --- The grid

bool LevelDetector::IsTokenAt(int x, int y) const {
    return std::ranges::any_of(tokens, [&](const Pixels& token) {
        const int limit = kGridUnlike * token.width;
        return Compare(token, x, y, kGridMargin, limit) <= limit;
    });
}

// Goes on to the next row where something of this size has no room in this one. False: below the last row.
bool LevelDetector::NextRow(int width, int height, int step) {
    if (lScanX + width > image.width) lScanX = 0, lScanY += step;
    return lScanX + width <= image.width && lScanY + height <= image.height;
}

// Row by row, until the first cell with a token. Cells without one are found, too, but may lie anywhere.
void LevelDetector::DetectGrid() {
    constexpr int kArea = 16;
    for (int i = 0; i < kPlaces; ++i, ++lScanX) {
        bDetected = !NextRow(lGridStep, lGridStep, 1);
        if (bDetected) return;
        if (!IsTokenAt(lScanX, lScanY)) continue;
        DetectToken(lScanX, lScanY, kArea);
        const TokenScanData* found = FindDetected(lScanX, lScanY);
        if (!found || TokensDesc[found->id].dest_id == 0) continue;
        SetGrid(found->x % lGridStep, found->y % lGridStep);
        return;
    }
}

void LevelDetector::SetGrid(int x, int y) {
    for (int gy = y; gy < image.height; gy += lGridStep)
        for (int gx = x; gx < image.width; gx += lGridStep) GridPosList.push_back({gx, gy});
    bGridDetected = true;
}

void LevelDetector::DetectByGrid() {
    constexpr int kArea = 32;
    if (lGridIndex < GridPosList.size()) {
        DetectToken(GridPosList[lGridIndex].x, GridPosList[lGridIndex].y, kArea);
        ++lGridIndex;
    } else {
        bDetected = true;
    }
}

// --- Older ways to search

// The first token that fits is taken, and the search leaps almost a cell.
void LevelDetector::Detect() {
    for (int i = 0; i < kPlaces && !bDetected; ++i, ++lScanX) {
        bDetected = !NextRow(lGridStep, lGridStep, 1);
        for (int id = 0; id < int(tokens.size()) && !bDetected; ++id) {
            const int limit = kGridUnlike * tokens[id].width;
            const int corval = Compare(tokens[id], lScanX, lScanY, kGridMargin, limit);
            if (corval > limit) continue;
            ScanAddToken(id, corval, lScanX, lScanY);
            lScanX += lGridStep - 3;
            bGridDetected = true;
            break;
        }
    }
}

void LevelDetector::Detect_old() {
    constexpr int kStep = 2;
    const Pixels& token = tokens[0];
    const int limit = kGridUnlike * token.width;
    for (int i = 0; i < kPlaces; ++i, lScanX += kStep) {
        if (!NextRow(token.width, token.height, kStep)) lScanX = lScanY = 0;
        if (!NextRow(token.width, token.height, kStep)) return;  // the picture is too small
        const int corval = CompareRow(token, lScanX, lScanY, kGridMargin, limit);
        if (corval <= limit) ScanAddToken(0, corval, lScanX, lScanY);
    }
}

// --- The level

bool LevelDetector::BuildMapDyDetectedData(M3BoardEditor& board) const {
    if (!bGridDetected || DetectedList.empty()) return false;
    const auto cell = [this](int pixels) { return (pixels + lGridStep / 2) / lGridStep; };
    int columns = 0, rows = 0;
    for (const TokenScanData& entry : DetectedList) {
        columns = std::max(columns, cell(entry.x) + 1);
        rows = std::max(rows, cell(entry.y) + 1);
    }
    Trace("map size: " + std::to_string(columns) + "," + std::to_string(rows));
    if (columns > M3BoardEditor::kMaxEdge || rows > M3BoardEditor::kMaxEdge) return false;

    std::vector<const TokenScanData*> found(size_t(columns) * rows);
    for (const TokenScanData& entry : DetectedList) {
        const TokenScanData*& best = found[cell(entry.x) + cell(entry.y) * columns];
        if (!best || entry.corval < best->corval) best = &entry;
    }
    board.map_nodes_x = columns;
    board.map_nodes_y = rows;
    board.BuildMap([&](int node) { return found[node] != nullptr; });
    for (int node = 0; node < int(found.size()); ++node) {
        if (!found[node]) continue;
        const ScanTokenDesc& desc = TokensDesc[found[node]->id];
        if (desc.dest_id != 0) board.MakeToken(desc.dest_id, node);
        if (desc.plate_id != 0) board.MakePlate(desc.plate_id, node);
        if (desc.holder_id != 0) board.MakeHolder(desc.holder_id, node);
    }
    return true;
}
