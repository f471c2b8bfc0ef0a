/*
 * Draws many levels as small pictures on one sheet, side by side in equal fields, and saves it as
 * PNG. For each level a record is read, its field is chosen from its place in the list, and then
 * title, board and contents are painted in layers from the bottom up. Most pictures are cut from
 * one shared atlas, while large objects load their own. One sheet shows the first levels, a second
 * one samples chapters farther on.
 */
#include <cairo.h>

#include <algorithm>

#include "Sheets.h"
#include "check/DataFolder.h"
#include "levels/LevelRecord.h"
#include "match3_view/AtlasCells.h"

namespace {

// Width and height of one picture in the atlas, in its pixels.
constexpr int kAtlasCell = 64;

// With a cell of 26 pixels a field is 338 wide and 273 high. The board starts one cell below the
// top of its field, which leaves room for the title.
struct Layout {
    int cell;     // pixels
    int columns;  // levels side by side
    int FieldWidth() const { return 13 * cell; }
    int FieldHeight() const { return 10 * cell + cell / 2; }
};

class LevelSheet {
public:
    // The number of rows is rounded up: 60 levels in 6 columns need 10 rows, 61 need 11. `data` is
    // kept as a reference and has to outlive the sheet.
    LevelSheet(const DataFolder& data, const Layout& layout, int levels)
        : data(data),
          layout(layout),
          atlas(cairo_image_surface_create_from_png((data.data / "interface/tiles35_s.png").c_str())),
          sheet(cairo_image_surface_create(
              CAIRO_FORMAT_RGB24, layout.columns * layout.FieldWidth(),
              (levels + layout.columns - 1) / layout.columns * layout.FieldHeight())),
          cairo(cairo_create(sheet)) {
        cairo_set_source_rgb(cairo, 0.05, 0.3, 0.55);
        cairo_paint(cairo);
    }
    ~LevelSheet() {
        cairo_destroy(cairo);
        cairo_surface_destroy(sheet);
        cairo_surface_destroy(atlas);
    }

    // Sets left, top and width first, because the other drawing methods place everything by them.
    // After that the order is that of the layers: what is drawn later covers what came before.
    void Draw(const LevelRecord& level, int place) {
        // Place 7 with 6 columns and cells of 26 pixels is column 1, row 1: left = 338 + 6.5 and
        // top = 273 + 26.
        left = place % layout.columns * layout.FieldWidth() + layout.cell / 4.0;
        top = place / layout.columns * layout.FieldHeight() + layout.cell;
        width = level.width;
        DrawTitle(level);
        for (int cell = 0; cell < level.Size(); ++cell)
            if (level.IsUsed(cell)) DrawBack(cell);
        // The value of a card packs its size into two digits: 23 is 2 columns wide and 3 rows
        // high.
        for (const auto& card : level.cards) DrawFrame(card.cell, card.value / 10, card.value % 10);
        for (const auto& plate : level.plates) DrawToken(plate.cell, plate.value);
        for (const auto& object : level.objects) DrawObject(object);
        // Reads a token for each cell of the board, used or not, so the list must be at least as
        // long as the board.
        for (int cell = 0; cell < level.Size(); ++cell) DrawToken(cell, level.tokens[cell]);
        for (const auto& holder : level.holders) DrawToken(holder.cell, holder.value);
        for (const auto& cloud : level.clouds)
            DrawMark(cloud.cell, cloud.value ? kThickCloudCell : kCloudCell, 0);
        for (int cell : level.transformNodes) DrawMark(cell, kTransformerCell, 0);
        // Moved down by 0.7 of a cell, so that the mark hangs over the lower edge and the token
        // stays visible.
        for (int cell : level.exits) DrawMark(cell, kExitCell, 0.7);
        // The way out sits on the upper edge of its cell and the way in on the lower edge of its
        // own.
        for (const auto& teleport : level.teleports) {
            DrawMark(teleport.exit, kWayOutCell, -0.5);
            DrawMark(teleport.entrance, kWayInCell, 0.5);
        }
        for (const auto& bar : level.bars) DrawBar(bar);
    }

    void Save(const std::filesystem::path& file) { cairo_surface_write_to_png(sheet, file.c_str()); }

private:
    // Cells are numbered row by row. On a board 9 wide, cell 20 is column 2, row 2; the division
    // has to stay one of integers to give whole rows.
    double X(int cell) const { return left + cell % width * layout.cell; }
    double Y(int cell) const { return top + cell / width * layout.cell; }

    // Number, turns and goals
    void DrawTitle(const LevelRecord& level) {
        const bool isTimed = level.fields.Flag("time_level");
        const double size = layout.cell * 0.62;
        const std::string title =
            std::to_string(level.id) + ":  " + level.fields.Text("turns") + (isTimed ? " s" : "");
        cairo_set_source_rgb(cairo, 1, 1, isTimed ? 0.4 : 1);
        cairo_set_font_size(cairo, size);
        // A pen position that DrawText and DrawSign take by reference and move on, so each part
        // begins where the last one ended.
        double x = left;
        DrawText(x, title);
        for (const std::string goal : {"task1", "task2"})
            DrawSign(x, level.fields.Int(goal + "_id"), level.fields.Text(goal));
        DrawSign(x, level.fields.Int("item_drop_id"), "↓");
        DrawSign(x, level.fields.Int("extra_token_id"), "+");
    }

    // An id without a token draws nothing and leaves x alone, so a level with a single goal gets
    // no gap in its title.
    void DrawSign(double& x, int id, const std::string& text) {
        const ItemDesc* token = FindPicture(id);
        if (!token) return;
        const double size = layout.cell * 0.62;
        // The picture ends just above the board, and from 0.6 to 1.9 sizes right of the pen; the
        // step of 2 sizes then clears it.
        DrawAt(x + size * 0.6, top - size * 1.35, token->Int("pos_u"), token->Int("pos_v"), size * 1.3);
        x += size * 2;
        DrawText(x, text);
    }

    void DrawText(double& x, const std::string& text) {
        cairo_text_extents_t extents;
        cairo_text_extents(cairo, text.c_str(), &extents);
        cairo_move_to(cairo, x, top - layout.cell * 0.25);
        cairo_show_text(cairo, text.c_str());
        // The advance, unlike the width of the ink, includes spaces at the end.
        x += extents.x_advance;
    }

    void DrawBack(int cell) {
        // Half a pixel is left free on each side, which shows as a thin grid between neighbours.
        cairo_set_source_rgba(cairo, 0, 0.08, 0.2, 0.6);
        cairo_rectangle(cairo, X(cell) + 0.5, Y(cell) + 0.5, layout.cell - 1, layout.cell - 1);
        cairo_fill(cairo);
    }

    void DrawFrame(int cell, int columns, int rows) {
        cairo_set_source_rgb(cairo, 1, 0.75, 0.2);
        cairo_set_line_width(cairo, layout.cell * 0.15);
        cairo_rectangle(cairo, X(cell), Y(cell), columns * layout.cell, rows * layout.cell);
        cairo_stroke(cairo);
    }

    void DrawObject(const LevelRecord::Thing& object) {
        const ItemDesc* desc = data.FindToken(object.value);
        if (!desc) return;
        // A token without a size, or with 0, takes one cell.
        const int columns = std::max(desc->Int("size_x"), 1), rows = std::max(desc->Int("size_y"), 1);
        cairo_surface_t* picture =
            cairo_image_surface_create_from_png((data.data / desc->Text("image")).c_str());
        // A picture that can't be loaded has width 0 in Cairo; the maximum keeps the division
        // defined. The width alone sets the scale, so proportions are kept and a picture too high
        // for its rows is cut off by the clip.
        const double scale =
            double(columns * layout.cell) / std::max(cairo_image_surface_get_width(picture), 1);
        cairo_save(cairo);
        cairo_translate(cairo, X(object.cell), Y(object.cell));
        // Clipped before scaling, while the units are still pixels of the sheet.
        cairo_rectangle(cairo, 0, 0, columns * layout.cell, rows * layout.cell);
        cairo_clip(cairo);
        cairo_scale(cairo, scale, scale);
        cairo_set_source_surface(cairo, picture, 0, 0);
        cairo_paint(cairo);
        // Takes back the shift, clip and scale together; otherwise the next drawing would inherit
        // them.
        cairo_restore(cairo);
        cairo_surface_destroy(picture);
    }

    void DrawBar(const LevelRecord::Bar& bar) {
        cairo_set_source_rgb(cairo, 1, 0.85, 0.5);
        // A bar lies centred on the border between two cells, half its thickness on either side.
        const double thick = layout.cell * 0.16;
        if (bar.isLeft) cairo_rectangle(cairo, X(bar.cell) - thick / 2, Y(bar.cell), thick, layout.cell);
        if (bar.isUpper) cairo_rectangle(cairo, X(bar.cell), Y(bar.cell) - thick / 2, layout.cell, thick);
        cairo_fill(cairo);
    }

    // A token with a "comp0" is shown by the token that this field names. The result may be null,
    // which callers have to check.
    const ItemDesc* FindPicture(int id) const {
        const ItemDesc* token = data.FindToken(id);
        return token && token->Has("comp0") ? data.FindToken(token->Int("comp0")) : token;  // one of several
    }

    void DrawToken(int cell, int id) {
        if (const ItemDesc* token = FindPicture(id))
            DrawAt(X(cell), Y(cell), token->Int("pos_u"), token->Int("pos_v"), layout.cell);
    }

    // `down` is in cells, and negative values move the mark up.
    void DrawMark(int cell, const AtlasCell& mark, double down) {
        DrawAt(X(cell), Y(cell) + down * layout.cell, mark.column, mark.row, layout.cell);
    }

    void DrawAt(double x, double y, int u, int v, double size) {
        cairo_save(cairo);
        cairo_translate(cairo, x, y);
        cairo_scale(cairo, size / kAtlasCell, size / kAtlasCell);
        cairo_rectangle(cairo, 0, 0, kAtlasCell, kAtlasCell);
        cairo_clip(cairo);
        // Shifts the atlas until the wanted picture lies at the origin: u = 3, v = 2 moves it by
        // -192 and -128. The clip above, set in atlas pixels after scaling, keeps its neighbours
        // out.
        cairo_set_source_surface(cairo, atlas, -u * kAtlasCell, -v * kAtlasCell);
        cairo_paint(cairo);
        cairo_restore(cairo);
    }

    const DataFolder& data;
    const Layout layout;
    cairo_surface_t *atlas, *sheet;
    cairo_t* cairo;
    // These belong to the level being drawn; Draw sets them anew each time.
    double left = 0, top = 0;
    int width = 0;
};

void DrawLevels(const DataFolder& data, const Layout& layout, const std::vector<const ItemDesc*>& levels,
                const std::filesystem::path& file) {
    LevelSheet sheet(data, layout, int(levels.size()));
    // The record refers to the item it was read from and is needed only during this call.
    for (size_t i = 0; i < levels.size(); ++i) sheet.Draw(LevelRecord(*levels[i]), int(i));
    sheet.Save(file);
}

}  // namespace

void DrawLevelSheets(const DataFolder& data, const std::filesystem::path& folder) {
    constexpr size_t kFirst = 60, kChapter = 20, kChapters = 15;
    const auto levels = data.OfClass("level");
    DrawLevels(data, {26, 6}, {levels.begin(), levels.begin() + std::min(kFirst, levels.size())},
               folder / "levels.png");
    // Whole chapters, ever farther apart
    std::vector<const ItemDesc*> chosen;
    for (size_t i = 0; i < kChapters; ++i) {
        // An index into the list, not an id. It grows as 60, 100, 180, 300 up to 4260, so the
        // first block follows straight after the first sheet.
        const size_t begin = (3 + i + i * i) * kChapter;
        // A chapter that begins past the last level adds nothing, and one that is cut short adds
        // what there is.
        for (size_t level = begin; level < std::min(begin + kChapter, levels.size()); ++level)
            chosen.push_back(levels[level]);
    }
    DrawLevels(data, {20, 10}, chosen, folder / "levels-far.png");
}
