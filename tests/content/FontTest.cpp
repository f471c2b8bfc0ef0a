/*
 * Builds the font into a temporary folder with AddFont and checks that the game draws its letters
 * as heavy as FreeType draws them from the packaged files. Both sides add up coverage over all
 * pixels, so neither the place of a letter nor its exact outline matters, only how much ink it
 * has. The build must have run before TextPainter is given the folder. Without the installed
 * packages the test is skipped.
 */
#include <ft2build.h>
#include <gtest/gtest.h>
#include <unistd.h>
#include FT_FREETYPE_H

#include "Builder.h"
#include "SourceDir.h"
#include "font/TextPainter.h"

void AddFont(ContentBuilder& builder);

namespace fs = std::filesystem;

namespace {

const fs::path kContent = SourceDir() / "content";
const fs::path kPackages = kContent / "node_modules";
constexpr int kCellHeight = 120, kPixelsPerEm = 84;

// Ink in pixels, as the game's text program lays it on.
double InkInGame(const TextPainter& painter, const std::string& letter) {
    cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_RGB24, 160, kCellHeight);
    painter.Draw(surface, letter, 0, 0, kCellHeight, 0xFFFFFF, false);
    const unsigned char* bytes = cairo_image_surface_get_data(surface);
    double ink = 0;
    // A pixel takes four bytes and one channel is enough, since white on the initially black
    // surface makes each channel equal to the coverage. Rows of 160 pixels need no padding, so one
    // index runs through them all.
    for (int i = 0; i < 160 * kCellHeight; ++i) ink += bytes[i * 4] / 255.0;
    cairo_surface_destroy(surface);
    return ink;
}

// The same letter, drawn by FreeType.
double InkOfFont(const fs::path& file, char32_t code) {
    FT_Library library;
    FT_Face face;
    // A font that can't be opened gives -1, which makes the ratio in the test negative or zero and
    // so fails it.
    if (FT_Init_FreeType(&library) || FT_New_Face(library, file.c_str(), 0, &face)) return -1;
    FT_Set_Pixel_Sizes(face, 0, kPixelsPerEm);
    FT_Load_Char(face, code, FT_LOAD_RENDER | FT_LOAD_NO_HINTING);
    const FT_Bitmap& bitmap = face->glyph->bitmap;
    double ink = 0;
    for (unsigned y = 0; y < bitmap.rows; ++y)
        for (unsigned x = 0; x < bitmap.width; ++x) ink += bitmap.buffer[y * bitmap.pitch + x] / 255.0;
    FT_Done_FreeType(library);
    return ink;
}

TEST(ContentFontTest, LettersKeepTheirWeightAndLoseNoPart) {
    if (!fs::exists(kPackages)) GTEST_SKIP() << "the packages with the font are not installed";
    const fs::path folder = fs::temp_directory_path() / ("font_test_" + std::to_string(getpid()));
    ContentBuilder builder({kContent, kPackages, folder});
    AddFont(builder);
    ASSERT_TRUE(builder.Run(1));

    const fs::path fonts = kPackages / "@fontsource/nunito/files";
    const struct {  // also the highest and the lowest
        const char *letter, *subset;
    } kLetters[] = {{"H", "latin"},          {"j", "latin"},          {"@", "latin"},
                    {"8", "latin"},          {"\u2122", "latin"},     {"\u0141", "latin-ext"},
                    {"\u0150", "latin-ext"}, {"\u0122", "latin-ext"}, {"\u0416", "cyrillic"},
                    {"\u0449", "cyrillic"},  {"\u6C34", ""}};
    const TextPainter painter(folder);
    for (const auto& [letter, subset] : kLetters) {
        const double ink = InkInGame(painter, letter);
        // An empty subset marks a letter outside the font; there is no file to compare with, so it
        // must leave the loop before the division.
        if (!*subset) {
            EXPECT_EQ(ink, 0) << "a letter that the font doesn't have draws nothing";
            continue;
        }
        const double expected =
            InkOfFont(fonts / ("nunito-" + std::string(subset) + "-800-normal.woff"), Utf8ToCodes(letter)[0]);
        // Ink is an area and grows with the square of the size, so letters 1% too large already
        // use up the 2% allowed.
        EXPECT_NEAR(ink / expected, 1, 0.02) << letter;
    }
    fs::remove_all(folder);
}

}  // namespace
