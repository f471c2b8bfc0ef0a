// Requests to web servers, all on one thread of its own. A request has 10 s to
// find its server and 30 s in all.
#pragma once

#include <functional>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

#include "platform/Transport.h"

class HttpClient {
public:
    using OnReply = std::function<void(FetchReply)>;  // called on the client's thread

    struct Limits {
        long connectMilliseconds = 10'000;
        long totalMilliseconds = 30'000;
    };

    HttpClient() : HttpClient(Limits{}) {}
    explicit HttpClient(Limits limits);
    ~HttpClient();  // breaks off what is under way; its replies never come

    void Send(FetchRequest request, OnReply onReply);

private:
    struct Transfer;

    void Loop();
    void Start(std::unique_ptr<Transfer> transfer);
    void End(Transfer& transfer, int result);

    const Limits limits;
    void* multi;                                     // curl's
    std::vector<std::unique_ptr<Transfer>> running;  // the thread's own

    std::mutex mutex;
    std::vector<std::unique_ptr<Transfer>> waiting;
    bool stopping = false;
    std::thread thread;
};
