#include <cstdio>

#include "check/Check.h"
#include "check/CodeNames.h"
#include "check/PictureInfo.h"
#include "db/Records.h"

namespace {

constexpr int kAnySide = 0;

struct Wanted {
    std::string file;
    int width, height;
    std::string alpha;  // "yes", "no", or "data": must be saved without alpha
    bool isNeeded;
};

// "food[0-3].png" stands for four files; leading zeros are kept.
std::vector<std::string> ExpandRange(const std::string& path) {
    const size_t open = path.find('['), dash = path.find('-', open), close = path.find(']', open);
    if (open == std::string::npos) return {path};
    const std::string first = path.substr(open + 1, dash - open - 1);
    std::vector<std::string> files;
    for (int i = std::stoi(first); i <= std::stoi(path.substr(dash + 1, close - dash - 1)); ++i) {
        std::string number = std::to_string(i);
        if (number.size() < first.size()) number.insert(0, first.size() - number.size(), '0');
        files.push_back(path.substr(0, open) + number + path.substr(close + 1));
    }
    return files;
}

std::vector<Wanted> WantedByName(const DataFolder& data) {
    std::vector<Wanted> wanted;
    for (const ItemDesc& row : ReadTable(data.content / "check/pictures.tsv")) {
        int width = 0, height = 0;
        std::sscanf(row.Text("size").c_str(), "%dx%d", &width, &height);
        for (const std::string& file : ExpandRange(row.Text("path")))
            wanted.push_back({file, width, height, row.Text("alpha"), row.Text("need") != "rare"});
    }
    return wanted;
}

// Fields of records that name a picture. Some may be missing; a named file has to be there.
constexpr struct {
    const char *cclass, *field;
    int width, height;
    const char* alpha;
    bool isNeeded;
} kRecordPictures[] = {
    {"back", "file", 2048, 1024, "no", true},
    {"back", "filehp", 1024, 512, "data", true},
    {"fish", "icon", 512, 512, "no", true},
    {"decor", "icon", 512, 512, "no", true},
    {"decor", "file", kAnySide, kAnySide, "yes", true},
    {"token", "break_texture", 512, 128, "yes", false},
    {"token", "task_icon", 128, 128, "yes", false},
    {"token", "icon", 128, 128, "yes", false},
    {"token", "image", kAnySide, kAnySide, "yes", false},
    {"token", "ov_image", kAnySide, kAnySide, "yes", false},
};

std::vector<Wanted> WantedByRecords(const DataFolder& data) {
    std::vector<Wanted> wanted;
    for (const auto& picture : kRecordPictures)
        for (const ItemDesc* record : data.OfClass(picture.cclass))
            if (picture.isNeeded || record->Has(picture.field))
                wanted.push_back(
                    {record->Text(picture.field), picture.width, picture.height, picture.alpha, true});
    return wanted;
}

bool IsPowerOfTwo(int side) {
    return side > 0 && (side & (side - 1)) == 0;
}

void CheckPicture(const DataFolder& data, const Wanted& wanted, Problems& problems) {
    if (!data.Exists(wanted.file)) {
        if (wanted.isNeeded) problems.push_back(wanted.file + ": is missing");
        return;
    }
    const PictureInfo info = ReadPictureInfo(data.Read(wanted.file));
    const auto report = [&](const std::string& rule) { problems.push_back(wanted.file + ": " + rule); };
    const std::string size = std::to_string(info.width) + "x" + std::to_string(info.height);
    if (info.width == 0) return report("neither PNG nor JPEG");
    if (!IsPowerOfTwo(info.width) || !IsPowerOfTwo(info.height))
        report("sides must be powers of two, not " + size);
    else if (wanted.width != kAnySide && (info.width != wanted.width || info.height != wanted.height))
        report("must be " + std::to_string(wanted.width) + "x" + std::to_string(wanted.height) + ", not " +
               size);
    if (wanted.alpha == "yes" && !info.hasAlpha) report("needs alpha");
    if (wanted.alpha == "data" && info.hasAlpha) report("must be saved without alpha");
}

// A picture that is misspelt in the game's code would be a button that nobody sees. What developers make on
// demand may be missing.
void CheckNamesInCode(const DataFolder& data, Problems& problems) {
    for (const auto& [source, name, isText] : ReadCodeNames(data.content / "../src")) {
        const bool isPicture = name.ends_with(".png") || name.ends_with(".jpg");
        const bool isWhole = name.find('/') != std::string::npos && name.find('%') == std::string::npos;
        if (isPicture && isWhole && !name.starts_with("devshots/") && !data.Exists(name))
            problems.push_back(source + ": names " + name + ", which is missing");
    }
}

}  // namespace

Problems CheckPictures(const DataFolder& data) {
    Problems problems;
    CheckNamesInCode(data, problems);
    for (const Wanted& wanted : WantedByName(data)) CheckPicture(data, wanted, problems);
    for (const Wanted& wanted : WantedByRecords(data)) CheckPicture(data, wanted, problems);
    return problems;
}
