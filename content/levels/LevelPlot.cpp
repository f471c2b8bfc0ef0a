// All levels at a glance: how often an automatic player wins them, and where each thing is met.
#include <cairo.h>

#include <algorithm>
#include <array>

#include "Sheets.h"
#include "levels/LevelPlan.h"
#include "levels/LevelRecord.h"
#include "levels/LevelThings.h"

namespace {

// In pixels. kTop is the margin above the chart and also the gap between the chart and the rows.
constexpr double kLeft = 130, kWidth = 1300, kTop = 30, kHeight = 400, kRow = 22;

// Owns the picture and its context, draws the chart of shares above and the rows of things below
// it, and writes nothing to disk until Save.
class LevelPlot {
public:
    LevelPlot(int rows, int lastLevel)
        : lastLevel(lastLevel),
          sheet(cairo_image_surface_create(CAIRO_FORMAT_RGB24, int(kLeft + kWidth) + 20,
                                           int(kTop * 3 + kHeight + rows * kRow))),
          cairo(cairo_create(sheet)) {
        cairo_set_source_rgb(cairo, 0.03, 0.12, 0.22);
        cairo_paint(cairo);
        cairo_set_font_size(cairo, 14);
    }
    ~LevelPlot() {
        cairo_destroy(cairo);
        cairo_surface_destroy(sheet);
    }
    void Save(const std::filesystem::path& file) { cairo_surface_write_to_png(sheet, file.c_str()); }

    // Dots for the levels, and a line for the mean of fifty
    void DrawShares(const std::vector<LevelFigures>& levels) {
        // Grid lines at 0, 25, 50, 75 and 100 percent, drawn first so that the dots lie on top.
        for (int percent = 0; percent <= 100; percent += 25) {
            Text(kLeft - 50, Y(percent / 100.0) + 5, std::to_string(percent) + " %");
            Bar(kLeft, Y(percent / 100.0), kWidth, 1, {1, 1, 1, 0.2});
        }
        for (const LevelFigures& level : levels) Bar(X(level.id), Y(level.won), 2, 2, {0.5, 0.9, 1, 0.6});
        constexpr size_t kMean = 50;
        double sum = 0;
        for (size_t i = 0; i < levels.size(); ++i) {
            // A sliding window: once fifty levels are in, the oldest leaves as a new one enters,
            // so the sum needn't be added up again.
            sum += levels[i].won - (i >= kMean ? levels[i - kMean].won : 0);
            // The mean stands at the middle of its window: at i = 60 it covers the indexes 11 to
            // 60, and its mark goes to the place of levels[35].
            if (i >= kMean) Bar(X(levels[i - kMean / 2].id), Y(sum / kMean), 2, 3, {1, 0.8, 0.2, 1});
        }
    }

    // How dense a thing is: of each twenty levels the part that has it
    void DrawThing(int row, const std::string& name, const std::vector<int>& levelsWithIt) {
        constexpr int kBlock = 20;
        const double y = kTop * 2 + kHeight + row * kRow;
        Text(10, y + 14, name);
        // Ids have to start at 1 and stay within these blocks. With 100 levels there are six, and
        // id 100 falls into the fifth: (100 - 1) / 20 = 4.
        std::vector<int> counts(lastLevel / kBlock + 1);
        for (const int id : levelsWithIt) ++counts[(id - 1) / kBlock];
        // Half a block is enough for full colour: 5 levels of 20 give an opacity of 0.5, 10 or
        // more give 1. The extra half pixel of width closes the seams between blocks.
        for (size_t i = 0; i < counts.size(); ++i)
            Bar(X(int(i) * kBlock), y, kWidth * kBlock / lastLevel + 0.5, kRow - 4,
                {0.4, 1, 0.6, std::min(1.0, counts[i] * 2.0 / kBlock)});
    }

private:
    double X(int id) const { return kLeft + kWidth * id / lastLevel; }
    // Cairo counts y downwards, so a share of 1 lies at the top edge and 0.5 at 30 + 400 * 0.5 =
    // 230.
    static double Y(double share) { return kTop + kHeight * (1 - share); }
    void Bar(double x, double y, double width, double height, const std::array<double, 4>& color) {
        cairo_set_source_rgba(cairo, color[0], color[1], color[2], color[3]);
        cairo_rectangle(cairo, x, y, width, height);
        cairo_fill(cairo);
    }
    void Text(double x, double y, const std::string& text) {
        cairo_set_source_rgb(cairo, 1, 1, 1);
        cairo_move_to(cairo, x, y);
        cairo_show_text(cairo, text.c_str());
    }

    const int lastLevel;
    cairo_surface_t* sheet;
    cairo_t* cairo;
};

// Looks in the list of the record that belongs to the thing's layer. The strong form counts as the
// same thing; a `strong` of 0 means there is none and must not match.
bool HasThing(const LevelRecord& level, const LevelThing& thing) {
    const auto has = [&](const std::vector<LevelRecord::Thing>& things) {
        return std::any_of(things.begin(), things.end(), [&](const auto& other) {
            return other.value == thing.id || (thing.strong && other.value == thing.strong);
        });
    };
    switch (thing.layer) {
        case LevelThing::kCover:
            return has(level.holders);
        case LevelThing::kPlate:
            // Plates in a level with pictures are left out here; such a level counts for the
            // pictures instead.
            return level.cards.empty() && has(level.plates);
        case LevelThing::kCloud:
            return !level.clouds.empty();
        case LevelThing::kPicture:
            return !level.cards.empty();
        case LevelThing::kObject:
            return has(level.objects);
        default:
            return std::any_of(level.tokens.begin(), level.tokens.end(), [&](int token) {
                return token == thing.id || (thing.strong && token == thing.strong);
            });
    }
}

}  // namespace

void DrawLevelPlot(const DataFolder& data, const std::vector<LevelFigures>& figures,
                   const std::filesystem::path& file) {
    const auto levels = data.OfClass("level");
    // A row for each thing and each idea, and one for the clock. The number of levels is at least
    // 1 because X divides by it.
    LevelPlot plot(LevelThing::kCount + int(std::size(LevelIdea::kAll)) + 1, std::max(int(levels.size()), 1));
    plot.DrawShares(figures);
    const auto draw = [&](int row, const char* name, const auto& isIn) {
        std::vector<int> ids;
        for (const ItemDesc* level : levels)
            if (isIn(LevelRecord(*level))) ids.push_back(level->Int("id"));
        plot.DrawThing(row, name, ids);
    };
    int row = 0;
    for (const LevelThing& thing : LevelThing::kAll)
        draw(row++, thing.name, [&](const LevelRecord& level) { return HasThing(level, thing); });
    // A plan comes out the same for the same id, so it can be made again here; drawn levels have
    // none. Comparing addresses works because a plan points into LevelIdea::kAll itself.
    const auto plannedIdea = [&](int id) { return IsDrawn(data.content, id) ? nullptr : LevelPlan(id).idea; };
    for (const LevelIdea& idea : LevelIdea::kAll)
        draw(row++, idea.name, [&](const LevelRecord& level) { return plannedIdea(level.id) == &idea; });
    draw(row++, "on the clock", [](const LevelRecord& level) { return level.fields.Flag("time_level"); });
    plot.Save(file);
}
