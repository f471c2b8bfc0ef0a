/*
 * Connects TcpClient to servers on loopback that echo, vanish, don't answer or don't read. A Peer
 * handles its one connection on a thread of its own, while the Client moves on only when the
 * test's thread calls Process. What happens to the client is noted as words in a string, which the
 * tests wait for and compare.
 */
#include "platform/TcpClient.h"

#include <gtest/gtest.h>

#include <future>
#include <thread>

#include "platform/LoopbackPort.h"
#include "platform/RunUntil.h"

namespace {

// A server on loopback with one connection, which it handles as the test wants. Closes it afterwards.
class Peer : public LoopbackPort {
public:
    // The other constructor runs first, so the port and the thread member exist before the new
    // thread uses them.
    explicit Peer(std::function<void(int connection)> handle) : Peer() {
        thread = std::thread([this, handle] {
            const int connection = Accept();
            handle(connection);
            close(connection);
        });
    }
    Peer() : LoopbackPort(0) {}
    ~Peer() {
        Stop();
        // The thread uses this object and must be over before it goes. A peer without a handler
        // has none.
        if (thread.joinable()) thread.join();
    }

private:
    std::thread thread;
};

// A client that keeps what happens to it.
struct Client : TcpClient {
    // The handlers keep a pointer to this object, so it must stay where it is.
    explicit Client(Limits limits = {}) : TcpClient(limits) {
        onConnect = [this] { events += "connected "; };
        onClose = [this] { events += "closed "; };
        onError = [this](const std::string& reason) {
            events += "failed ";
            EXPECT_FALSE(reason.empty());
        };
        onData = [this](std::span<const uint8_t> bytes) {
            received.insert(received.end(), bytes.begin(), bytes.end());
        };
    }
    void ProcessUntil(const std::string& event) {
        // Finds old events too: whoever waits for the same word twice has to clear the string in
        // between.
        RunUntil([&] { return events.find(event) != std::string::npos; }, [this] { Process(); });
    }
    std::string events;
    std::vector<uint8_t> received;
};

}  // namespace

TEST(TcpClient, BytesArriveWholeAndInOrderBothWays) {
    std::vector<uint8_t> message(3'000'000);
    // Changing bytes, for instance 10000 >> 7 = 78 at i = 100, can reveal lost or swapped pieces
    // where equal ones would not.
    for (size_t i = 0; i < message.size(); ++i) message[i] = uint8_t(i * i >> 7);
    Peer peer([&](int connection) {
        std::vector<uint8_t> all(message.size());
        // Waits for the whole message, so both directions carry all of it before the connection
        // closes.
        recv(connection, all.data(), all.size(), MSG_WAITALL);
        for (size_t sent = 0; sent < all.size();)
            sent += size_t(send(connection, all.data() + sent, all.size() - sent, MSG_NOSIGNAL));
    });
    Client client;
    client.Connect("localhost", peer.port);
    client.Send(message);  // too early: dropped
    EXPECT_EQ(client.PendingBytes(), 0u);
    client.ProcessUntil("connected");
    const auto middle = message.begin() + 1'000'000;
    client.Send({message.begin(), middle});
    client.Send({middle, message.end()});
    client.ProcessUntil("closed");
    EXPECT_EQ(client.events, "connected closed ");
    EXPECT_TRUE(client.received == message);
    EXPECT_FALSE(client.IsConnected());
}

TEST(TcpClient, NobodyThereOrNobodyAnswering) {
    Client client({.connectMilliseconds = 200});
    int port = 0;
    {
        // Gives up its port at the end of the block, which leaves a number where nobody listens.
        Peer gone;
        port = gone.port;
    }
    client.Connect("127.0.0.1", port);
    client.ProcessUntil("failed");
    EXPECT_EQ(client.events, "failed ");

    // A queue of one that is full: the next one's call is never taken.
    Peer busy;
    Client first;
    first.Connect("127.0.0.1", busy.port);
    first.ProcessUntil("connected");
    client.events.clear();
    client.Connect("127.0.0.1", busy.port);
    client.ProcessUntil("failed");
    EXPECT_EQ(client.events, "failed ");
}

TEST(TcpClient, AServerThatTakesNothingIsGivenUp) {
    Client client({.sendMilliseconds = 200});
    std::promise<void> over;
    // Holds the connection open without reading, so the client's bytes pile up until it can't send
    // more.
    Peer peer([&](int) { over.get_future().wait(); });
    client.Connect("127.0.0.1", peer.port);
    client.ProcessUntil("connected");
    client.Send(std::vector<uint8_t>(32 << 20));
    client.ProcessUntil("failed");
    // Has to come before the peer is destroyed, which joins the thread that waits for this.
    over.set_value();
    EXPECT_EQ(client.events, "connected failed ");
}
