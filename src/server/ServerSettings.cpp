#include "server/ServerSettings.h"

#include <cstdlib>
#include <sstream>

#include "platform/Storage.h"

ServerSettings ServerSettings::Read(Storage& storage) {
    const Bytes file = storage.Read("coralvina.settings").value_or(Bytes());
    const auto value = [&](const std::string& name) {
        if (const char* found = std::getenv(name.c_str())) return std::string(found);
        std::istringstream lines(std::string(file.begin(), file.end()));
        for (std::string line; std::getline(lines, line);)
            if (line.starts_with(name + "=")) {
                const size_t end = line.find_last_not_of(" \t\r") + 1;  // the "=" at least
                return line.substr(name.size() + 1, end - name.size() - 1);
            }
        return std::string();
    };

    ServerSettings settings;
    settings.sServerName = value("CORALVINA_SERVER");
    if (!settings.sServerName.empty() && !settings.sServerName.ends_with('/')) settings.sServerName += '/';
    settings.APP_SECRET_SIGN = value("CORALVINA_SIGN_SECRET");
    settings.sTestKey = value("CORALVINA_TEST_KEY");
    settings.KeyWords = DataSaveMobile::ReadKeyWords(value("CORALVINA_KEY_WORDS"));
    const std::string samples = value("CORALVINA_SAMPLE_SERVER");
    if (!samples.empty()) settings.sSampleServer = samples;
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
