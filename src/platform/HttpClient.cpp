/*
 * Runs web requests side by side on one thread through curl's multi interface. Send puts a
 * Transfer into waiting under the mutex and wakes the thread; Loop takes it over, Start sets it up
 * and moves it to running, and End turns its result into the reply. Only waiting and stopping are
 * shared under the mutex. running belongs to the thread until the destructor has joined it.
 */
#include "platform/HttpClient.h"

#include <curl/curl.h>

#include <algorithm>

#include <string>

namespace {

constexpr long kMaxRedirects = 5;

}  // namespace

// Curl holds pointers to this object and to the request's body, so it must stay at one address
// until its handle has left multi; that is why it lives in a unique_ptr.
struct HttpClient::Transfer {
    FetchRequest request;
    OnReply onReply;
    std::shared_ptr<Bytes> bytes = std::make_shared<Bytes>();
    CURL* easy = nullptr;

    // easy is still null in a transfer that was never started, which curl accepts here.
    ~Transfer() { curl_easy_cleanup(easy); }

    // Anything but the full length ends the transfer.
    static size_t Receive(char* data, size_t, size_t length, void* user) {
        Transfer& transfer = *static_cast<Transfer*>(user);
        // Written as a subtraction so that no sum can overflow; the stored size never exceeds
        // maxBytes. With maxBytes 100 and 90 stored, a piece of 20 is more than the 10 left, so 0
        // is returned and curl ends with CURLE_WRITE_ERROR, which End words as too long.
        if (length > transfer.request.maxBytes - transfer.bytes->size()) return 0;
        transfer.bytes->insert(transfer.bytes->end(), data, data + length);
        return length;
    }
};

HttpClient::HttpClient(Limits limits) : limits(limits) {
    // A static, so curl's global setup runs once however many clients there are.
    static const CURLcode initialized = curl_global_init(CURL_GLOBAL_DEFAULT);
    (void)initialized;
    multi = curl_multi_init();
    // Last, because Loop uses multi and the other members at once.
    thread = std::thread([this] { Loop(); });
}

HttpClient::~HttpClient() {
    {
        std::lock_guard lock(mutex);
        stopping = true;
    }
    curl_multi_wakeup(multi);
    // After the join nobody else touches running. Handles must leave multi before they are cleaned
    // up, and multi goes last.
    thread.join();
    for (const auto& transfer : running) curl_multi_remove_handle(multi, transfer->easy);
    running.clear();
    curl_multi_cleanup(multi);
}

void HttpClient::Send(FetchRequest request, OnReply onReply) {
    auto transfer = std::make_unique<Transfer>();
    transfer->request = std::move(request);
    transfer->onReply = std::move(onReply);
    {
        std::lock_guard lock(mutex);
        waiting.push_back(std::move(transfer));
    }
    // Without this the thread could sleep in its poll for up to a second before it sees the
    // request.
    curl_multi_wakeup(multi);
}

void HttpClient::Loop() {
    while (true) {
        std::vector<std::unique_ptr<Transfer>> started;
        {
            std::lock_guard lock(mutex);
            if (stopping) return;
            // Taking the whole list keeps the lock short. It isn't held while replies are given,
            // so an OnReply may call Send.
            started.swap(waiting);
        }
        for (auto& transfer : started) Start(std::move(transfer));

        int active = 0, left = 0;
        curl_multi_perform(multi, &active);
        while (const CURLMsg* message = curl_multi_info_read(multi, &left)) {
            if (message->msg != CURLMSG_DONE) continue;
            const CURLcode result = message->data.result;
            CURL* easy = message->easy_handle;
            // Removing the handle makes message invalid, so result and easy are copied out first.
            curl_multi_remove_handle(multi, easy);
            const auto ended = std::find_if(running.begin(), running.end(),
                                            [easy](const auto& transfer) { return transfer->easy == easy; });
            // End reads the transfer and its handle, so the erase that destroys both comes after
            // it.
            End(**ended, result);
            running.erase(ended);
        }
        curl_multi_poll(multi, nullptr, 0, 1000, nullptr);
    }
}

void HttpClient::Start(std::unique_ptr<Transfer> transfer) {
    CURL* easy = transfer->easy = curl_easy_init();
    const FetchRequest& request = transfer->request;
    curl_easy_setopt(easy, CURLOPT_URL, request.address.c_str());
    curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(easy, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(easy, CURLOPT_FOLLOWLOCATION, long(request.followRedirects));
    curl_easy_setopt(easy, CURLOPT_MAXREDIRS, kMaxRedirects);
    curl_easy_setopt(easy, CURLOPT_CONNECTTIMEOUT_MS, limits.connectMilliseconds);
    // At least 1, since curl takes 0 as no limit at all. With the default limits, 0 becomes 1 ms
    // and 60000 becomes 30000.
    curl_easy_setopt(easy, CURLOPT_TIMEOUT_MS,
                     std::clamp(long(request.maxMilliseconds), 1L, limits.totalMilliseconds));
    // A silence of 5 allows 5000 ms to connect and ends a transfer that stays below one byte a
    // second for 5 s. A silence of 60 leaves the default 10000 ms to connect. 0 sets neither.
    if (const long silence = request.maxSilentSeconds; silence > 0) {
        curl_easy_setopt(easy, CURLOPT_CONNECTTIMEOUT_MS,
                         std::min(1000 * silence, limits.connectMilliseconds));
        curl_easy_setopt(easy, CURLOPT_LOW_SPEED_TIME, silence);
        curl_easy_setopt(easy, CURLOPT_LOW_SPEED_LIMIT, 1L);  // bytes a second
    }
    // Keeps curl from using signals for timeouts, which don't go with threads.
    curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(easy, CURLOPT_ACCEPT_ENCODING, "");
    curl_easy_setopt(easy, CURLOPT_USERAGENT, "Coralvina");
    curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, Transfer::Receive);
    curl_easy_setopt(easy, CURLOPT_WRITEDATA, transfer.get());
    if (!request.body.empty()) {
        // The explicit size lets the body hold zero bytes. Curl doesn't copy the body but reads it
        // from the request in Transfer.
        curl_easy_setopt(easy, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.body.size()));
        curl_easy_setopt(easy, CURLOPT_POSTFIELDS, request.body.data());
    }
    curl_multi_add_handle(multi, easy);
    running.push_back(std::move(transfer));
}

// The error texts of curl itself may hold an address with its query, so only the general ones are used.
void HttpClient::End(Transfer& transfer, int result) {
    long status = 0;
    curl_easy_getinfo(transfer.easy, CURLINFO_RESPONSE_CODE, &status);
    FetchReply reply;
    if (result == CURLE_WRITE_ERROR) {
        reply.error = "longer than " + std::to_string(transfer.request.maxBytes) + " bytes";
    } else if (result != CURLE_OK) {
        reply.error = curl_easy_strerror(CURLcode(result));
    } else if (status < 200 || status >= 300) {
        reply.error = "status " + std::to_string(status);
    } else {
        reply.ok = true;
        reply.bytes = transfer.bytes;
    }
    // True for every timeout: connecting, total time or silence. Other failures, such as status
    // 404, leave it false.
    reply.final = result == CURLE_OPERATION_TIMEDOUT;
    // Runs on the client's thread, so a slow OnReply holds up all other transfers.
    transfer.onReply(std::move(reply));
}
