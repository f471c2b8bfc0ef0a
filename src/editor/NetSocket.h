// A connection over which messages go: an id and data of any length. Both ways a message is 4 bytes id,
// 4 bytes length of the data, little-endian, and the data.
#pragma once

#include <cstdint>
#include <functional>
#include <span>
#include <string>
#include <vector>

#include "platform/TcpClient.h"

class NetSocket {
public:
    // The data is there only during the call.
    using Message = std::function<void(uint32_t id, std::span<const uint8_t> data)>;

    NetSocket(Message onMessage, std::function<void()> onConnect, std::function<void()> onClose);

    void Connect(const std::string& host, int port);
    void Close();
    void Send(uint32_t id, std::span<const uint8_t> data = {});  // does nothing without a connection
    void Process();                                              // once a frame; here the handlers are called

    bool IsConnected() const { return client.IsConnected(); }
    bool bConnectInProgress = false;

    static constexpr uint32_t kMaxData = 16 << 20;  // a longer message is none: the connection closes

private:
    void OnData(std::span<const uint8_t> bytes);
    void OnEnd(const std::string& reason);

    TcpClient client;
    const Message pProcessMessageCallback;
    const std::function<void()> pOnCloseCallback;
    std::vector<uint8_t> received;  // the beginning of a message
};
