#include "records/CDictionary.h"

#include <algorithm>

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
    const bool russian = lang_id.empty() || lang_id == "ru";
    const std::string file =
        "languages/dict" + (russian ? "" : "_" + lang_id) + ".xml?v=" + std::to_string(geo.lFilesLoadVersion);
    geo.LoadFile(file, [this, lang_id, load = ++lLoadsStarted](std::shared_ptr<Bytes> bytes) {
        if (load == lLoadsStarted) OnLoaded(lang_id, bytes);
    });
}

void CDictionary::OnLoaded(const std::string& lang_id, const std::shared_ptr<Bytes>& bytes) {
    if (!Read(bytes)) {
        Trace("The dictionary of the language '" + lang_id + "' can't be read");
        if (bInitialized) return;  // the old texts stay
        if (lang_id != "en") return Load("en");
        // No texts at all: each one shows its id, and the game can start.
    }
    bInitialized = true;
    if (pOnLoadUpdate) pOnLoadUpdate();
}

bool CDictionary::Read(const std::shared_ptr<Bytes>& bytes) {
    XmlRecords xml;
    if (!bytes || !xml.Parse(*bytes, "dictionary")) return false;
    texts.clear();
    for (const ItemDesc& phrase : xml.records) {
        const std::string& text = phrase.Text("val");
        texts.emplace(phrase.Text("id"), text.empty() ? "unknown sid" : text);  // the first of an id stays
    }
    return true;
}
