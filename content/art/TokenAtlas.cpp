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
Bitmap PaintCell(const AtlasCell& cell) {
    Picture picture(kCell, kCell);
    cell.paint(picture);
    picture.Keep(picture.Of(Paint([](float x, float y) {
        return Color(1, 1, 1, Smooth(2, 3.2f, std::min({x, y, kCell - x, kCell - y})));
    })));
    return picture.Shrink(kCell, kCell);
}

void MakeAtlas(const ContentPaths& paths) {
    UseArtPackages(paths.packages);
    Bitmap atlas(16 * kCell, 8 * kCell);
    std::set<std::pair<int, int>> taken;
    for (const AtlasCells* cells :
         {&kColourCells, &kBlastCells, &kBlockerCells, &kCuriosityCells, &kNoveltyCells, &kMarkCells})
        for (const AtlasCell& cell : *cells) {
            if (!taken.emplace(cell.column, cell.row).second)
                throw std::runtime_error("two tokens are painted in cell (" + std::to_string(cell.column) +
                                         ", " + std::to_string(cell.row) + ")");
            atlas.Copy(PaintCell(cell), cell.column * kCell, cell.row * kCell);
        }
    PaintGround(atlas, 8 * kCell, 0);
    SavePicture(atlas, (paths.data / "interface/tiles35_s.png").string(), true);
}

}  // namespace

void AddTokenAtlas(ContentBuilder& builder) {
    builder.Add({{"interface/tiles35_s.png"}, {"art", "package-lock.json"}, MakeAtlas});
}
