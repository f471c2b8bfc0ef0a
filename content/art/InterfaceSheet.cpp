// Contact sheets of windows, buttons, backgrounds and portraits, put together from the finished files.
#include <algorithm>
#include <cmath>
#include <fstream>
#include <iterator>
#include <stdexcept>
#include <vector>

#include "Sheets.h"
#include "art/PictureJobs.h"
#include "platform/Bitmap.h"

namespace fs = std::filesystem;

namespace {

// Reads the whole file into memory and decodes it from there. The stream is not checked by itself:
// a file that cannot be opened just hands Decode no bytes. The error names the path, since one bad
// picture ends the whole sheet.
Bitmap Load(const fs::path& path) {
    std::ifstream file(path, std::ios::binary);
    const std::vector<char> bytes(std::istreambuf_iterator<char>(file), {});
    auto bitmap = Bitmap::Decode({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()});
    if (!bitmap) throw std::runtime_error("no picture " + path.string());
    // The bitmap sits inside the result of Decode, so a plain return would copy it; the move hands
    // its pixels on.
    return std::move(*bitmap);
}

// The sheets have a scale of 1, so shrinking to their own size changes no dimension. It serves to
// turn the premultiplied floats into the bytes of a bitmap.
void Save(const Picture& picture, const fs::path& path) {
    SavePicture(picture.Shrink(int(picture.Width()), int(picture.Height())), path.string(), false);
}

// The upper left corner and the size, in units of the sheet, which are pixels at its scale of 1.
struct Area {
    float x, y, width, height;
};

// A picture stretched over an area, as the game shows it.
void Show(Picture& screen, const Bitmap& picture, const Area& area, bool isMirrored = false) {
    // Scaling to the final size comes first, so that Put finds a picture of about one pixel to
    // one. Put wants the middle and not the corner, hence the halves, and takes a negative width
    // as a mirror image.
    const Picture shown(picture.Scaled(int(area.width), int(area.height), true));
    screen.Put(shown, area.x + area.width / 2, area.y + area.height / 2,
               isMirrored ? -area.width : area.width);
}

// A window frame: corners from the file, edges and middle stretched from the pixels at the inner corner.
void ShowFrame(Picture& screen, const Bitmap& style, const Bitmap* mask, const Area& area) {
    // The file holds the upper left corner in its first `corner` rows and the lower left corner in
    // the next ones, so it must be at least twice as high as wide. The mask is read at the same
    // places and must be as large.
    const int corner = style.Width();
    const Paint paint([&, corner, area](float px, float py) {
        const float x = px - area.x, y = py - area.y;
        if (x < 0 || y < 0 || x >= area.width || y >= area.height) return Color(0x000000, 0);
        // The right half mirrors the left one, and whatever lies past the corner repeats its
        // column corner - 2. With a corner of 64 and a width of 700, x = 650 reads column 50 and x
        // = 300 reads column 62.
        const int column = std::clamp(int(std::min(x, area.width - x)), 1, corner - 2);
        const float fromBelow = area.height - y;
        // Counted from the lower edge, where the last row of the file belongs. With a corner of
        // 64, half a unit above the edge gives row 127, and 63.5 units above it would give 64,
        // which is raised to 65.
        const int row = fromBelow < corner ? std::max(corner * 2 - int(fromBelow) - 1, corner + 1)
                                           : std::clamp(int(y), 1, corner - 2);
        const auto at = [&](const Bitmap& bitmap) {
            const uint8_t* p = bitmap.Row(row) + column * 4;
            return Color(p[0] / 255.f, p[1] / 255.f, p[2] / 255.f, p[3] / 255.f);
        };
        const Color own = at(style);
        if (!mask) return own;
        // The three channels of the mask say how far red, green and blue give way to the water
        // colour, which depends on the height on the 1080 units of the screen and not on the
        // window. The opacity stays that of the style.
        const Color water = Mix(0x49CBFE, 0x0042FF, py / 1080), m = at(*mask);
        return Color(std::lerp(own.r, water.r, m.r), std::lerp(own.g, water.g, m.g),
                     std::lerp(own.b, water.b, m.b), own.a);
    });
    screen.Fill(paint);
}

// Builds one screen of the game from finished files. Later pictures cover earlier ones, so the
// order of the calls is the order of the layers. An object serves for one drawing, because Draw
// gives its screen away.
class InterfaceSheet {
public:
    explicit InterfaceSheet(const fs::path& data) : data(data), screen(1920, 1080, 1) {
        // This gradient stays visible when the background picture does not exist, since Put passes
        // over missing files.
        screen.Fill(Vertical({{0, 0x1C8FC6}, {540, 0x0F5E96}, {1080, 0x052B4E}}));
        Put("backs/reef_1.jpg", {0, 0, 1920, 1080});
    }

    Picture Draw() {
        DrawCounters();
        DrawButtons();
        // Unlike the pictures that go through Put, these three are required: Load throws when one
        // of them cannot be decoded.
        const Bitmap style = Load(data / "interface/window_style_win_s.png"),
                     mask = Load(data / "interface/window_style_mask_common_s.png"),
                     dialog = Load(data / "interface/window_style_dialog.png");
        const Area window{330, 170, 700, 780};
        ShowFrame(screen, style, &mask, window);
        PutInterface("tab_active.png", {window.x + 50, window.y - 60, 600, 100});
        PutInterface("button_close.png", {window.x + window.width - 99, window.y, 90, 90});
        Title("Level 12", window.x + 350, window.y + 9, 46, 0x166B96);
        PutInterface("window_style_bottom_line_2.png", {window.x + 350, 861, 317, 120});
        PutInterface("window_style_bottom_line_2.png", {window.x + 33, 861, 317, 120}, true);
        for (int i = 0; i < 3; ++i) PutInterface("star.png", {window.x + 130 + 160.f * i, 300, 128, 128});
        PutInterface("lives_zero_2.png", {window.x + 222, 520, 256, 256});

        ShowFrame(screen, dialog, nullptr, {1100, 420, 560, 330});
        Title("Match three pearls!", 1350, 570, 34, 0x4A6C8D);
        PutInterface("tutorial_dolphin.png", {1506, 345, 300, 300});
        PutInterface("tab_active.png", {1110, 180, 240, 110});
        PutInterface("tab_inactive.png", {1330, 180, 240, 110});
        // A member is not moved by a plain return. After this the object has no picture left to
        // draw on.
        return std::move(screen);
    }

private:
    void Put(const std::string& file, const Area& area, bool isMirrored = false) {
        // A file that does not exist leaves a gap and no error, so the sheet can be drawn from a
        // partly finished set. One that exists but cannot be decoded still throws.
        if (fs::exists(data / file)) Show(screen, Load(data / file), area, isMirrored);
    }
    void PutInterface(const std::string& file, const Area& area, bool isMirrored = false) {
        Put("interface/" + file, area, isMirrored);
    }
    void Title(const std::string& text, float x, float y, float size, const Color& color) {
        screen.Fill(Letters(text, x, y, size), color);
    }

    void DrawCounters() {
        PutInterface("lives.png", {16, 16, 128, 128});
        Title("5", 80, 100, 56, 0xF9FFFD);
        PutInterface("aquarium_sp_icon.png", {16, 160, 128, 128});
        PutInterface("aquarium_sp_bar_back.png", {16, 280, 128, 56});
        const char* stars[] = {"star.png", "star.png", "star_back_main.png"};
        for (int i = 0; i < 3; ++i) PutInterface(stars[i], {16 + 42.f * i, 244, 44, 44});
        for (const auto& [file, y] :
             {std::pair{"coin.png", 32.f}, std::pair{"prem_shop_item_gem_2.png", 128.f}}) {
            screen.Fill(Box(1700, y, 204, 64, 30), Color(0x000000, 0.5f));
            PutInterface(file, {1654, y - 14, 92, 92});
            Title("1,250", 1815, y + 52, 42, 0xF9FFFD);
        }
    }

    void DrawButtons() {
        const char* const left[] = {"achiev", "friends", "leaderboard", "aquariums", "food"};
        for (int i = 0; i < 5; ++i)
            PutInterface("button_" + std::string(left[i]) + ".png", {16, 350 + 135.f * i, 125, 125});
        PutInterface("button_shop.png", {160, 880, 192, 192});
        PutInterface("button_play_3.png", {1720, 880, 192, 192});
        Title("12", 1816, 1002, 56, 0xF9FFFD);
        const char* const options[] = {"options", "music_on", "sound_off",  "lang",
                                       "profile", "gpg_on",   "leaderboard"};
        // The first button stands alone at the bottom, the other six in pairs above it, 104 units
        // apart. Button 1 lands at 1816, 672, button 2 at 1712, 672 and button 6 at 1712, 464.
        for (int i = 0; i < 7; ++i)
            PutInterface(
                "button_" + std::string(options[i]) + ".png",
                {1816.f - (i ? (i - 1) % 2 * 104 : 0), 776.f - (i ? ((i - 1) / 2 + 1) * 104 : 0), 96, 96});
    }

    fs::path data;
    Picture screen;
};

// Every picture of a folder side by side, on two grounds: mistakes in soft edges show on one of them.
void DrawFolder(const fs::path& folder, int columns, float side, const fs::path& file) {
    std::vector<fs::path> files;
    for (const auto& entry : fs::directory_iterator(folder))
        if (entry.path().extension() != ".sdf") files.push_back(entry.path());
    // A folder is listed in no certain order; sorting keeps the places on the sheet the same from
    // run to run.
    std::sort(files.begin(), files.end());
    // Rounded up, so that a last row that is not full still gets its place: 27 files in 13 columns
    // make (27 + 12) / 13 = 3 rows.
    const int rows = (int(files.size()) + columns - 1) / columns;
    Picture sheet(side * columns, side * rows, 1);
    sheet.Fill(Paint([side](float x, float y) {
        return (int(x / side) + int(y / side)) % 2 ? Color(0x0E4A7C) : Color(0x2A86B8);
    }));
    for (size_t i = 0; i < files.size(); ++i) {
        const Bitmap picture = Load(files[i]);
        // The longer side takes 94 percent of the cell and the other follows in proportion, for
        // small pictures too. In cells of 144, one of 256 x 128 is shown about 135 x 68.
        const float longest = float(std::max(picture.Width(), picture.Height()));
        const float width = picture.Width() / longest * side * 0.94f,
                    height = picture.Height() / longest * side * 0.94f;
        Show(sheet, picture,
             {(i % columns + 0.5f) * side - width / 2, (i / columns + 0.5f) * side - height / 2, width,
              height});
    }
    Save(sheet, file);
}

}  // namespace

void DrawInterfaceSheets(const fs::path& data, const fs::path& folder) {
    Save(InterfaceSheet(data).Draw(), folder / "main-screen.png");
    DrawFolder(data / "interface", 13, 144, folder / "interface.png");
    // These two folders may be absent, and listing an absent folder would throw. The interface
    // folder has no such check because the sheet above already depends on its window styles.
    if (fs::exists(data / "backs")) DrawFolder(data / "backs", 2, 960, folder / "backgrounds.png");
    if (fs::exists(data / "avatars")) DrawFolder(data / "avatars", 12, 160, folder / "avatars.png");
}
