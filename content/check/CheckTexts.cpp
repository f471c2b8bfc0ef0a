#include <algorithm>

#include "check/Check.h"
#include "check/PictureInfo.h"
#include "font/FontFile.h"
#include "texts/Languages.h"

namespace {

using Phrases = std::map<std::string, std::string>;

// The %s and %d of a text, in their order.
std::string Placeholders(const std::string& text) {
    std::string found;
    for (size_t i = text.find('%'); i != std::string::npos; i = text.find('%', i + 1))
        found += text.substr(i, 2);
    return found;
}

void CheckLetters(const FontFile& font, const std::string& file, const Phrases& phrases, Problems& problems) {
    for (const auto& [id, text] : phrases)
        for (char32_t code : Utf8ToCodes(text))
            if (!font.Find(code))
                problems.push_back(file + ": " + id + ": the font has no " + CodeToUtf8(code));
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
    for (const auto& [id, text] : first)
        if (!phrases.contains(id)) problems.push_back(file + ": " + id + ": is missing");
}

void CheckFont(const DataFolder& data, const FontFile& font, Problems& problems) {
    const PictureInfo picture = ReadPictureInfo(data.Read("interface/font_sdf.png"));
    if (picture.width != font.pictureWidth || picture.height != font.pictureHeight)
        problems.push_back("interface/font.sdf: tells another size than font_sdf.png has");
    for (const FontGlyph& g : font.glyphs) {
        const bool fits = g.x >= 0 && g.y >= 0 && g.x + g.w <= font.pictureWidth &&
                          g.y + g.h <= font.pictureHeight && g.h == font.height + 2 * font.margin;
        if (!fits) problems.push_back("interface/font.sdf: no cell for " + CodeToUtf8(g.code));
    }
}

}  // namespace

Problems CheckTexts(const DataFolder& data) {
    Problems problems;
    if (!data.Exists("interface/font.sdf") || !data.Exists("interface/font_sdf.png"))
        return {"interface/font.sdf: the font is missing"};
    const FontFile font = FontFile::Read(data.Read("interface/font.sdf"));
    CheckFont(data, font, problems);
    for (size_t i = 0; i < data.texts.size(); ++i) {
        CheckLetters(font, kLanguages[i].file, data.texts[i], problems);
        CompareLanguages(kLanguages[i].file, data.texts[i], data.texts[0], problems);
    }
    for (const ItemDesc& record : data.records)
        for (const char* field : {"name", "desc"})
            if (record.Has(field) && !data.HasText(record.Text(field)))
                problems.push_back("languages/dict.xml: " + record.Text(field) + ": is missing, " +
                                   record.Text("cclass") + " " + record.Text("id") + " needs it");
    return problems;
}
