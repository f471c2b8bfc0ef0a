// A board as players see it, put together from the finished files the way the game does it.
#include <array>
#include <fstream>
#include <iterator>
#include <map>
#include <stdexcept>
#include <string>
#include <vector>

#include "Sheets.h"
#include "art/PictureJobs.h"
#include "match3_view/AtlasCells.h"
#include "platform/Bitmap.h"

namespace {

// The whole file is read before decoding. Bytes that Decode refuses end in an exception with the
// path, so callers get a picture or none of the sheet is drawn.
Bitmap Load(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary);
    const std::vector<char> bytes(std::istreambuf_iterator<char>(file), {});
    auto bitmap = Bitmap::Decode({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()});
    if (!bitmap) throw std::runtime_error("no picture " + path.string());
    return std::move(*bitmap);
}

// Copying the whole to a negative offset brings its pixel (x, y) to the upper left corner of the
// part.
Picture Part(const Bitmap& whole, int x, int y, int width, int height) {
    Bitmap part(width, height);
    part.Copy(whole, -x, -y);
    return Picture(part);
}

// Two letters a cell: what lies there, and what lies under or over it.
const std::vector<std::string> kBoard = {
    "1 2 3 4 5 6 1 2 3 4 ",  //
    "2 5 h 6 3p4p2p5c1c6 ",  //
    "3 1 v 2#5p1P6P3c4j2j",  //
    "__6 2 5 b m d t 1j4j",  //
    "__4 g G k 3b5d6f2 1 ",  //
    "5<2 6 C F 1o2o3@4 6>",  //
    "S s s 4 1 6y2z5 u 3 ",  //
    "s s S s w x 5!T r 1 ",  //
};

// Looked up by the first letter of a cell. A letter that is missing here draws no token: 's' is
// bare ground, while 'S' is ground with a token on it.
const std::map<char, AtlasCell> kTokens = {
    {'1', {0, 0}}, {'2', {1, 0}}, {'3', {2, 0}}, {'4', {3, 0}}, {'5', {5, 0}}, {'6', {6, 0}},
    {'b', {0, 2}}, {'m', {1, 2}}, {'d', {2, 2}}, {'t', {3, 2}}, {'g', {5, 1}}, {'G', {6, 1}},
    {'k', {2, 1}}, {'C', {6, 2}}, {'F', {5, 2}}, {'w', {0, 5}}, {'x', {1, 5}}, {'u', {4, 3}},
    {'T', {8, 3}}, {'S', {6, 3}}, {'r', {7, 3}}, {'h', {0, 1}}, {'v', {1, 1}},
};
const std::map<char, AtlasCell> kPlates = {{'p', {0, 3}}, {'P', {1, 3}}, {'o', {2, 3}}};
// Looked up by the second letter, so 'b' and 'd' don't clash with the tokens of the same letters.
// Plates, covers and marks share that second place: their letters must differ from one another.
const std::map<char, AtlasCell> kCovers = {
    {'c', {0, 4}}, {'j', {1, 4}}, {'b', {2, 4}}, {'d', {3, 4}}, {'f', {4, 4}}};
// A mark may leave its cell: '!' stands in the last row, y = 7, and its middle comes to 7 + 0.5 +
// 0.9 = 8.4 cells, below the board of 8 rows.
struct Mark {
    AtlasCell cell;
    float size, down;  // in cells, from the middle of the marked one
};
const std::map<char, Mark> kMarks = {{'<', {kWayOutCell, 1, -0.5f}},      {'>', {kWayInCell, 1, 0.5f}},
                                     {'!', {kExitCell, 1, 0.9f}},         {'#', {kSelectionCell, 0.96f, 0}},
                                     {'@', {kTransformerCell, 1.25f, 0}}, {'y', {kCloudCell, 1.1f, 0}},
                                     {'z', {kThickCloudCell, 1.1f, 0}}};

class BoardSheet {
public:
    BoardSheet(const std::filesystem::path& data, int width, int height)
        : atlas(Load(data / "interface/tiles35_s.png")),
          back(Load(data / "interface/playback_s.png")),
          screen(float(width), float(height), 1),
          unit(height / 1080.f) {
        // Sizes are given for a screen 1080 high. At 1920 x 1080 a cell has 110 pixels, left is
        // (1920 - 1100 + 208) / 2 = 514 and top is (1080 - 880) / 2 = 100. The 208 moves the board
        // 104 units right of the middle, away from the panel.
        node = 110 * unit;
        left = (width - node * float(kBoard[0].size()) / 2 + 208 * unit) / 2;
        top = (height - node * float(kBoard.size())) / 2;
        const float h = float(height);
        screen.Fill(Vertical({{0, 0x1C8FC6}, {h * 0.5f, 0x0F5E96}, {h, 0x052B4E}}));
    }

    // Paints from back to front, so the order of the steps decides what covers what. The screen is
    // moved out at the end: a sheet can be drawn once.
    Picture Draw(const std::filesystem::path& data) {
        for (int y = 0; y < Rows(); ++y)
            for (int x = 0; x < Columns(); ++x)
                if (IsUsed(x, y)) Put(Part(back, 1, 1, 126, 126), x, y, 1);
        DrawBorder();
        // Plates go down before any token, as they lie under them.
        DrawAll(kPlates, 1, 1);
        for (int y = 0; y < Rows(); ++y)
            for (int x = 0; x < Columns(); ++x) {
                // Ground comes before the token, or it would cover the token of an 'S' cell.
                if (IsGround(x, y)) DrawGround(x, y);
                DrawToken(x, y);
            }
        // Marks have a pass of their own because they reach into neighbouring cells, where tokens
        // drawn later would cover them.
        DrawMarks();
        DrawPanel(data);
        return std::move(screen);
    }

private:
    int Columns() const { return int(kBoard[0].size()) / 2; }
    int Rows() const { return int(kBoard.size()); }
    char Letter(int x, int y, int layer) const { return kBoard[y][x * 2 + layer]; }
    // The range is tested before the letter is read, so callers may ask for neighbours outside the
    // board; those count as unused.
    bool IsUsed(int x, int y) const {
        return x >= 0 && y >= 0 && x < Columns() && y < Rows() && Letter(x, y, 0) != '_';
    }
    bool IsGround(int x, int y) const {
        return IsUsed(x, y) && (Letter(x, y, 0) == 's' || Letter(x, y, 0) == 'S');
    }

    // Takes cells, not pixels, and x and y may be fractions for half and quarter cells. The screen
    // wants the middle of a picture, hence the added 0.5: at 1920 x 1080 cell (0, 0) has its
    // middle at (569, 155).
    void Put(const Picture& picture, float x, float y, float size, float dy = 0) {
        screen.Put(picture, left + (x + 0.5f) * node, top + (y + 0.5f + dy) * node, size * node);
    }
    // Atlas cells are 64 pixels apart; the outermost pixel on each side is left out.
    Picture CellPicture(const AtlasCell& cell) const {
        return Part(atlas, cell.column * 64 + 1, cell.row * 64 + 1, 62, 62);
    }

    // Letters that the map doesn't know are passed over, so covers and marks in the same layer do
    // no harm.
    void DrawAll(const std::map<char, AtlasCell>& cells, int layer, float size) {
        for (int y = 0; y < Rows(); ++y)
            for (int x = 0; x < Columns(); ++x)
                if (const auto found = cells.find(Letter(x, y, layer)); found != cells.end())
                    Put(CellPicture(found->second), float(x), float(y), size);
    }

    void DrawToken(int x, int y) {
        if (const auto token = kTokens.find(Letter(x, y, 0)); token != kTokens.end()) {
            const Picture cell = CellPicture(token->second);
            if (!IsGround(x, y)) {
                // The shadow is the token's own picture tinted black, 3 pixels to the right and
                // down. It must be put before the token. Ground tokens have none and fill the
                // whole cell.
                Picture shadow = cell;
                shadow.Tint(0x000000, 1);
                screen.Put(shadow, left + (x + 0.5f) * node + 3, top + (y + 0.5f) * node + 3, node * 0.96f, 0,
                           0.3f);
            }
            Put(cell, float(x), float(y), IsGround(x, y) ? 1 : 0.96f);
        }
        // Covers come last, over the token, and don't depend on there being one.
        if (const auto cover = kCovers.find(Letter(x, y, 1)); cover != kCovers.end())
            Put(CellPicture(cover->second), float(x), float(y), 0.96f);
    }

    void DrawMarks() {
        for (int y = 0; y < Rows(); ++y)
            for (int x = 0; x < Columns(); ++x)
                if (const auto mark = kMarks.find(Letter(x, y, 1)); mark != kMarks.end())
                    Put(CellPicture(mark->second.cell), float(x), float(y), mark->second.size,
                        mark->second.down);
    }

    // The panel at the left edge, with what the game lays on it
    void DrawPanel(const std::filesystem::path& data) {
        // Despite its name this is the upper edge of the panel, which is 1050 units high and ends
        // at the lower edge of the screen: 30 pixels at a height of 1080.
        const float bottom = screen.Height() - 1050 * unit;
        // x and y are the upper left corner in units, counted from the top of the panel. The
        // picture is first scaled to its width and height, because the screen is told just a
        // width.
        const auto put = [&](const char* name, float x, float y, float width, float height) {
            Bitmap picture = Load(data / "interface" / name);
            const Picture shown(picture.Scaled(int(width * unit), int(height * unit), true));
            screen.Put(shown, (x + width / 2) * unit, bottom + (y + height / 2) * unit, width * unit);
        };
        // Goes before the panel, which covers the part of it below y = 0.
        put("button_panel_updown.png", 8, -30, 150, 150);
        put("leftpanel_4_s.png", 0, 0, 230, 1050);
        for (const auto& [cell, y] : {std::pair{AtlasCell{0, 0}, 60.f}, std::pair{AtlasCell{3, 3}, 225.f}})
            screen.Put(CellPicture(cell), 77 * unit, bottom + (y + 55) * unit, 110 * unit);
        put("playpanel_check.png", 40, 300, 64, 64);
        put("fishka_arrows_s.png", 2, 396, 64, 64);
        put("playpanel_bonus_1.png", 25, 460, 140, 140);
        put("playpanel_bonus_2_a.png", 25, 595, 140, 140);
        put("playpanel_bonus_3.png", 25, 730, 140, 140);
        put("radial_prism_back.png", 25, 865, 140, 140);
        put("prism.png", 60, 900, 70, 70);
    }

    // For each quarter its corner of the cell, then the pieces for: alone, vertical neighbour, horizontal
    // neighbour, both without the diagonal, all.
    void DrawGround(int x, int y) {
        // dx and dy point from the middle of the cell to the quarter and also to the neighbours it
        // is compared with.
        struct Quarter {
            int dx, dy;
            std::array<AtlasCell, 5> pieces;
        };
        // These count pieces of 32 pixels, half an atlas cell, from the left end of the ground
        // cells.
        static const Quarter quarters[] = {
            {-1, -1, {{{1, 0}, {1, 1}, {3, 0}, {3, 1}, {0, 0}}}},
            {1, -1, {{{2, 0}, {2, 2}, {3, 0}, {3, 2}, {2, 1}}}},
            {1, 1, {{{0, 2}, {2, 2}, {0, 3}, {2, 3}, {1, 2}}}},
            {-1, 1, {{{0, 1}, {1, 1}, {0, 3}, {1, 3}, {3, 3}}}},
        };
        const bool isLeft = IsGround(x - 1, y), isRight = IsGround(x + 1, y), isUp = IsGround(x, y - 1),
                   isDown = IsGround(x, y + 1);
        for (const Quarter& quarter : quarters) {
            const bool vertical = IsGround(x, y + quarter.dy), horizontal = IsGround(x + quarter.dx, y);
            // The diagonal matters just when both neighbours are ground. In cell (2, 7) the upper
            // right quarter has ground above and to the right, but not at (3, 6), and takes piece
            // 3; the upper left quarter has all three and takes 4.
            const int around = !vertical && !horizontal                   ? 0
                               : !horizontal                              ? 1
                               : !vertical                                ? 2
                               : IsGround(x + quarter.dx, y + quarter.dy) ? 4
                                                                          : 3;
            AtlasCell piece = quarter.pieces[around];
            // Along an upper edge some pieces of the table are replaced, depending on both sides.
            // Cell (0, 6) has ground to the right but not to the left: its upper right quarter
            // becomes {5, 3} instead of {3, 0}. Cell (1, 6) has both and gets {6, 3} and {4, 3}.
            if (quarter.dy < 0 && !isUp) {
                if (quarter.dx > 0 && !isLeft) piece = isRight ? AtlasCell{5, 3} : AtlasCell{6, 2};
                if (isLeft && isRight) piece = quarter.dx < 0 ? AtlasCell{6, 3} : AtlasCell{4, 3};
            }
            if (quarter.dy > 0 && !isDown && isLeft && isRight && quarter.dx < 0) piece = {7, 2};
            // The middle of a quarter is a quarter cell off the middle of its cell. The extra 1.5
            // pixels make neighbouring pieces overlap, so no gap shows between them.
            Put(Part(atlas, kGroundCells.column * 64 + piece.column * 32, piece.row * 32, 32, 32),
                x + quarter.dx * 0.25f, y + quarter.dy * 0.25f, 0.5f + 1.5f / node);
        }
    }

    // Half cells around the board; the number of a piece has a bit for each of its corners that touches it.
    void DrawBorder() {
        // Half cells are counted from 1 on the board; 0 is the ring outside. The test i > 0 is
        // needed because (0 - 1) / 2 is 0 in C++ and would pass for the first column.
        const auto used = [&](int i, int j) { return i > 0 && j > 0 && IsUsed((i - 1) / 2, (j - 1) / 2); };
        for (int j = 0; j < 2 * Rows() + 2; ++j)
            for (int i = 0; i < 2 * Columns() + 2; ++i) {
                if (used(i, j)) continue;
                // A corner touches the board if one of the other three half cells that meet there
                // is used. At i = 0, j = 0 just the lower right one is, which gives 1; at i = 1, j
                // = 0 both lower corners touch, which gives 3.
                const int code = (used(i + 1, j) || used(i + 1, j + 1) || used(i, j + 1) ? 1 : 0) |
                                 (used(i - 1, j) || used(i - 1, j + 1) || used(i, j + 1) ? 2 : 0) |
                                 (used(i, j - 1) || used(i + 1, j - 1) || used(i + 1, j) ? 4 : 0) |
                                 (used(i - 1, j) || used(i - 1, j - 1) || used(i, j - 1) ? 8 : 0);
                // Number 0 in the picture is the cell itself, and PaintBoardBack stops at 14.
                if (code == 0 || code == 15) continue;
                Put(Part(back, code % 4 * 128 + 2, code / 4 * 128 + 2, 126, 126), (i - 1) * 0.5f - 0.25f,
                    (j - 1) * 0.5f - 0.25f, 0.5f);
            }
    }

    Bitmap atlas, back;
    Picture screen;
    // Pixels per unit, pixels per cell, and the upper left corner of the board in pixels.
    float unit, node, left, top;
};

}  // namespace

static void Save(const Picture& picture, const std::filesystem::path& path) {
    SavePicture(picture.Shrink(int(picture.Width()), int(picture.Height())), path.string(), false);
}

// Reads the finished pictures from data, so they must have been written before. The smaller board
// is kept because it is saved twice, the second time as SeenWithoutGreen gives it.
void DrawBoardSheets(const std::filesystem::path& data, const std::filesystem::path& folder) {
    Save(BoardSheet(data, 1920, 1080).Draw(data), folder / "board-1920.png");
    Picture small = BoardSheet(data, 1024, 600).Draw(data);
    Save(small, folder / "board-1024.png");
    Save(small.SeenWithoutGreen(), folder / "board-weak-colours.png");

    const Bitmap atlas = Load(data / "interface/tiles35_s.png");
    Picture enlarged(2048, 1024, 1);
    enlarged.Fill(Color(0x0C4468)).Put(Picture(atlas), 1024, 512, 2048);
    Save(enlarged, folder / "atlas.png");
}
