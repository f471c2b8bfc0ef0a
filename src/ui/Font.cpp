/*
 * Finds a letter by its code without a search: AddSym grows a table indexed by code, whose new
 * entries are 0.
 */
#include "ui/Font.h"

const FontSymDesc* Font::Find(char32_t code) const {
    const uint16_t place = code < SymOfCode.size() ? SymOfCode[code] : 0;
    return place ? &SymList[place - 1] : nullptr;
}

void Font::AddSym(const FontSymDesc& sym) {
    SymList.push_back(sym);
    if (SymOfCode.size() <= sym.code) SymOfCode.resize(sym.code + 1);
    // The first letter of a code counts.
    if (!SymOfCode[sym.code] && SymList.size() <= UINT16_MAX) SymOfCode[sym.code] = uint16_t(SymList.size());
}
