// Fetches bytes by address: from the data folder ("app:/data/db/k7db.xml?v=62", a query is dropped there)
// or from a server (http and https). Checks each address itself: a name can't leave the data folder.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

using Bytes = std::vector<uint8_t>;

struct FetchReply {
    bool ok = false;
    std::shared_ptr<Bytes> bytes = nullptr;  // none on failure
    std::string error = "";                  // for the log; holds no query
    bool final = false;                      // another try is no use: refused, or out of time
    bool refused = false;                    // such an address is never loaded
};

constexpr int64_t kMaxLoadMilliseconds = 30'000;  // of one load, its further tries included

struct FetchRequest {
    std::string address;
    std::string body = "";  // sent by POST when not empty
    bool followRedirects = true;
    size_t maxBytes = 64u << 20;  // a longer reply is a failure
    // Work on the bytes that takes long. A worker does it right after the load, before the reply is given.
    std::function<void(const Bytes&)> digest = nullptr;
    int64_t maxMilliseconds = kMaxLoadMilliseconds;  // for a server's whole answer
    int maxSilentSeconds = 0;                        // a server that says nothing for so long; 0: any time
};

class Transport {
public:
    static constexpr const char* kDataFolder = "app:/data/";

    virtual ~Transport() = default;

    // The reply comes on the frame thread, never inside this call. An address that is refused comes back
    // as a failed reply. Server requests end after 10 s without a connection or 30 s in all.
    virtual void Fetch(FetchRequest request, std::function<void(FetchReply)> onReply) = 0;
};

// The address as it may stand in a log: up to its first "?".
std::string WithoutQuery(const std::string& address);
