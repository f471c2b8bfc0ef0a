// The dictionaries of all languages, from the one table beside this source: a line for each text, a column
// for each language. French puts an unbreakable blank before ! ? : and inside its quotation marks.
#include <set>
#include <stdexcept>

#include "Builder.h"
#include "Files.h"
#include "db/Records.h"
#include "platform/Xml.h"
#include "texts/Languages.h"

static void MakeDictionaries(const ContentPaths& paths) {
    const Records texts = ReadTable(paths.content / "texts/texts.tsv");
    std::set<std::string> ids;
    for (const ItemDesc& text : texts)
        if (!ids.insert(text.Text("id")).second)
            throw std::runtime_error("texts/texts.tsv: " + text.Text("id") + " stands there twice");
    for (const Language& language : kLanguages) {
        std::string xml = "<xml>\n<dictionary>\n";
        for (const ItemDesc& text : texts)
            xml += "<phrase id=\"" + XmlEscape(text.Text("id")) + "\" val=\"" +
                   XmlEscape(text.Text(language.id)) + "\"/>\n";
        WriteFile(paths.data / language.file, xml + "</dictionary>\n</xml>\n");
    }
}

void AddTexts(ContentBuilder& builder) {
    std::vector<std::string> outputs;
    for (const Language& language : kLanguages) outputs.push_back(language.file);
    builder.Add({outputs, {"texts"}, MakeDictionaries});
}
