// Finds out which level a picture of a board shows. It knows small pictures of tokens, each a whole cell:
// where the first of them is found, the grid begins, and then every cell of the grid is compared with all of
// them. That takes long, so it is done in steps, one for each frame.
//
//     for (...) detector.SetToken(i, pixels);          // all of TokensDesc
//     detector.SetLevelImage(pixels);                  // only the board, with cells of the same size
//     while (!detector.bDetected) detector.Process();
//     detector.BuildMapDyDetectedData(board);
#pragma once

#include <array>
#include <cstdint>
#include <string_view>
#include <vector>

#include "platform/Bitmap.h"

class M3BoardEditor;

class LevelDetector {
public:
    // What is known, and what it stands for; 0: nothing
    struct ScanTokenDesc {
        std::string_view picture;
        int dest_id, plate_id, holder_id;
    };
    static constexpr size_t kTokensNum = 42;
    static const std::array<ScanTokenDesc, kTokensNum> TokensDesc;

    struct Pixels {
        Pixels() = default;
        Pixels(const Bitmap& picture, int width, int height);  // its upper left part

        uint32_t At(int x, int y) const { return buffer[size_t(y) * width + x]; }
        int width = 0, height = 0;
        std::vector<uint32_t> buffer;  // 0xRRGGBB, row by row
    };
    void SetToken(size_t index, Pixels pixels);
    void SetLevelImage(Pixels pixels) { image = std::move(pixels); }

    void Process();
    bool bDetected = false;  // done; there may be nothing

    // Two older ways to search, to compare with, each a step of it. Both go over the whole picture without a
    // grid; the second one knows only the first token and begins again at the end.
    void Detect();
    void Detect_old();

    // Makes the board anew as the picture shows it: cells, tokens, plates and covers. Everything else of the
    // level stays. False, and the board as it was, when the picture shows no board.
    bool BuildMapDyDetectedData(M3BoardEditor& board) const;

    // How far it is
    struct TokenScanData {
        int id;      // in TokensDesc
        int corval;  // sum of the colour differences
        int x, y;    // of its upper left corner in the picture
    };
    std::vector<TokenScanData> DetectedList;  // the best match at each place
    struct GridPos {
        int x, y;
    };
    std::vector<GridPos> GridPosList;
    bool bGridDetected = false;
    int lScanX = 0, lScanY = 0;  // where the search for the first token goes on
    int lGridStep = 0;           // edge of a cell in pixels

private:
    void DetectGrid();
    void DetectByGrid();
    void DetectToken(int x, int y, int area);
    bool IsTokenAt(int x, int y) const;
    void SetGrid(int x, int y);
    bool NextRow(int width, int height, int step);
    TokenScanData* FindDetected(int x, int y);
    void ScanAddToken(int id, int corval, int x, int y);
    int CompareRow(const Pixels& token, int x, int y, int margin, int limit) const;
    int Compare(const Pixels& token, int x, int y, int margin, int limit) const;

    std::array<Pixels, kTokensNum> tokens;
    Pixels image;
    size_t lGridIndex = 0;  // next in GridPosList
};
