// The files of every kind of fish: model, bones, skin and shop picture, from the
// text files beside this source.
#include <algorithm>

#include "Builder.h"
#include "Files.h"
#include "art/PictureJobs.h"
#include "fish/FishModeller.h"
#include "fish/FishPainter.h"
#include "fish/FishPortrait.h"

// Body and places each need what is made before them. Model and painting share the same places, so
// the vertices of a part look for their paint where it was put.
static void MakeFish(const ContentPaths& paths, const std::string& name) {
    const FishDesign design = ReadFishDesign(paths.content / "fish" / (name + ".txt"));
    const FishBody body(design);
    const FishSkin places(design, body);
    const FishModel fish = FishModeller(design, body, places).fish;
    const Bitmap skin = PaintFishSkin(design, body, places);

    const std::string file = (paths.data / "fishes" / name).string();
    WriteFile(file + ".model", ModelFile(fish, name + ".png"));
    WriteFile(file + ".bones", BonesFile(fish));
    SavePicture(skin, file + ".png", true);
    SavePicture(PaintFishPortrait(fish, skin), file + "_icon.jpg", false);
}

void AddFish(ContentBuilder& builder, const std::filesystem::path& content) {
    // Every kind depends on all files here that aren't .txt, but only on its own text: a new
    // number there concerns one kind, a change in the code all of them.
    std::vector<std::string> code = {"art"};
    for (const auto& entry : std::filesystem::directory_iterator(content / "fish"))
        if (entry.path().extension() != ".txt") code.push_back("fish/" + entry.path().filename().string());
    // A directory is listed in no fixed order; sorting keeps the list of sources the same from run
    // to run.
    std::sort(code.begin(), code.end());
    for (const std::string& name : TextFiles(content / "fish")) {
        const std::string file = "fishes/" + name;
        std::vector<std::string> sources = code;
        sources.push_back("fish/" + name + ".txt");
        // These four names must stay the ones that MakeFish writes.
        builder.Add({{file + ".model", file + ".bones", file + ".png", file + "_icon.jpg"},
                     sources,
                     [name](const ContentPaths& paths) { MakeFish(paths, name); }});
    }
}
