// A sample server for tests, with room for one client.
#pragma once

#include <atomic>
#include <chrono>
#include <mutex>
#include <thread>
#include <vector>

#include "platform/LoopbackPort.h"
#include "platform/Transport.h"

class SamplePeer : public LoopbackPort {
public:
    // Keeps the samples that the client sends until it leaves.
    SamplePeer() : LoopbackPort(0), thread([this] { Listen(); }) {}
    // Sends these bytes piece by piece and closes.
    explicit SamplePeer(std::vector<Bytes> pieces)
        : LoopbackPort(0), thread([this, pieces = std::move(pieces)] { Talk(pieces); }) {}
    ~SamplePeer() {
        Stop();
        shutdown(connection, SHUT_RDWR);
        thread.join();
    }

    std::vector<Bytes> Samples() {
        const std::scoped_lock guard(mutex);
        return samples;
    }

private:
    bool Read(void* bytes, size_t length) {
        return recv(connection, bytes, length, MSG_WAITALL) == ssize_t(length);
    }
    void Listen() {
        connection = Accept();
        uint32_t header[2];  // id and length; this machine is little-endian, too
        while (Read(header, sizeof header)) {
            Bytes data(header[1]);
            if (!Read(data.data(), data.size())) break;
            const std::scoped_lock guard(mutex);
            if (header[0] == 1001) samples.push_back(std::move(data));
        }
        close(connection);
    }
    void Talk(const std::vector<Bytes>& pieces) {
        connection = Accept();
        for (const Bytes& piece : pieces) {
            send(connection, piece.data(), piece.size(), MSG_NOSIGNAL);
            std::this_thread::sleep_for(std::chrono::milliseconds(20));
        }
        close(connection);
    }

    std::atomic<int> connection = -1;
    std::mutex mutex;
    std::vector<Bytes> samples;
    std::thread thread;
};
