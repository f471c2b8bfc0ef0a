// Turns the id of a text into the text of the player's language. While another
// language loads, the old one answers.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>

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

    bool bInitialized = false;  // some dictionary, perhaps an empty one, is there

private:
    void Load(const std::string& lang_id);
    void OnLoaded(const std::string& lang_id, const std::shared_ptr<Bytes>& bytes);
    bool Read(const std::shared_ptr<Bytes>& bytes);

    GeoS& geo;
    std::unordered_map<std::string, std::string> texts;
    std::function<void()> pOnLoadUpdate;
    int lLoadsStarted = 0;  // only the newest load counts
};
