/*
 * Loads a dictionary file into a map from id to text and answers look-ups from it. The constructor
 * and SetLang both go through Load, whose answer arrives in OnLoaded; there Parse builds a fresh
 * map that replaces the old one only if it holds something. Until then GetString works with
 * whatever map is there, at first an empty one.
 */
#include "records/CDictionary.h"

#include <algorithm>
#include <fstream>
#include <iterator>

#include "engine/GeoS.h"
#include "platform/Log.h"
#include "platform/Xml.h"

CDictionary::CDictionary(GeoS& geo) : geo(geo) {
    Load(geo.sLanguageID);
}

bool CDictionary::IsLanguage(std::string_view lang_id) {
    constexpr std::string_view known[] = {"", "ru", "en", "de", "fr", "es", "pt", "pl", "it"};
    return std::find(std::begin(known), std::end(known), lang_id) != std::end(known);
}

std::string CDictionary::ForSystem(const std::string& language) {
    // Russian goes by the empty id, which FileOf maps to the same file as "ru"; an unknown or
    // empty system language becomes English.
    if (language == "ru") return "";
    return IsLanguage(language) && !language.empty() ? language : "en";
}

std::string CDictionary::FileOf(const std::string& lang_id) {
    const bool russian = lang_id.empty() || lang_id == "ru";
    // "de" gives languages/dict_de.xml, while Russian has no suffix.
    return "languages/dict" + (russian ? "" : "_" + lang_id) + ".xml";
}

std::string CDictionary::ReadString(const std::string& data, const std::string& lang_id,
                                    const std::string& sid) {
    std::ifstream file(data + "/" + FileOf(lang_id), std::ios::binary);
    // A file that can't be opened yields no bytes, so the map is empty and the id comes back.
    const Texts texts = Parse({std::istreambuf_iterator<char>(file), std::istreambuf_iterator<char>()});
    const auto found = texts.find(sid);
    return found != texts.end() ? found->second : sid;
}

std::string CDictionary::GetString(std::string_view sid) const {
    if (sid.empty()) return "";
    const auto found = texts.find(std::string(sid));
    if (found != texts.end()) return found->second;
    Trace("Dict, not found sid: " + std::string(sid));
    return std::string(sid);
}

void CDictionary::SetLang(const std::string& lang_id, std::function<void()> onLoaded) {
    if (lang_id == geo.sLanguageID || !IsLanguage(lang_id)) return;
    geo.sLanguageID = lang_id;
    pOnLoadUpdate = std::move(onLoaded);
    Load(lang_id);
}

void CDictionary::Load(const std::string& lang_id) {
    const std::string file = FileOf(lang_id) + "?v=" + std::to_string(geo.lFilesLoadVersion);
    // Each load takes its own number: if load 2 starts while 1 is under way, the answer to 1 no
    // longer matches and is dropped.
    geo.LoadFile(file, [this, lang_id, load = ++lLoadsStarted](std::shared_ptr<Bytes> bytes) {
        if (load == lLoadsStarted) OnLoaded(lang_id, bytes);
    });
}

void CDictionary::OnLoaded(const std::string& lang_id, const std::shared_ptr<Bytes>& bytes) {
    Texts read = bytes ? Parse(*bytes) : Texts();
    if (!read.empty()) {
        texts = std::move(read);
    } else {
        Trace("The dictionary of the language '" + lang_id + "' can't be read");
        if (bInitialized) return;  // the old texts stay
        // When English fails too, control falls through with an empty map, and a waiting callback
        // still runs.
        if (lang_id != "en") return Load("en");
        // No texts at all: each one shows its id, and the game can start.
    }
    bInitialized = true;
    if (pOnLoadUpdate) pOnLoadUpdate();
}

CDictionary::Texts CDictionary::Parse(const std::vector<uint8_t>& file) {
    XmlRecords xml;
    if (!xml.Parse(file, "dictionary")) return {};
    Texts texts;
    for (const ItemDesc& phrase : xml.records) {
        const std::string& text = phrase.Text("val");
        texts.emplace(phrase.Text("id"), text.empty() ? "unknown sid" : text);  // the first of an id stays
    }
    return texts;
}
