// The real web, but the game gets each reply at once: no frame passes while it is on its way.
#pragma once

#include <chrono>
#include <optional>
#include <thread>

#include "platform/TransportReal.h"
#include "platform/WorkersThreads.h"

class PatientWeb : public Transport {
public:
    void Fetch(FetchRequest request, std::function<void(FetchReply)> onReply) override {
        std::optional<FetchReply> reply;
        transport.Fetch(std::move(request), [&](FetchReply found) { reply = std::move(found); });
        for (; !reply; workers.Deliver()) std::this_thread::sleep_for(std::chrono::microseconds(200));
        onReply(*reply);
    }

private:
    WorkersThreads workers{1};
    TransportReal transport{workers, "", {.connectMilliseconds = 1000, .totalMilliseconds = 1000}};
};
