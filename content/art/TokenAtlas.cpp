// The token atlas: 16 x 8 cells of 64 pixels. What is painted in each stands in the tables of the painters.
#include <algorithm>
#include <set>
#include <stdexcept>

#include "art/Ground.h"
#include "art/PictureJobs.h"
#include "art/Tokens.h"
#include "platform/Bitmap.h"

namespace {

constexpr int kCell = 64;

// The rim of a cell stays clear, or it would show in its neighbours when the atlas is drawn smaller; a glow
// ends softly before it.
Bitmap PaintCell(const PaintedCell& token) {
    Picture picture(kCell, kCell);
    token.paint(picture);
    picture.Keep(picture.Of(Paint([](float x, float y) {
        return Color(1, 1, 1, Smooth(2, 3.2f, std::min({x, y, kCell - x, kCell - y})));
    })));
    return picture.Shrink(kCell, kCell);
}

void MakeAtlas(const ContentPaths& paths) {
    UseArtPackages(paths.packages);
    Bitmap atlas(16 * kCell, 8 * kCell);
    std::set<std::pair<int, int>> taken;
    for (const PaintedCells* tokens :
         {&kColourCells, &kBlastCells, &kBlockerCells, &kCuriosityCells, &kNoveltyCells, &kMarkCells})
        for (const PaintedCell& token : *tokens) {
            const auto [column, row] = token.cell;
            if (!taken.emplace(column, row).second)
                throw std::runtime_error("two tokens are painted in cell (" + std::to_string(column) + ", " +
                                         std::to_string(row) + ")");
            atlas.Copy(PaintCell(token), column * kCell, row * kCell);
        }
    PaintGround(atlas);
    SavePicture(atlas, (paths.data / "interface/tiles35_s.png").string(), true);
}

}  // namespace

void AddTokenAtlas(ContentBuilder& builder) {
    builder.Add({{"interface/tiles35_s.png"},
                 {"art", "package-lock.json", "../src/match3_view/AtlasCells.h"},
                 MakeAtlas});
}
