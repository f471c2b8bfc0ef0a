#include <cairo.h>

#include <algorithm>

#include "Sheets.h"
#include "check/DataFolder.h"
#include "levels/LevelRecord.h"

namespace {

constexpr int kAtlasCell = 64;
constexpr int kCell = 40;
constexpr int kColumns = 4;
constexpr int kLevelsMax = 24;
constexpr int kFieldWidth = 13 * kCell, kFieldHeight = 11 * kCell;

class LevelSheet {
public:
    LevelSheet(const DataFolder& data, int levels)
        : data(data),
          atlas(cairo_image_surface_create_from_png((data.data / "interface/tiles35_s.png").c_str())),
          sheet(cairo_image_surface_create(CAIRO_FORMAT_RGB24, kColumns * kFieldWidth,
                                           (levels + kColumns - 1) / kColumns * kFieldHeight)),
          cairo(cairo_create(sheet)) {
        cairo_set_source_rgb(cairo, 0.05, 0.3, 0.55);
        cairo_paint(cairo);
    }
    ~LevelSheet() {
        cairo_destroy(cairo);
        cairo_surface_destroy(sheet);
        cairo_surface_destroy(atlas);
    }

    void Draw(const LevelRecord& level, int place) {
        left = place % kColumns * kFieldWidth + kCell / 2;
        top = place / kColumns * kFieldHeight + kCell;
        width = level.width;
        DrawTitle(level);
        for (int cell = 0; cell < level.Size(); ++cell)
            if (level.IsUsed(cell)) DrawBack(cell);
        for (const auto& plate : level.plates) DrawToken(plate.cell, plate.value);
        for (int cell = 0; cell < level.Size(); ++cell) DrawToken(cell, level.tokens[cell]);
        for (const auto& holder : level.holders) DrawToken(holder.cell, holder.value);
        for (int cell : level.exits) DrawAtlasCell(cell, 4, 2, 0.5);
    }

    void Save(const std::filesystem::path& file) { cairo_surface_write_to_png(sheet, file.c_str()); }

private:
    void DrawTitle(const LevelRecord& level) {
        const std::string title = "Level " + std::to_string(level.id) + "   " + level.fields.Text("turns") +
                                  " moves   goal " + level.fields.Text("task1") + " x";
        cairo_set_source_rgb(cairo, 1, 1, 1);
        cairo_set_font_size(cairo, 18);
        cairo_move_to(cairo, left, top - 12);
        cairo_show_text(cairo, title.c_str());
        for (const char* goal : {"task1_id", "task2_id"}) DrawGoal(level.fields.Int(goal), goal[4] - '1');
    }

    void DrawGoal(int id, int number) {
        const ItemDesc* token = data.FindToken(id);
        if (token) DrawAt(left + 290 + number * 36, top - 32, token->Int("pos_u"), token->Int("pos_v"), 0.5);
    }

    void DrawBack(int cell) {
        cairo_set_source_rgba(cairo, 0, 0.08, 0.2, 0.6);
        cairo_rectangle(cairo, left + cell % width * kCell + 1, top + cell / width * kCell + 1, kCell - 2,
                        kCell - 2);
        cairo_fill(cairo);
    }

    void DrawToken(int cell, int id) {
        if (const ItemDesc* token = data.FindToken(id))
            DrawAtlasCell(cell, token->Int("pos_u"), token->Int("pos_v"), double(kCell) / kAtlasCell);
    }

    void DrawAtlasCell(int cell, int u, int v, double scale) {
        DrawAt(left + cell % width * kCell, top + cell / width * kCell, u, v, scale);
    }

    void DrawAt(double x, double y, int u, int v, double scale) {
        cairo_save(cairo);
        cairo_translate(cairo, x, y);
        cairo_scale(cairo, scale, scale);
        cairo_rectangle(cairo, 0, 0, kAtlasCell, kAtlasCell);
        cairo_clip(cairo);
        cairo_set_source_surface(cairo, atlas, -u * kAtlasCell, -v * kAtlasCell);
        cairo_paint(cairo);
        cairo_restore(cairo);
    }

    const DataFolder& data;
    cairo_surface_t *atlas, *sheet;
    cairo_t* cairo;
    int left = 0, top = 0, width = 0;
};

}  // namespace

void DrawLevelSheet(const std::filesystem::path& content, const std::filesystem::path& data,
                    const std::filesystem::path& file) {
    const DataFolder folder(content, data);
    const auto levels = folder.OfClass("level");
    const int count = std::min(int(levels.size()), kLevelsMax);
    LevelSheet sheet(folder, count);
    for (int i = 0; i < count; ++i) sheet.Draw(LevelRecord(*levels[i]), i);
    sheet.Save(file);
}
