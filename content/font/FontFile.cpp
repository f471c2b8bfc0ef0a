#include "font/FontFile.h"

#include <algorithm>
#include <stdexcept>

#include "base/Utf8.h"

namespace {

void PutInt(std::string& bytes, uint32_t value) {
    for (int shift = 0; shift < 32; shift += 8) bytes += static_cast<char>(value >> shift);
}

std::string_view Take(std::string_view& bytes, size_t count) {
    if (bytes.size() < count) throw std::runtime_error("the glyph table is cut short");
    const std::string_view taken = bytes.substr(0, count);
    bytes.remove_prefix(count);
    return taken;
}

int TakeInt(std::string_view& bytes) {
    uint32_t value = 0;
    const std::string_view taken = Take(bytes, 4);
    for (int i = 3; i >= 0; --i) value = value << 8 | static_cast<unsigned char>(taken[i]);
    return static_cast<int>(value);
}

}  // namespace

const FontGlyph* FontFile::Find(char32_t code) const {
    const auto found =
        std::find_if(glyphs.begin(), glyphs.end(), [&](const FontGlyph& g) { return g.code == code; });
    return found == glyphs.end() ? nullptr : &*found;
}

std::string FontFile::Write() const {
    std::string bytes;
    for (int value : {pictureWidth, pictureHeight, height, margin, static_cast<int>(glyphs.size())})
        PutInt(bytes, value);
    for (const FontGlyph& g : glyphs) {
        std::string letter = CodeToUtf8(g.code);
        letter.resize(4);
        bytes += letter;
        for (int value : {g.layer, g.x, g.y, g.w, g.h}) PutInt(bytes, value);
    }
    return bytes;
}

FontFile FontFile::Read(std::string_view bytes) {
    FontFile font;
    font.pictureWidth = TakeInt(bytes);
    font.pictureHeight = TakeInt(bytes);
    font.height = TakeInt(bytes);
    font.margin = TakeInt(bytes);
    for (int left = TakeInt(bytes); left > 0; --left) {
        std::string letter(Take(bytes, 4));
        letter.resize(std::min(letter.size(), letter.find('\0')));
        const std::u32string codes = Utf8ToCodes(letter);
        FontGlyph g{codes.empty() ? 0 : codes[0], 0, 0, 0, 0, 0};
        for (int* value : {&g.layer, &g.x, &g.y, &g.w, &g.h}) *value = TakeInt(bytes);
        font.glyphs.push_back(g);
    }
    return font;
}

std::u32string Utf8ToCodes(std::string_view text) {
    std::u32string codes;
    while (!text.empty()) {
        if (CharacterLength(text) == 0) throw std::runtime_error("no UTF-8 text");
        codes += TakeChar(text);
    }
    return codes;
}

std::string CodeToUtf8(char32_t code) {
    if (code < 0x80) return {static_cast<char>(code)};
    std::string text;
    int more = code < 0x800 ? 1 : code < 0x10000 ? 2 : 3;
    text += static_cast<char>(0xFF << (7 - more) | code >> (6 * more));
    while (more-- > 0) text += static_cast<char>(0x80 | ((code >> (6 * more)) & 0x3F));
    return text;
}
