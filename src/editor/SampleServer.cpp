/*
 * Queues blocks of bytes and hands them to a socket one per call of ProcessServer, the oldest
 * first. The socket exists from the first connect until a disconnect drops it, and its callbacks
 * keep lServerState up to date. Nothing enters the queue until the socket reports a connection.
 */
#include "editor/SampleServer.h"

#include <cstdlib>

#include "platform/Log.h"

SampleServer::SampleServer(const std::string& address)
    : sServerAddress(address.substr(0, address.rfind(':'))),
      lPort(std::atoi(address.c_str() + address.rfind(':') + 1)) {}

void SampleServer::ToggleServerConnection() {
    // The socket's existence decides, not its state: after a failed attempt the first toggle only
    // clears it, the second connects anew.
    if (ConnectionSocket)
        ServerDisonnect();
    else
        ServerConnect();
}

void SampleServer::ServerConnect() {
    if (ConnectionSocket && ConnectionSocket->IsConnected()) return;
    if (!ConnectionSocket)
        ConnectionSocket = std::make_unique<NetSocket>(
            [](uint32_t id, std::span<const uint8_t>) {
                Trace("server message: [" + std::to_string(id) + "]");
            },
            [this] { lServerState = SS_CONNECTED; }, [this] { lServerState = SS_DISCONNECTED; });
    ConnectionSocket->Connect(sServerAddress, lPort);
    lServerState = SS_CONNECTING;
}

void SampleServer::ServerDisonnect() {
    ConnectionSocket = nullptr;
    lServerState = SS_DISCONNECTED;
}

void SampleServer::SendSample(std::vector<uint8_t> data) {
    if (ConnectionSocket && ConnectionSocket->IsConnected())
        RequestStack.push_back({NM_SAMPLE_DATA, std::move(data)});
}

void SampleServer::ProcessServer() {
    if (!ConnectionSocket) return;
    if (ConnectionSocket->IsConnected() && !RequestStack.empty()) {
        ConnectionSocket->Send(RequestStack.front().dwMessage, RequestStack.front().byteArray);
        RequestStack.pop_front();
    }
    ConnectionSocket->Process();
}
