/*
 * Fetches files and web addresses through TransportReal, with a temporary data folder and an
 * HttpPeer that gives prepared answers. The fixture's Fetch turns the callback into a return value
 * by delivering the workers' results until the reply is there. The tests check that nothing
 * outside the data folder can be read, that server faults become failed replies which don't give
 * away the query, and that silent servers don't hold up the program.
 */
#include "platform/TransportReal.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <chrono>
#include <fstream>
#include <optional>
#include <thread>

#include "platform/HttpPeer.h"
#include "platform/RunUntil.h"
#include "platform/WorkersThreads.h"

namespace {

// The query contains the word that error messages are searched for later.
constexpr const char* kPage = "table.php?key=secret";

// Extra headers go right before the blank line, so each has to bring its own line end.
std::string Answer(const std::string& body, const std::string& status = "200 OK",
                   const std::string& more = "") {
    return "HTTP/1.1 " + status + "\r\nContent-Length: " + std::to_string(body.size()) +
           "\r\nConnection: close\r\n" + more + "\r\n" + body;
}

// Everybody gets the same answer.
HttpPeer::Answer Always(const std::string& answer) {
    return [answer](const std::string&) { return answer; };
}

class TransportTest : public testing::Test {
protected:
    std::filesystem::path folder = testing::TempDir() + "transport" + std::to_string(getpid());
    WorkersThreads workers{2};
    TransportReal transport{workers, folder / "data"};
    // For the server that never answers, where the usual limits would make the test slow.
    TransportReal impatient{workers, folder / "data", {300, 300}};

    TransportTest() {
        std::filesystem::create_directories(folder / "data/db");
        // Lies beside the data folder and does exist, so a refusal below can't be put down to a
        // missing file.
        std::ofstream(folder / "secret") << "secret";
        std::ofstream(folder / "data/db/a.xml") << "<a/>";
    }
    ~TransportTest() override { std::filesystem::remove_all(folder); }

    FetchReply Fetch(FetchRequest request) { return Fetch(std::move(request), transport); }
    FetchReply Fetch(FetchRequest request, Transport& through) {
        std::optional<FetchReply> reply;
        through.Fetch(std::move(request), [&](FetchReply got) { reply = std::move(got); });
        // The reply may not come from within Fetch itself, only later through Deliver.
        EXPECT_FALSE(reply);
        EXPECT_TRUE(RunUntil([&] { return reply.has_value(); }, [this] { workers.Deliver(); }));
        // After a wait in vain the test goes on with an empty reply instead of reading a missing
        // one.
        return reply.value_or(FetchReply{});
    }
    static std::string Text(const FetchReply& reply) {
        // Tells a reply without bytes from one with an empty body.
        return reply.bytes ? std::string(reply.bytes->begin(), reply.bytes->end()) : "none";
    }
};

}  // namespace

TEST_F(TransportTest, FilesComeFromTheDataFolderAndFromNowhereElse) {
    // The query is no part of the file's name.
    EXPECT_EQ(Text(Fetch({"app:/data/db/a.xml?v=62"})), "<a/>");
    // Ways out of the folder by either slash, by absolute paths, by a drive and by other schemes,
    // then a folder, a missing file and empty names. The name with a zero byte needs its length,
    // 18 + 1 + 4 = 23; without it the text would end at the zero and name the good file.
    const std::string refused[] = {"app:/data/../secret",
                                   "app:/data/db/../../secret",
                                   "app:/data/db\\..\\..\\secret",
                                   "app:/data/" + (folder / "secret").string(),
                                   "app:/data/\\secret",
                                   "app:/data/c:secret",
                                   std::string("app:/data/db/a.xml\0.png", 23),
                                   "file://" + (folder / "secret").string(),
                                   "ftp://127.0.0.1/secret",
                                   (folder / "secret").string(),
                                   "app:/data/db",
                                   "app:/data/missing",
                                   "app:/data/",
                                   ""};
    for (const std::string& address : refused) {
        const FetchReply reply = Fetch({address});
        EXPECT_FALSE(reply.ok) << address;
        EXPECT_FALSE(reply.bytes) << address;
        EXPECT_NE(reply.error, "") << address;
    }
}

TEST_F(TransportTest, AServerGetsTheBodyAndItsReplyComesBackWhole) {
    const std::string body(300'000, 'x');
    HttpPeer peer(Always(Answer(body)));
    EXPECT_EQ(Text(Fetch({peer.Address() + kPage, "name=a&b=c"})), body);
    // Throws if no request has arrived, which fails the test.
    const std::string asked = peer.Requests().at(0);
    EXPECT_TRUE(asked.starts_with("POST /table.php?key=secret HTTP/1.1\r\n")) << asked;
    EXPECT_TRUE(asked.ends_with("\r\n\r\nname=a&b=c")) << asked;
}

TEST_F(TransportTest, WhateverAServerDoesWrongIsAFailureWithoutTheQueryInIt) {
    // Only silence is final. In \"breaks off\" the headers take 58 of the 90 characters, so 32 of
    // the 50 promised bytes arrive. \"talks too long\" is one byte over its limit of 100.
    struct {
        const char* what;
        std::string answer;
        size_t maxBytes;
        bool final;
    } const cases[] = {
        {"refuses", Answer("no", "404 Not Found"), 100, false},
        {"breaks off", Answer(std::string(50, 'x')).substr(0, 90), 100, false},
        {"talks too long", Answer(std::string(101, 'x')), 100, false},
        {"sends elsewhere", Answer("", "302 Found", "Location: file:///etc/passwd\r\n"), 100, false},
        {"never answers", "", 100, true},
        {"speaks something else", "\r\n\r\n", 100, false},
    };
    for (const auto& wrong : cases) {
        HttpPeer peer(Always(wrong.answer));
        const FetchReply reply = Fetch({peer.Address() + kPage, "", true, wrong.maxBytes},
                                       wrong.answer.empty() ? impatient : transport);
        EXPECT_FALSE(reply.ok) << wrong.what;
        EXPECT_FALSE(reply.bytes) << wrong.what;
        EXPECT_EQ(reply.final, wrong.final) << wrong.what;
        EXPECT_NE(reply.error, "") << wrong.what;
        EXPECT_EQ(reply.error.find("secret"), std::string::npos) << reply.error;
    }
    EXPECT_FALSE(Fetch({"http://127.0.0.1:1/nobody"}).ok);
}

TEST_F(TransportTest, ASilentServerIsGivenUpAsEarlyAsTheRequestTells) {
    HttpPeer peer(Always(""));
    const auto start = std::chrono::steady_clock::now();
    FetchRequest request{peer.Address()};
    // The ordinary transport is used here, so the early end can come only from the request's own
    // limit.
    request.maxSilentSeconds = 1;
    const FetchReply reply = Fetch(request);
    EXPECT_TRUE(!reply.ok && reply.final) << "no second try: " << reply.error;
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(10)) << "of 30";
}

TEST_F(TransportTest, EndingWithoutWaitingForASilentServer) {
    HttpPeer peer(Always(""));
    const auto start = std::chrono::steady_clock::now();
    {
        // Destroyed at the end of the block with its request still open; the callback must not be
        // called even then.
        HttpClient client;  // would wait for 30 s
        client.Send({peer.Address()}, [](FetchReply) { FAIL(); });
        // Gives the request time to get under way.
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
    }
    // Stands after the block, so that the time the destructor takes is counted.
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(5));
}
