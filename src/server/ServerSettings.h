// What the game needs to reach its server. None of it stands in the program: see platform/Settings.h. Without
// an address or a secret the game runs offline.
#pragma once

#include <optional>
#include <string>

#include "records/DataSaveMobile.h"

class Storage;

struct ServerSettings {
    std::string sServerName;      // CORALVINA_SERVER: address of the scripts, with a "/" at its end
    std::string APP_SECRET_SIGN;  // CORALVINA_SIGN_SECRET: signs the requests; never sent, logged or shown
    std::string sTestKey;         // CORALVINA_TEST_KEY: opens the test account of the development build

    // CORALVINA_KEY_WORDS: four hexadecimal numbers that the server knows too
    std::optional<DataSaveMobile::KeyWords> KeyWords;

    static ServerSettings Read(Storage& storage);
    bool IsComplete() const { return !sServerName.empty() && !APP_SECRET_SIGN.empty(); }
    ServerSettings Secure() const;  // with https, but for a server on this very machine
};
