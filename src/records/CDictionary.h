// Turns the id of a text into the text of the player's language. While another
// language loads, the old one answers.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/DataLoader.h"

class GeoS;

class CDictionary {
public:
    // Starts loading the language of the engine at once.
    explicit CDictionary(GeoS& geo);

    // A missing id gives the id itself, so that it shows on the screen.
    std::string GetString(std::string_view sid) const;

    // Does nothing for the current language and for one that the game doesn't have.
    void SetLang(const std::string& lang_id, std::function<void()> onLoaded = nullptr);

    static bool IsLanguage(std::string_view lang_id);
    static std::string ForSystem(const std::string& language);  // the game's language for that of the system

    // Before there is an engine: a text straight from the data folder, or its id.
    static std::string ReadString(const std::string& data, const std::string& lang_id,
                                  const std::string& sid);

    bool bInitialized = false;  // some dictionary, perhaps an empty one, is there

private:
    using Texts = std::unordered_map<std::string, std::string>;

    static std::string FileOf(const std::string& lang_id);
    static Texts Parse(const std::vector<uint8_t>& file);  // nothing for a file that can't be used
    void Load(const std::string& lang_id);
    void OnLoaded(const std::string& lang_id, const std::shared_ptr<Bytes>& bytes);

    GeoS& geo;
    Texts texts;
    std::function<void()> pOnLoadUpdate;
    int lLoadsStarted = 0;  // only the newest load counts
};
