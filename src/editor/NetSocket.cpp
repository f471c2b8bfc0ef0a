/*
 * Cuts the stream of a TCP connection into messages and puts a header before each one sent. Bytes
 * gather in received until a message is whole, then the handler gets it. An end by the server or
 * by a message that is too long goes through OnEnd to the close handler; a connection error is
 * logged without calling it.
 */
#include "editor/NetSocket.h"

#include <array>

#include "models/ByteReader.h"
#include "platform/Log.h"

namespace {

constexpr size_t kHeader = 8;

}  // namespace

NetSocket::NetSocket(Message onMessage, std::function<void()> onConnect, std::function<void()> onClose)
    : pProcessMessageCallback(std::move(onMessage)), pOnCloseCallback(std::move(onClose)) {
    client.onConnect = [this, onConnect = std::move(onConnect)] {
        bConnectInProgress = false;
        onConnect();
    };
    client.onData = [this](std::span<const uint8_t> bytes) { OnData(bytes); };
    client.onClose = [this] { OnEnd("closed by the server"); };
    client.onError = [this](const std::string& reason) {
        bConnectInProgress = false;
        Trace("sample server: " + reason);
    };
}

void NetSocket::Connect(const std::string& host, int port) {
    // Left-over bytes of an earlier connection would be taken for a header.
    received.clear();
    bConnectInProgress = true;
    client.Connect(host, port);
}

void NetSocket::Close() {
    bConnectInProgress = false;
    client.Close();
}

void NetSocket::OnEnd(const std::string& reason) {
    Trace("sample server: " + reason);
    Close();
    pOnCloseCallback();
}

void NetSocket::Send(uint32_t id, std::span<const uint8_t> data) {
    std::array<uint8_t, kHeader> header;
    for (size_t i = 0; i < 4; ++i) {
        header[i] = uint8_t(id >> 8 * i);
        header[4 + i] = uint8_t(data.size() >> 8 * i);
    }
    client.Send(header);
    client.Send(data);
}

void NetSocket::Process() {
    client.Process();
}

void NetSocket::OnData(std::span<const uint8_t> bytes) {
    received.insert(received.end(), bytes.begin(), bytes.end());
    size_t done = 0;
    while (received.size() - done >= kHeader) {
        const std::span<const uint8_t> rest = std::span(received).subspan(done);
        ByteReader reader(rest);
        const uint32_t id = reader.U32(), size = reader.U32();
        // Tested before waiting for the data, so that a huge length is refused at once instead of
        // being collected.
        if (size > kMaxData) return OnEnd("a message of " + std::to_string(size) + " bytes");
        if (rest.size() - kHeader < size) break;
        pProcessMessageCallback(id, rest.subspan(kHeader, size));
        done += kHeader + size;
    }
    // Only after the loop, since the handlers read straight from received. If 19 bytes came and
    // the first message has 5 bytes of data, 8 + 5 = 13 go and 6 stay.
    received.erase(received.begin(), received.begin() + ptrdiff_t(done));
}
