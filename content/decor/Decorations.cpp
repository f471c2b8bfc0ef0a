// The files of every decoration: its picture in the tank and its shop picture.
#include "decor/Decorations.h"

#include <algorithm>
#include <stdexcept>

#include "art/PictureJobs.h"
#include "art/Reef.h"
#include "art/Shop.h"
#include "db/Records.h"
#include "platform/Bitmap.h"

namespace {

constexpr float kFiner = 2;  // painted pixels for each one of the file

// The foot sinks into the sand, uneven as sand is, and throws a soft shade on it.
void SetDown(Picture& p, float depth) {
    const float wide = p.Width(), high = p.Height();
    p.Keep(p.Of(Paint([=](float x, float y) {
        const float edge = high - depth * (0.9f + 0.9f * Noise(x + 999, 7, wide * 0.12f, 3, 3));
        return Color(1, 1, 1, Smooth(edge + 1.5f, edge - 1.5f, y));
    })));
    p.Over(p.Of(Paint([=](float, float y) { return Color(1, 1, 1, Smooth(high * 0.78f, high, y)); })),
           Color(0x0A2848, 0.4f));
    const Mask foot = p.Alpha() * p.Of(Box(0, high - depth * 2.2f, wide, depth * 2.2f));
    p.Under(foot.Soft(depth * 0.8f) * 1.2f, Color(0x0A2038, 0.5f));
}

void StandAlone(Picture& p, const Picture& thing, float width) {
    p.Put(thing, p.Width() / 2, p.Height() - thing.Height() / thing.Width() * width / 2, width);
    SetDown(p, p.Height() * 0.03f);
}

void Castle(Picture& p) {
    StandAlone(p, Emoji("🏰"), p.Width());
}
void StoneHead(Picture& p) {
    StandAlone(p, Emoji("🗿"), p.Width());
}
void Boulders(Picture& p) {
    StandAlone(p, Rock({p.Width(), p.Scale(), 6}, kReefRock), p.Width());
}
void BrokenColumn(Picture& p) {
    StandAlone(p, Column({p.Height(), p.Scale(), 3}, kMarble, true), p.Width());
}
void Meadow(Picture& p) {
    StandAlone(p, SeaGrass({p.Width(), p.Scale(), 6}, kGreenWeed), p.Width());
}
void TallKelp(Picture& p) {
    StandAlone(p, Kelp({p.Height(), p.Scale(), 4}, kTealWeed), p.Width());
}
void RedCoral(Picture& p) {
    StandAlone(p, BranchCoral({p.Width(), p.Scale(), 4}, kRedCoral), p.Width());
}
void Conch(Picture& p) {
    StandAlone(p, Emoji("🐚"), p.Width());
}

constexpr Decoration kDecorations[] = {
    {"castle", Castle},   {"stonehead", StoneHead}, {"boulders", Boulders}, {"column", BrokenColumn},
    {"seagrass", Meadow}, {"kelp", TallKelp},       {"redcoral", RedCoral}, {"conch", Conch},
};

// The shop picture shows it where the buy dialog shows the thing itself.
Bitmap PaintIcon(const Picture& thing) {
    constexpr int kSide = 512;
    Picture icon(kSide, kSide, kFiner);
    PaintShopBackdrop(icon);
    const float fit = std::min(kSide * 0.9f / thing.Width(), kSide * 0.702f / thing.Height());
    icon.Put(thing, kSide / 2, kSide * 0.741f - thing.Height() * fit / 2, thing.Width() * fit);
    return icon.Shrink(kSide, kSide);
}

void Make(const ContentPaths& paths, const Decoration& decoration, const ItemDesc& record) {
    UseArtPackages(paths.packages);
    const int wide = record.Int("iw"), high = record.Int("ih");
    const float scale = float(record.Real("iniscale"));
    Picture picture(wide * scale, high * scale, kFiner / scale);
    decoration.paint(picture);
    Bitmap file(record.Int("tw"), record.Int("th"));
    file.Copy(picture.Shrink(wide, high), 0, 0);
    SavePicture(file, (paths.data / record.Text("file")).string(), true);
    SavePicture(PaintIcon(picture), (paths.data / record.Text("icon")).string(), false);
}

}  // namespace

void AddDecorations(ContentBuilder& builder, const std::filesystem::path& content) {
    for (const ItemDesc& record : ReadTable(content / "db/decor.tsv")) {
        const std::string& file = record.Text("file");
        const auto painter =
            std::find_if(std::begin(kDecorations), std::end(kDecorations), [&](const Decoration& decoration) {
                return file == "decor/" + std::string(decoration.name) + ".png";
            });
        if (painter == std::end(kDecorations)) throw std::runtime_error("nobody paints " + file);
        builder.Add({{file, record.Text("icon")},
                     {"decor", "art", "db/decor.tsv"},
                     [painter, record](const ContentPaths& paths) { Make(paths, *painter, record); }});
    }
}
