/*
 * Has curl make the connection and then moves plain bytes over it. Process drives everything: it
 * takes the state from Connecting to Connected, then sends from the buffer that Send fills, then
 * receives. The multi handle lives as long as the client, an easy handle only as long as one
 * connection.
 */
#include "platform/TcpClient.h"

#include <curl/curl.h>

#include <array>

TcpClient::TcpClient(Limits limits) : limits(limits) {
    // Once for the whole process, however many clients there are.
    static const CURLcode initialized = curl_global_init(CURL_GLOBAL_DEFAULT);
    (void)initialized;
    multi = curl_multi_init();
}

TcpClient::~TcpClient() {
    Close();
    curl_multi_cleanup(multi);
}

// The address has to name some protocol, but no word of it is ever spoken.
void TcpClient::Connect(const std::string& host, int port) {
    Close();
    easy = curl_easy_init();
    curl_easy_setopt(easy, CURLOPT_URL, ("http://" + host + ":" + std::to_string(port)).c_str());
    curl_easy_setopt(easy, CURLOPT_CONNECT_ONLY, 1L);
    // An empty proxy also overrules one named in the environment.
    curl_easy_setopt(easy, CURLOPT_PROXY, "");
    curl_easy_setopt(easy, CURLOPT_CONNECTTIMEOUT_MS, long(limits.connectMilliseconds));
    curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(easy, CURLOPT_QUICK_EXIT, 1L);  // closing doesn't wait for a name server
    curl_multi_add_handle(multi, easy);
    state = Connecting;
}

void TcpClient::Close() {
    if (easy) {
        curl_multi_remove_handle(multi, easy);
        curl_easy_cleanup(easy);
    }
    easy = nullptr;
    state = Closed;
    unsent.clear();
}

void TcpClient::Fail(const std::string& reason) {
    // Closed first, so that the callback can call Connect without its new connection being closed
    // here.
    Close();
    if (onError) onError(reason);
}

void TcpClient::Send(std::span<const uint8_t> bytes) {
    if (!IsConnected()) return;
    // The time limit starts with the first waiting byte. Otherwise a pause of 40 s before it would
    // count as 40 s without progress, over the default limit of 30 s.
    if (unsent.empty()) lastSent = std::chrono::steady_clock::now();
    unsent.insert(unsent.end(), bytes.begin(), bytes.end());
}

void TcpClient::Process() {
    // The state is looked at anew before each step, as a failure or a callback may have changed
    // it. What onConnect sends goes out in the same call.
    if (state == Connecting) ProcessConnect();
    if (state == Connected) ProcessSend();
    if (state == Connected) ProcessReceive();
}

void TcpClient::ProcessConnect() {
    int active = 0, left = 0;
    curl_multi_perform(multi, &active);
    const CURLMsg* message = curl_multi_info_read(multi, &left);
    if (!message || message->msg != CURLMSG_DONE) return;
    // The text is fetched before Fail closes the handle that the message belongs to.
    if (message->data.result != CURLE_OK) return Fail(curl_easy_strerror(message->data.result));
    state = Connected;
    if (onConnect) onConnect();
}

void TcpClient::ProcessSend() {
    if (unsent.empty()) return;
    size_t sent = 0;
    const CURLcode result = curl_easy_send(easy, unsent.data(), unsent.size(), &sent);
    if (result != CURLE_OK && result != CURLE_AGAIN) return Fail(curl_easy_strerror(result));
    const auto now = std::chrono::steady_clock::now();
    if (sent > 0) {
        unsent.erase(unsent.begin(), unsent.begin() + ptrdiff_t(sent));
        lastSent = now;
    } else if (now - lastSent > std::chrono::milliseconds(limits.sendMilliseconds)) {
        Fail("the server takes no data");
    }
}

// At most so much a frame that a fast server can't hold it up.
void TcpClient::ProcessReceive() {
    // 16 pieces of 65536 bytes are 1 MiB in one call at most.
    constexpr int kPieces = 16;
    std::array<uint8_t, 65536> piece;
    for (int i = 0; i < kPieces; ++i) {
        size_t length = 0;
        const CURLcode result = curl_easy_recv(easy, piece.data(), piece.size(), &length);
        if (result == CURLE_AGAIN) return;
        if (result != CURLE_OK) return Fail(curl_easy_strerror(result));
        // Success without any bytes means that the server has closed its side.
        if (length == 0) {
            Close();
            if (onClose) onClose();
            return;
        }
        if (onData) onData({piece.data(), length});
        if (state != Connected) return;  // closed, or begun anew
    }
}
