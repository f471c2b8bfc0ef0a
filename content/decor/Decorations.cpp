// The files of every decoration: its picture in the tank and its shop picture.
#include "decor/Decorations.h"

#include <algorithm>
#include <set>
#include <stdexcept>

#include "art/PictureJobs.h"
#include "art/Shop.h"
#include "db/Records.h"
#include "platform/Bitmap.h"

namespace {

// Turns each line of db/decor.tsv into a job that makes two pictures, one for the tank and one for
// the shop. AddDecorations finds the painter for a line by its file name and hands the builder the
// job, with the sources it rests on and the sizes from the line. When the job runs, Make paints
// once, checks that the art fills its sides and writes both files from that one painting. Lines
// without a painter and painters without a line both end in an exception.
struct Subject {
    const char* source;
    std::span<const Decoration> (*decorations)();
};

// A new subject needs a line here. Both searches below go through this table, so CheckAllShown
// can't miss what was never listed.
constexpr Subject kSubjects[] = {
    {"decor/Corals.cpp", Corals},
    {"decor/Crystals.cpp", Crystals},
    {"decor/Curiosities.cpp", Curiosities},
    {"decor/Flowers.cpp", Flowers},
    {"decor/Keepsakes.cpp", Keepsakes},
    {"decor/Royal.cpp", Royal},
    {"decor/Ruins.cpp", Ruins},
    {"decor/Shells.cpp", Shells},
    {"decor/Stones.cpp", Stones},
    {"decor/Treasures.cpp", Treasures},
    {"decor/Trees.cpp", Trees},
    {"decor/Weeds.cpp", Weeds},
    {"decor/Wrecks.cpp", Wrecks},
};

struct Painter {
    std::string source;
    const Decoration* decoration;
};

// The first match wins, so a name used in two subjects would always get the earlier painter. The
// pointer leads into the subject's own table, not into the span, which is gone after the loop.
Painter FindPainter(const std::string& file) {
    for (const Subject& subject : kSubjects)
        for (const Decoration& decoration : subject.decorations())
            if (file == "decor/" + std::string(decoration.name) + ".png")
                return {subject.source, &decoration};
    throw std::runtime_error("nobody paints " + file);
}

void CheckAllShown(const std::set<std::string>& files) {
    for (const Subject& subject : kSubjects)
        for (const Decoration& decoration : subject.decorations())
            if (!files.contains("decor/" + std::string(decoration.name) + ".png"))
                throw std::runtime_error("db/decor.tsv has no line for " + std::string(decoration.name) +
                                         " of " + subject.source);
}

// The thing stands where the buy dialog shows it too, lit and moving, on the plain backdrop.
Bitmap PaintIcon(const Picture& thing) {
    constexpr int kSide = 512;
    Picture icon(kSide, kSide, 1);
    PaintShopBackdrop(icon);
    // The tighter side decides. For a thing of 200 x 100 the width allows 460.8 / 200 = 2.3 and
    // the height 359.4 / 100 = 3.6, so it is drawn 2.3 times as large.
    const float fit = std::min(kSide * 0.9f / thing.Width(), kSide * 0.702f / thing.Height());
    // Put wants the middle, so half the drawn height is taken off the ground line at 0.741 of the
    // side. Low and high things thus stand on the same line.
    icon.Put(thing, kSide / 2, kSide * 0.741f - thing.Height() * fit / 2, thing.Width() * fit);
    return icon.Shrink(kSide, kSide);
}

// A player can only touch and place what the record says is there, so the art has to fill that.
void CheckSides(const Picture& picture, const ItemDesc& record) {
    const Mask art = picture.Alpha();
    // The bounds start inside out. If nothing is painted they stay so, the width comes out
    // negative and the check below fails as it should.
    int left = art.width, right = -1, top = art.height;
    for (int y = 0; y < art.height; ++y)
        for (int x = 0; x < art.width; ++x)
            if (art.At(x, y) > 0.02f)
                left = std::min(left, x), right = std::max(right, x), top = std::min(top, y);
    const int wide = right - left + 1, high = art.height - top;
    if (wide < art.width * 0.85f || high < art.height * 0.85f)
        throw std::runtime_error("the art fills only " + std::to_string(wide) + " x " + std::to_string(high) +
                                 " of iw x ih, " + record.Text("iw") + " x " + record.Text("ih"));
}

void Make(const ContentPaths& paths, const Decoration& decoration, const ItemDesc& record) {
    UseArtPackages(paths.packages);
    const int wide = record.Int("iw"), high = record.Int("ih");
    const float scale = float(record.Real("iniscale"));
    // The painter works in the size seen in the tank, and 1 / scale makes up for it in pixels: 400
    // wide at a scale of 0.5 is a picture of 200 with 2 pixels to each unit.
    Picture picture(wide * scale, high * scale, 1 / scale);
    decoration.paint(picture);
    CheckSides(picture, record);
    // The file may be larger than the art, which lies in its upper left corner.
    Bitmap file(record.Int("tw"), record.Int("th"));
    file.Copy(picture.Shrink(wide, high), 0, 0);
    SavePicture(file, (paths.data / record.Text("file")).string(), true);
    SavePicture(PaintIcon(picture), (paths.data / record.Text("icon")).string(), false);
}

}  // namespace

void AddDecorations(ContentBuilder& builder, const std::filesystem::path& content) {
    std::set<std::string> files;
    for (const ItemDesc& record : ReadTable(content / "db/decor.tsv")) {
        files.insert(record.Text("file"));
        const auto [source, decoration] = FindPainter(record.Text("file"));
        std::string sides;
        // The blank keeps neighbouring numbers apart, so that different sizes can't run together
        // into the same text.
        for (const char* side : {"iw", "ih", "tw", "th", "iniscale"}) sides += record.Text(side) + " ";
        builder.Add({{record.Text("file"), record.Text("icon")},
                     {source, "sculpt", "art/Picture.h", "art/Picture.cpp", "art/Shape.cpp", "art/Reef.cpp",
                      "art/Shop.cpp"},
                     [decoration = decoration, record](const ContentPaths& paths) {
                         // The job holds its own copy of the record, as the loop's reference
                         // doesn't outlast the loop.
                         Make(paths, *decoration, record);
                     },
                     sides});
    }
    CheckAllShown(files);
}
