// All kinds of fish at a glance: shop picture above, skin below.
#include <algorithm>

#include "Files.h"
#include "Sheets.h"
#include "platform/Bitmap.h"

void DrawFishSheet(const std::filesystem::path& data, const std::filesystem::path& file) {
    constexpr int kSide = 512, kColumns = 6;
    std::vector<std::string> icons;
    for (const auto& entry : std::filesystem::directory_iterator(data / "fishes"))
        if (const std::string path = entry.path().string(); path.ends_with("_icon.jpg"))
            icons.push_back(path);
    std::sort(icons.begin(), icons.end());

    const int rows = (int(icons.size()) + kColumns - 1) / kColumns;
    Bitmap sheet(kSide * kColumns, kSide * 2 * rows, 0xFF808890);
    for (int i = 0; i < int(icons.size()); ++i) {
        const std::string skin = icons[i].substr(0, icons[i].rfind("_icon")) + ".png";
        const int x = i % kColumns * kSide, y = i / kColumns * 2 * kSide;
        for (const auto& [path, top] : {std::pair(icons[i], y), std::pair(skin, y + kSide)}) {
            const std::string bytes = ReadFile(path);
            const auto* begin = reinterpret_cast<const uint8_t*>(bytes.data());
            if (const auto picture = Bitmap::Decode({begin, bytes.size()})) sheet.Copy(*picture, x, top);
        }
    }
    sheet.SavePng(file.string());
}
