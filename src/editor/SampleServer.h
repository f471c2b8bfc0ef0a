// Sends boards to a developer's own server, which keeps them as samples. Each drag of the player's hand is
// one; they leave one by one, a frame apart.
#pragma once

#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "editor/NetSocket.h"

enum SampleServerMessage : uint32_t {
    NM_SAMPLE_DATA = 1001,  // to the server: a board with a move, see DevSample.h
    NM_SAMPLES_NUM = 1002,  // kept for the number of samples
};

enum SampleServerState { SS_DISCONNECTED, SS_CONNECTING, SS_CONNECTED };

class SampleServer {
public:
    explicit SampleServer(const std::string& address);  // and port: "127.0.0.1:7096"

    void ToggleServerConnection();
    void ServerConnect();
    void ServerDisonnect();
    void SendSample(std::vector<uint8_t> data);  // dropped without a connection
    void ProcessServer();                        // once a frame

    // After a connection that failed it stays at SS_CONNECTING until the next toggle.
    SampleServerState lServerState = SS_DISCONNECTED;

private:
    struct NetRequest {
        uint32_t dwMessage;
        std::vector<uint8_t> byteArray;
    };

    const std::string sServerAddress;
    const int lPort;
    std::unique_ptr<NetSocket> ConnectionSocket;
    std::deque<NetRequest> RequestStack;
};
