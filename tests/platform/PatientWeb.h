// The real web, but the game gets each reply at once: no frame passes while it is on its way.
#pragma once

#include <chrono>
#include <optional>
#include <thread>

#include "platform/TransportReal.h"
#include "platform/WorkersThreads.h"

class PatientWeb : public Transport {
public:
    // Long enough for a busy machine; shorter where a server is silent on purpose
    explicit PatientWeb(int milliseconds = 1000) : milliseconds(milliseconds) {}

    void Fetch(FetchRequest request, std::function<void(FetchReply)> onReply) override {
        std::optional<FetchReply> reply;
        transport.Fetch(std::move(request), [&](FetchReply found) { reply = std::move(found); });
        for (; !reply; workers.Deliver()) std::this_thread::sleep_for(std::chrono::microseconds(200));
        onReply(*reply);
    }

private:
    const int milliseconds;
    WorkersThreads workers{1};
    TransportReal transport{
        workers, "", {.connectMilliseconds = milliseconds, .totalMilliseconds = milliseconds}};
};
