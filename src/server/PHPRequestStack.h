// The requests to the game server: signed, one at a time, in the order of the calls. A request that fails for
// good is dropped; whoever needs its reply asks again at the next occasion. Nothing of a request reaches a
// log, because its address holds the player's key.
#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "platform/Transport.h"
#include "server/ServerSettings.h"

struct PHPRequest {
    using Params = std::vector<std::pair<std::string, std::string>>;

    std::string script;          // "k7_version.php"
    Params params = {};          // sent in this order
    std::string sPostData = {};  // the body; "" for a GET
    // Asked each time before it is sent. One that is no longer wanted fails.
    std::function<bool()> wanted = {};
};

class PHPRequestStack {
public:
    // Gets the reply to each request, or null when it has failed for good, and the script that it was for.
    using ReplyReader = std::function<void(const Bytes* reply, const std::string& script)>;

    PHPRequestStack(Transport& transport, ServerSettings settings, ReplyReader reader = nullptr);

    bool PHPCall(const PHPRequest& request);  // false, and no reply, without a server address and a secret
    void ProcessFrame();                      // once a frame: sends the next one, or hands its reply over

    // The part of the address behind the server's: script, escaped parameters, signature.
    std::string PHPSignRequest(const PHPRequest& request) const;

    size_t Waiting() const { return stack.size(); }

private:
    struct Entry {
        std::string sScript;
        std::string sRequest;  // full address
        std::string sPostData;
        std::function<bool()> wanted;
    };

    void Send();

    Transport& transport;
    ServerSettings settings;
    ReplyReader reader;
    std::deque<Entry> stack;
    // Set while the first one is on its way; holds the reply as soon as there is one. Shared, so that a reply
    // may come after this object has gone.
    std::shared_ptr<std::optional<FetchReply>> load;
    int lRetry = 100;  // for the whole run, not for each request
};

// Letters and digits that nobody can guess.
std::string GenerateRandomString(int strlen = 32);
