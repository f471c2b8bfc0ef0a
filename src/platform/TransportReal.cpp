/*
 * Sends each request one of three ways: to a file read on a worker, to the HTTP client, or
 * straight to a refusal. All three end in the same function on a worker, which digests the bytes
 * of a good reply and returns the call of onReply for Deliver. So even a refusal never arrives
 * inside Fetch.
 */
#include "platform/TransportReal.h"

#include <cctype>
#include <fstream>

bool IsInnerName(std::string_view name) {
    if (name.empty() || name.find('\0') != name.npos) return false;
    if (name[0] == '/' || name[0] == '\\') return false;
    // The cast is needed because isalpha isn't defined for negative characters.
    if (name.size() > 1 && name[1] == ':' && std::isalpha(uint8_t(name[0]))) return false;
    // Goes through the parts between slashes of both kinds: "a/../b" fails at its second part,
    // while "a..b" is a single part and passes. After the last part, begin is past the size and
    // the loop ends.
    for (size_t begin = 0; begin <= name.size();) {
        const size_t end = std::min(name.find_first_of("/\\", begin), name.size());
        if (name.substr(begin, end - begin) == "..") return false;
        begin = end + 1;
    }
    return true;
}

TransportReal::TransportReal(Workers& workers, std::filesystem::path dataFolder, HttpClient::Limits limits)
    : workers(workers), dataFolder(std::move(dataFolder)), http(limits) {}

void TransportReal::Fetch(FetchRequest request, std::function<void(FetchReply)> onReply) {
    const std::string& address = request.address;
    // Holds copies of its own, since the request is moved away below while the load still runs.
    const auto finish = [onReply, digest = request.digest](const FetchReply& reply) -> Workers::Result {
        if (reply.ok && digest) digest(*reply.bytes);
        return [onReply, reply] { onReply(reply); };
    };
    const auto deliver = [this, finish](const FetchReply& reply) {
        workers.Run([finish, reply] { return finish(reply); });
    };
    if (address.starts_with(kDataFolder)) {
        // "app:/data/db/k7db.xml?v=62" becomes "db/k7db.xml".
        const std::string name = WithoutQuery(address).substr(std::string_view(kDataFolder).size());
        workers.Run(
            [this, finish, name, maxBytes = request.maxBytes] { return finish(ReadFile(name, maxBytes)); });
    } else if ((address.starts_with("http://") || address.starts_with("https://")) &&
               address.find('\0') == address.npos) {
        http.Send(std::move(request), deliver);
    } else {
        deliver({false, nullptr, "refused address", true, true});
    }
}

FetchReply TransportReal::ReadFile(const std::string& name, size_t maxBytes) const {
    if (!IsInnerName(name)) return {false, nullptr, "refused name", true, true};
    const std::filesystem::path path = dataFolder / name;
    std::error_code error;
    if (!std::filesystem::is_regular_file(path, error)) return {false, nullptr, "no such file"};
    // On an error this is the largest number there is, so the limit refuses it before memory is
    // taken.
    const uintmax_t length = std::filesystem::file_size(path, error);
    if (length > maxBytes) return {false, nullptr, "too long"};
    std::ifstream file(path, std::ios::binary);
    auto bytes = std::make_shared<Bytes>(length);
    // A file that has become shorter since fails here, rather than ending in zeros.
    if (!file.read(reinterpret_cast<char*>(bytes->data()), std::streamsize(length)))
        return {false, nullptr, "can't be read"};
    return {true, std::move(bytes), ""};
}
