// The token atlas: 16 x 8 cells of 64 pixels, and what is painted in each.
#include <algorithm>

#include "art/Ground.h"
#include "art/PictureJobs.h"
#include "art/Tokens.h"
#include "platform/Bitmap.h"

namespace {

constexpr int kCell = 64;

struct AtlasCell {
    int u, v;
    void (*paint)(Picture&);
};
const AtlasCell kCells[] = {
    {0, 0, PaintOctopus},
    {1, 0, PaintTurtle},
    {2, 0, PaintWhale},
    {3, 0, PaintStarfish},
    {4, 0, PaintWayOut},
    {5, 0, PaintRay},
    {6, 0, PaintClownfish},
    {7, 0, PaintPearl},
    {0, 1, PaintRowBlast},
    {1, 1, PaintColumnBlast},
    {2, 1, PaintPrism},
    {3, 1, PaintSelection},
    {4, 1, PaintWayIn},
    {5, 1, PaintGold},
    {6, 1, PaintGoldInCrust},
    {7, 1, PaintSwirls},
    {15, 1, PaintSoapBubble},
    {0, 2, PaintBomb},
    {1, 2, PaintMine},
    {2, 2, PaintDynamite},
    {3, 2, PaintTorpedo},
    {4, 2, PaintExit},
    {5, 2, PaintFish},
    {6, 2, PaintCrab},
    {7, 2, PaintStartledCrab},
    {0, 3, PaintPlate},
    {1, 3, PaintDoublePlate},
    {2, 3, PaintCoralPlate},
    {3, 3, PaintHiddenPicture},
    {4, 3, PaintChest},
    {5, 3, PaintSand},
    {6, 3, PaintPebbles},
    {7, 3, PaintStone},
    {8, 3, PaintThickStone},
    {0, 4, PaintChain},
    {1, 4, PaintJelly},
    {2, 4, PaintBox1},
    {3, 4, PaintBox2},
    {4, 4, PaintBox3},
    {9, 4, PaintGiftBox},
    {13, 4, PaintOpenGiftBox},
    {0, 5, PaintSeaweed},
    {1, 5, PaintSeaweed2},
    {2, 5, PaintSeaweed3},
    {11, 5, PaintCoins},
    {12, 5, PaintGem},
    {13, 5, PaintHarpoonGift},
    {14, 5, PaintEndlessHeart},
    {15, 5, PaintThickCloud},
    {15, 6, PaintCloud},
    {0, 6, PaintOyster},
    {1, 6, PaintOpenOyster},
    {2, 6, PaintOysterPearl},
    {3, 6, PaintBubble},
    {4, 6, PaintBarnacles},
    {5, 6, PaintThickBarnacles},
    {6, 6, PaintRiddleShell},
    {7, 6, PaintPuffer},
    {8, 6, PaintTiredPuffer},
    {9, 6, PaintHourglass},
    {0, 7, PaintSquid},
    {1, 7, PaintAngrySquid},
    {2, 7, PaintFuriousSquid},
    {3, 7, PaintInk},
    {4, 7, PaintCrabNest},
    {5, 7, PaintSubmarine},
    {6, 7, PaintFizz},
    {7, 7, PaintCannon},
    {8, 7, PaintLoadedCannon},
    {9, 7, PaintSpeedboat},
    {10, 7, PaintLuckyStar},
    {10, 6, PaintJewelBox},
    {11, 6, PaintLockedJewelBox},
};

void MakeAtlas(const ContentPaths& paths) {
    UseArtPackages(paths.packages);
    Bitmap atlas(16 * kCell, 8 * kCell);
    for (const AtlasCell& cell : kCells) {
        Picture picture(kCell, kCell);
        cell.paint(picture);
        // The rim of a cell stays clear, or it would show in its neighbours when the atlas is drawn smaller;
        // a glow ends softly before it.
        picture.Keep(picture.Of(Paint([](float x, float y) {
            return Color(1, 1, 1, Smooth(2, 3.2f, std::min({x, y, kCell - x, kCell - y})));
        })));
        atlas.Copy(picture.Shrink(kCell, kCell), cell.u * kCell, cell.v * kCell);
    }
    PaintGround(atlas, 8 * kCell, 0);
    SavePicture(atlas, (paths.data / "interface/tiles35_s.png").string(), true);
}

}  // namespace

void AddTokenAtlas(ContentBuilder& builder) {
    builder.Add({{"interface/tiles35_s.png"}, {"art", "package-lock.json"}, MakeAtlas});
}
