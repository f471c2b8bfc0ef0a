#include "server/ServerSettings.h"

#include "platform/Settings.h"

ServerSettings ServerSettings::Read(Storage& storage) {
    const Settings file(storage);
    ServerSettings settings;
    settings.sServerName = file.Get("CORALVINA_SERVER");
    if (!settings.sServerName.empty() && !settings.sServerName.ends_with('/')) settings.sServerName += '/';
    settings.APP_SECRET_SIGN = file.Get("CORALVINA_SIGN_SECRET");
    settings.sTestKey = file.Get("CORALVINA_TEST_KEY");
    settings.KeyWords = DataSaveMobile::ReadKeyWords(file.Get("CORALVINA_KEY_WORDS"));
    return settings;
}

ServerSettings ServerSettings::Secure() const {
    constexpr std::string_view kPlain = "http://";
    ServerSettings settings = *this;
    if (!sServerName.starts_with(kPlain)) return settings;
    const std::string host =
        sServerName.substr(kPlain.size(), sServerName.find('/', kPlain.size()) - kPlain.size());
    for (const char* here : {"127.0.0.1", "localhost", "[::1]"})
        if (host == here || host.starts_with(std::string(here) + ":")) return settings;
    settings.sServerName.insert(4, "s");
    return settings;
}
