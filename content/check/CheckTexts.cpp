/*
 * Checks the texts of all languages, the font that draws them and the places where they stand.
 * CheckTexts needs both font files before anything else, then tests the letters of each language
 * and compares it with the first one, which serves as the model. After that it estimates whether
 * the texts fit their places, and last it looks for texts that records or the source code ask for
 * and no language file has. The helpers share no state but the list of problems that is handed
 * through them.
 */
#include <algorithm>
#include <cstdio>
#include <sstream>

#include "check/Check.h"
#include "check/CodeNames.h"
#include "check/PictureInfo.h"
#include "db/Records.h"
#include "font/FontFile.h"
#include "texts/Languages.h"

namespace {

using Phrases = std::map<std::string, std::string>;

// The %s and %d of a text, in their order.
std::string Placeholders(const std::string& text) {
    // "%s won %d" gives "%s%d". CompareLanguages compares these strings, so a translation that
    // changes the order of its placeholders is reported too.
    std::string found;
    for (size_t i = text.find('%'); i != std::string::npos; i = text.find('%', i + 1))
        found += text.substr(i, 2);
    return found;
}

// Goes letter by letter and keeps no memory: a letter that the font lacks is reported as often as
// it occurs.
void CheckLetters(const FontFile& font, const std::string& file, const Phrases& phrases, Problems& problems) {
    for (const auto& [id, text] : phrases)
        for (char32_t code : Utf8ToCodes(text))
            if (!font.Find(code))
                problems.push_back(file + ": " + id + ": the font has no " + CodeToUtf8(code));
}

// How a text would stand in its place, whose lines hold so many characters. An
// unbreakable blank doesn't part.
struct Lines {
    // Starts at one, so even an empty text takes a line.
    int count = 1;
    size_t longest = 0;
};
Lines Wrap(const std::string& text, size_t width) {
    constexpr size_t kNumber = 5;  // a %s or %d turns into something like 1,250
    Lines lines;
    size_t filled = 0;
    std::istringstream words(text);
    for (std::string word; std::getline(words, word, ' ');) {
        // Each placeholder is two characters long but counts as five: "x%d" has 3 characters and
        // is taken for 6.
        const size_t length = Utf8ToCodes(word).size() + (kNumber - 2) * (Placeholders(word).size() / 2);
        // The 1 is the blank between two words. At a width of 10, "Collect" and "two" need 7 + 1 +
        // 3 = 11, so the second starts a new line. A word wider than the place isn't cut; it shows
        // up in longest, which is why the caller tests that as well.
        const bool isNewLine = filled > 0 && filled + 1 + length > width;
        lines.count += isNewLine;
        filled = filled == 0 || isNewLine ? length : filled + 1 + length;
        lines.longest = std::max(lines.longest, filled);
    }
    return lines;
}

void CheckRoom(const DataFolder& data, Problems& problems) {
    for (const ItemDesc& place : ReadTable(data.content / "texts/texts.tsv")) {
        int width = 0, height = 0;
        // Width in characters comes first, then the number of lines: 25x3 is three lines of 25.
        if (std::sscanf(place.Text("room").c_str(), "%dx%d", &width, &height) != 2) {
            problems.push_back("texts/texts.tsv: " + place.Text("id") + ": needs its room, such as 25x3");
            continue;
        }
        for (size_t i = 0; i < data.texts.size(); ++i) {
            const auto text = data.texts[i].find(place.Text("id"));
            // Gaps in a language are the business of CompareLanguages.
            if (text == data.texts[i].end()) continue;
            const Lines lines = Wrap(text->second, size_t(width));
            if (lines.count > height || lines.longest > size_t(width))
                problems.push_back(std::string(kLanguages[i].file) + ": " + text->first +
                                   ": is too long for its place, " + place.Text("room"));
        }
    }
}

void CompareLanguages(const std::string& file, const Phrases& phrases, const Phrases& first,
                      Problems& problems) {
    for (const auto& [id, text] : phrases) {
        if (text.empty()) problems.push_back(file + ": " + id + ": is empty");
        const auto same = first.find(id);
        if (same == first.end())
            problems.push_back(file + ": " + id + ": is unknown to " + kLanguages[0].file);
        else if (Placeholders(text) != Placeholders(same->second))
            problems.push_back(file + ": " + id + ": other placeholders than in " + kLanguages[0].file);
    }
    // The loop above sees only what this language has; what it lacks takes a second walk, through
    // the first language.
    for (const auto& [id, text] : first)
        if (!phrases.contains(id)) problems.push_back(file + ": " + id + ": is missing");
}

void CheckFont(const DataFolder& data, const FontFile& font, Problems& problems) {
    const PictureInfo picture = ReadPictureInfo(data.Read("interface/font_sdf.png"));
    if (picture.width != font.pictureWidth || picture.height != font.pictureHeight)
        problems.push_back("interface/font.sdf: tells another size than font_sdf.png has");
    for (const FontGlyph& g : font.glyphs) {
        // A cell must lie within the picture and be as high as a line of the font with its margin
        // above and below: height 40 and margin 4 ask for 48. Widths may differ from glyph to
        // glyph.
        const bool fits = g.x >= 0 && g.y >= 0 && g.x + g.w <= font.pictureWidth &&
                          g.y + g.h <= font.pictureHeight && g.h == font.height + 2 * font.margin;
        if (!fits) problems.push_back("interface/font.sdf: no cell for " + CodeToUtf8(g.code));
    }
}

}  // namespace

Problems CheckTexts(const DataFolder& data) {
    Problems problems;
    // Both files are read below, so without them the check ends here and tells nothing else about
    // the texts.
    if (!data.Exists("interface/font.sdf") || !data.Exists("interface/font_sdf.png"))
        return {"interface/font.sdf: the font is missing"};
    const FontFile font = FontFile::Read(data.Read("interface/font.sdf"));
    CheckFont(data, font, problems);
    // The index joins data.texts with kLanguages, so both must keep the same order. The first
    // language is compared with itself as well, which can only bring up its empty texts.
    for (size_t i = 0; i < data.texts.size(); ++i) {
        CheckLetters(font, kLanguages[i].file, data.texts[i], problems);
        CompareLanguages(kLanguages[i].file, data.texts[i], data.texts[0], problems);
    }
    CheckRoom(data, problems);
    // The fields name and desc hold the id of a text, not the text itself.
    for (const ItemDesc& record : data.records)
        for (const char* field : {"name", "desc"})
            if (record.Has(field) && !data.HasText(record.Text(field)))
                problems.push_back("languages/dict.xml: " + record.Text(field) + ": is missing, " +
                                   record.Text("cclass") + " " + record.Text("id") + " needs it");
    for (const CodeName& text : ReadCodeNames(data.content / "../src"))
        if (text.isText && !data.HasText(text.name))
            problems.push_back("languages/dict.xml: " + text.name + ": is missing, " + text.source +
                               " shows it");
    return problems;
}
