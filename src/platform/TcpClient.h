// A connection to a server over TCP, for bytes of any kind. Nothing here waits: Process, once a frame, does
// what the network is ready for and reports it.
//
//     TcpClient client;
//     client.onData = [&](std::span<const uint8_t> bytes) { ... };
//     client.Connect("localhost", 7096);
//
// A callback may close the connection or begin another, but not destroy the client.
#pragma once

#include <chrono>
#include <cstdint>
#include <functional>
#include <span>
#include <string>
#include <vector>

class TcpClient {
public:
    struct Limits {
        int connectMilliseconds = 10'000;
        int sendMilliseconds = 30'000;  // without the server taking a single byte
    };

    TcpClient() : TcpClient(Limits{}) {}
    explicit TcpClient(Limits limits);
    ~TcpClient();
    TcpClient(const TcpClient&) = delete;

    void Connect(const std::string& host, int port);  // closes an earlier connection first
    void Close();
    void Send(std::span<const uint8_t> bytes);  // in full and in order; does nothing without a connection
    void Process();

    bool IsConnected() const { return state == Connected; }
    size_t PendingBytes() const { return unsent.size(); }

    std::function<void()> onConnect;
    std::function<void(std::span<const uint8_t>)> onData;    // as it arrives, in pieces of any length
    std::function<void()> onClose;                           // by the server
    std::function<void(const std::string& reason)> onError;  // no connection, or it is lost

private:
    enum State { Closed, Connecting, Connected };

    void ProcessConnect();
    void ProcessSend();
    void ProcessReceive();
    void Fail(const std::string& reason);

    const Limits limits;
    State state = Closed;
    void* multi = nullptr;  // curl's
    void* easy = nullptr;
    std::vector<uint8_t> unsent;
    std::chrono::steady_clock::time_point lastSent;  // or when there was nothing to send
};
