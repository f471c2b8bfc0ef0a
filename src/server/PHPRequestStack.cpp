#include "server/PHPRequestStack.h"

#include <algorithm>

#include "platform/Codec.h"

namespace {

constexpr size_t kReplyMax = 16u << 20;

std::string Escape(const std::string& value) {
    static constexpr char kDigits[] = "0123456789ABCDEF";
    static constexpr std::string_view kPlain =
        "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_.~";
    std::string text;
    for (const char c : value) {
        if (kPlain.find(c) != std::string_view::npos)
            text += c;
        else
            text += {'%', kDigits[uint8_t(c) >> 4], kDigits[uint8_t(c) & 15]};
    }
    return text;
}

// Over the plain values in the order of their names. The two names of players are sent, but not signed.
std::string Signature(const PHPRequest& request, const std::string& secret) {
    auto params = request.params;
    std::erase_if(params,
                  [](const auto& param) { return param.first == "runame" || param.first == "runame2"; });
    std::stable_sort(params.begin(), params.end(),
                     [](const auto& a, const auto& b) { return a.first < b.first; });
    std::string text;
    for (const auto& [name, value] : params) text += name + "=" + value;
    return Md5(text + secret);
}

}  // namespace

PHPRequestStack::PHPRequestStack(Transport& transport, ServerSettings settings, ReplyReader reader)
    : transport(transport), settings(std::move(settings)), reader(std::move(reader)) {}

std::string PHPRequestStack::PHPSignRequest(const PHPRequest& request) const {
    if (request.params.empty()) return request.script;
    std::string text = request.script + "?";
    for (const auto& [name, value] : request.params) text += name + "=" + Escape(value) + "&";
    return text + "ssign=" + Signature(request, settings.APP_SECRET_SIGN);
}

bool PHPRequestStack::PHPCall(const PHPRequest& request) {
    if (!settings.IsComplete()) return false;
    stack.push_back({request.script, settings.sServerName + PHPSignRequest(request), request.sPostData,
                     request.wanted});
    return true;
}

void PHPRequestStack::Send() {
    load = std::make_shared<std::optional<FetchReply>>();
    if (stack.front().wanted && !stack.front().wanted()) {
        *load = FetchReply{.final = true};
        return;
    }
    transport.Fetch({stack.front().sRequest, stack.front().sPostData, false, kReplyMax},
                    [load = load](FetchReply reply) { *load = std::move(reply); });
}

void PHPRequestStack::ProcessFrame() {
    if (stack.empty()) return;
    if (!load) Send();
    if (!load->has_value()) return;

    const FetchReply reply = **load;
    if (!reply.ok && !reply.final && lRetry > 0) {
        lRetry--;
        return Send();
    }
    load.reset();
    const Entry done = std::move(stack.front());
    stack.pop_front();
    if (reader) reader(reply.ok ? reply.bytes.get() : nullptr, done.sScript);  // may add requests
}

std::string GenerateRandomString(int strlen) {
    static constexpr std::string_view kLetters =
        "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ012345678";
    std::string text;
    for (int i = 0; i < strlen; i++) text += kLetters[uint64_t(SystemRandom()) * kLetters.size() >> 32];
    return text;
}
