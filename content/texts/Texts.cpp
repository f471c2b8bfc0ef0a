// The dictionaries of all languages, from the one table beside this source: a line for each text, a column
// for each language. French puts an unbreakable blank before ! ? : and inside its quotation marks.
#include <set>
#include <stdexcept>

#include "Builder.h"
#include "Files.h"
#include "db/Records.h"
#include "font/FontFile.h"
#include "platform/Xml.h"
#include "texts/Languages.h"

namespace {

// A short last word takes its neighbour along, so that it never stands alone on a line. A sentence of one
// word may, and some places have a single line.
std::string KeepLastWordCompany(std::string text, const std::string& room) {
    constexpr size_t kShortWord = 12;
    const size_t blank = text.rfind(' ');
    if (blank == std::string::npos || blank == 0 || room.ends_with("x1")) return text;
    const bool isSentence = std::string_view(".!?").find(text[blank - 1]) != std::string::npos;
    if (isSentence || Utf8ToCodes(text.substr(blank + 1)).size() > kShortWord) return text;
    return text.replace(blank, 1, "\u00A0");
}

// In Polish and Russian a word of one letter doesn't end a line.
std::string KeepSmallWordsWithNext(std::string text) {
    for (size_t blank = text.find(' '), word = 0; blank != std::string::npos; blank = text.find(' ', word)) {
        const auto letters = Utf8ToCodes(text.substr(word, blank - word));
        const bool isLetter = letters.size() == 1 && letters[0] >= 'A' && letters[0] < 0x2000;
        if (isLetter) text.replace(blank, 1, "\u00A0");
        word = blank + (isLetter ? 2 : 1);
    }
    return text;
}

void MakeDictionaries(const ContentPaths& paths) {
    const Records texts = ReadTable(paths.content / "texts/texts.tsv");
    std::set<std::string> ids;
    for (const ItemDesc& text : texts)
        if (!ids.insert(text.Text("id")).second)
            throw std::runtime_error("texts/texts.tsv: " + text.Text("id") + " stands there twice");
    for (const Language& language : kLanguages) {
        const bool hasSmallWords =
            language.id == std::string_view("pl") || language.id == std::string_view("ru");
        std::string xml = "<xml>\n<dictionary>\n";
        for (const ItemDesc& text : texts) {
            std::string value = KeepLastWordCompany(text.Text(language.id), text.Text("room"));
            if (hasSmallWords) value = KeepSmallWordsWithNext(value);
            xml += "<phrase id=\"" + XmlEscape(text.Text("id")) + "\" val=\"" + XmlEscape(value) + "\"/>\n";
        }
        WriteFile(paths.data / language.file, xml + "</dictionary>\n</xml>\n");
    }
}

}  // namespace

void AddTexts(ContentBuilder& builder) {
    std::vector<std::string> outputs;
    for (const Language& language : kLanguages) outputs.push_back(language.file);
    builder.Add({outputs, {"texts"}, MakeDictionaries});
}
