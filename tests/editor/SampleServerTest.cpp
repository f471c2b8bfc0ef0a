/*
 * Runs the sample code over real loopback sockets, with a SamplePeer as the other end. The socket
 * tests cut messages into pieces and look at what comes out. The last test follows boards all the
 * way round: a move calls the learn callback, the sample goes to the peer, its bytes become files,
 * and the viewer puts them back onto the board. Nothing moves on the client's side unless Process
 * or ProcessServer is called, so the waits pump them through RunUntil.
 */
#include "editor/SampleServer.h"

#include <gtest/gtest.h>

#include <chrono>
#include <functional>
#include <thread>

#include "editor/DevSamples.h"
#include "editor/SamplePeer.h"
#include "match3/TestBoard.h"
#include "match3_view/BoardScreen.h"
#include "platform/RunUntil.h"

namespace {

// A message as it goes over the wire.
Bytes Message(uint32_t id, const Bytes& data, int size = -1) {
    // The id and the length go first, both little-endian, then the data. A size of 0 or more
    // replaces the true length, to announce more bytes than follow.
    Bytes bytes;
    for (const uint32_t number : {id, uint32_t(size < 0 ? int(data.size()) : size)})
        for (const int shift : {0, 8, 16, 24}) bytes.push_back(uint8_t(number >> shift));
    bytes.insert(bytes.end(), data.begin(), data.end());
    return bytes;
}

// What a socket hears from a server that sends these pieces and closes.
std::string Hear(const std::vector<Bytes>& pieces) {
    SamplePeer peer(pieces);
    std::string heard;
    // The callbacks write into the string declared above, which outlives the socket because locals
    // are destroyed in reverse order.
    NetSocket socket(
        [&](uint32_t id, std::span<const uint8_t> data) {
            heard += std::to_string(id) + ":" + std::string(data.begin(), data.end()) + " ";
        },
        [] {}, [&] { heard += "closed"; });
    socket.Connect("127.0.0.1", peer.port);
    // The closing callback comes last, so once it has been heard, nothing more is expected.
    EXPECT_TRUE(RunUntil([&] { return heard.ends_with("closed"); }, [&] { socket.Process(); })) << heard;
    return heard;
}

TEST(NetSocket, MessagesArriveWholeHoweverTheyAreCut) {
    const Bytes one = Message(7, {'a', 'b'}), empty = Message(8, {}), two = Message(9, {'c', 'd', 'e'});
    Bytes all = one;
    for (const Bytes& next : {empty, two}) all.insert(all.end(), next.begin(), next.end());
    EXPECT_EQ(Hear({all}), "7:ab 8: 9:cde closed");
    // The messages take 10, 8 and 11 bytes. The cuts fall inside the first header, between a and
    // b, and before the final e; the third piece holds the end of one message, a whole one and
    // most of another.
    EXPECT_EQ(Hear({{all.begin(), all.begin() + 5},
                    {all.begin() + 5, all.begin() + 9},
                    {all.begin() + 9, all.begin() + 28},
                    {all.begin() + 28, all.end()}}),
              "7:ab 8: 9:cde closed");
    EXPECT_EQ(Hear({one, Message(9, {'c'}, 3)}), "7:ab closed");               // ends in the middle
    EXPECT_EQ(Hear({one, Message(9, {'c'}, (16 << 20) + 1)}), "7:ab closed");  // nobody means such a length
}

TEST(SampleServer, StaysUndecidedWithoutAServer) {
    // The temporary port is gone at the end of this line, so its number is one where nobody
    // listens.
    const int port = LoopbackPort(0).port;  // closed again
    SampleServer server("127.0.0.1:" + std::to_string(port));
    server.ToggleServerConnection();
    for (int i = 0; i < 100; ++i) {
        // Sending before there is a connection must neither fail nor change the state.
        server.SendSample({1, 2, 3});
        server.ProcessServer();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_EQ(server.lServerState, SS_CONNECTING);
    server.ToggleServerConnection();
    EXPECT_EQ(server.lServerState, SS_DISCONNECTED);
}

TEST(DevSample, HoldsABoardOnlyAsAWhole) {
    TestBoard test("1 . 4\n0 12 5");
    const Bytes bytes = BuildSampleFileData(test.board, 4, 5);
    // Bytes 4 and 5 after the first are the two ends of the move. From the eighth byte on come the
    // cells: a lone 0 for a hole, otherwise 1 and the token plus one. So token 12 is 1, 13, and a
    // cell without a token is 1, 0, which loads as -1.
    EXPECT_EQ(bytes, (Bytes{1, 4, 5, 3, 2, 13, 9, 1, 2, 0, 1, 5, 1, 0, 1, 13, 1, 6}));
    // A file has four more bytes in front than the sample that was sent. Their value doesn't
    // matter here: nines in this test, zeros in the next one.
    Bytes file = {9, 9, 9, 9};
    file.insert(file.end(), bytes.begin(), bytes.end());
    DevSample sample;
    ASSERT_TRUE(sample.Load(file));
    EXPECT_EQ(sample.map, (std::vector<int32_t>{1, 0, 1, 1, 1, 1}));
    EXPECT_EQ(sample.tokens, (std::vector<int32_t>{1, 0, 4, -1, 12, 5}));
    EXPECT_EQ(std::pair(sample.swap_node0, sample.swap_node1), std::pair(4, 5));
    for (size_t length = 0; length < file.size(); ++length)
        EXPECT_FALSE(DevSample().Load(std::span(file).first(length))) << length;
}

// What the board shows, without what has not landed yet.
std::vector<int> Ids(const M3Board& board) {
    std::vector<int> ids;
    // A hole and a cell without a token both give 0.
    for (const M3Node& cell : board.map_config) ids.push_back(cell.token ? cell.token->id : 0);
    return ids;
}

TEST(DevSamples, BoardsGoToTheServerAndComeBackOntoTheBoard) {
    BoardScreen screen;
    screen.Open(2);  // with holes
    M3Board& board = screen.map->board;
    SamplePeer peer;
    SampleServer server("127.0.0.1:" + std::to_string(peer.port));
    server.ServerConnect();
    ASSERT_TRUE(
        RunUntil([&] { return server.lServerState == SS_CONNECTED; }, [&] { server.ProcessServer(); }));

    std::vector<std::vector<int>> boards;
    board.pLearnCallback_BuildInput = [&](int host, int target) {
        // The picture of the board is taken in the same call that builds the sample, so boards[i]
        // is what the i-th sample must bring back.
        boards.push_back(Ids(board));
        server.SendSample(BuildSampleFileData(board, host, target));
    };
    for (int drag = 0; drag < 3; ++drag) {
        const auto [from, to] = screen.FindMove();
        screen.Drag(from, to);
        ASSERT_TRUE(screen.Settle());
    }
    ASSERT_EQ(boards.size(), 3u);
    // The peer's thread collects the samples, so they may arrive some time after the last drag.
    ASSERT_TRUE(RunUntil([&] { return peer.Samples().size() == 3; }, [&] { server.ProcessServer(); }));

    int number = 0;
    for (const Bytes& data : peer.Samples()) {
        Bytes& file = screen.machine.transport.files["samples/" + std::to_string(number) + ".smp"];
        file.assign(4, 0);
        file.insert(file.end(), data.begin(), data.end());
        // The files get the numbers 0, 2 and 4. Number 1 is broken and number 3 doesn't exist, and
        // neither may end the search.
        number += 2;
    }
    screen.machine.transport.files["samples/1.smp"] = Bytes(20, 5);  // broken: passed over
    DevSamples samples(screen.geo, *screen.map);
    samples.ViewDevSample();
    for (int i = 0; i < 100; ++i) screen.LoadPictures();
    ASSERT_EQ(samples.dev_samples.size(), 3u);
    // The first call steps on to the second sample. Going back gives the first, and going back
    // again wraps round to the last.
    EXPECT_EQ(Ids(board), boards[1]);
    samples.ViewDevSample(-1);
    EXPECT_EQ(Ids(board), boards[0]);
    samples.ViewDevSample(-1);
    EXPECT_EQ(Ids(board), boards[2]);

    // Also in the middle of a move, and onto a board of another shape
    const auto [from, to] = screen.FindMove();
    screen.Drag(from, to);
    // A tenth of a second is too short for the move to end, so the sample replaces tokens that are
    // still under way.
    screen.Run(0.1);
    samples.ViewDevSample();
    EXPECT_TRUE(screen.Settle());
    screen.Open(7);
    samples.ViewDevSample();
    EXPECT_TRUE(screen.Settle());
}

}  // namespace
