// The languages of the game and their dictionaries.
#pragma once

struct Language {
    const char* id;  // column of the table of texts
    const char* file;
};

inline constexpr Language kLanguages[] = {
    {"ru", "languages/dict.xml"},    {"en", "languages/dict_en.xml"}, {"de", "languages/dict_de.xml"},
    {"fr", "languages/dict_fr.xml"}, {"es", "languages/dict_es.xml"}, {"pt", "languages/dict_pt.xml"},
    {"it", "languages/dict_it.xml"}, {"pl", "languages/dict_pl.xml"},
};
