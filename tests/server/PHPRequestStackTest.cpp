#include "server/PHPRequestStack.h"

#include <gtest/gtest.h>

#include <set>

#include "Files.h"
#include "platform/Codec.h"
#include "platform/HttpPeer.h"
#include "platform/Log.h"
#include "platform/RunUntil.h"
#include "platform/TestPlatform.h"
#include "platform/TransportReal.h"
#include "platform/WorkersThreads.h"

namespace {

constexpr char kSecret[] = "5ec3e7";

ServerSettings Settings(const std::string& server) {
    ServerSettings settings;
    settings.sServerName = server;
    settings.APP_SECRET_SIGN = kSecret;
    return settings;
}

PHPRequest Script(const std::string& name) {
    return {"k7_" + name + ".php", {{"net", "10"}}};
}

// Fetches nothing by itself: the test hands out the replies.
class SlowTransport : public Transport {
public:
    std::vector<FetchRequest> requests;
    std::function<void(FetchReply)> onReply;

    void Fetch(FetchRequest request, std::function<void(FetchReply)> reply) override {
        requests.push_back(std::move(request));
        onReply = std::move(reply);
    }
    void Reply(const std::string& text) {
        onReply({true, std::make_shared<Bytes>(text.begin(), text.end()), ""});
    }
};

}  // namespace

TEST(PHPRequestStack, SignsWhatTheServerChecks) {
    SlowTransport transport;
    const PHPRequestStack stack(transport, Settings("https://game/"));
    EXPECT_EQ(stack.PHPSignRequest(Script("version")),
              "k7_version.php?net=10&ssign=" + Md5(std::string("net=10") + kSecret));
    EXPECT_EQ(stack.PHPSignRequest({"updates/a.xml"}), "updates/a.xml");

    const PHPRequest leaderboard = {"k7_lb.php",
                                    {{"uid", "7"},
                                     {"key", "a&b=c d"},
                                     {"net", "10"},
                                     {"netid", "Ж"},
                                     {"runame", "O'Neil"},
                                     {"icc", "3"}}};
    EXPECT_EQ(stack.PHPSignRequest(leaderboard),
              "k7_lb.php?uid=7&key=a%26b%3Dc%20d&net=10&netid=%D0%96&runame=O%27Neil&icc=3&ssign=" +
                  Md5(std::string("icc=3key=a&b=c dnet=10netid=Жuid=7") + kSecret));
}

TEST(PHPRequestStack, OneAtATimeInOrder) {
    SlowTransport transport;
    std::vector<std::string> replies;
    PHPRequestStack stack(transport, Settings("https://game/"),
                          [&](const Bytes* reply, const std::string& script) {
                              replies.emplace_back(reply->begin(), reply->end());
                              EXPECT_EQ(script, "k7_" + replies.back() + ".php");
                              if (replies.size() == 1) stack.PHPCall(Script("added"));
                          });
    for (const char* name : {"first", "second"}) stack.PHPCall(Script(name));
    for (const char* name : {"first", "second", "added"}) {
        stack.ProcessFrame();
        stack.ProcessFrame();
        EXPECT_NE(transport.requests.back().address.find(name), std::string::npos);
        EXPECT_FALSE(transport.requests.back().followRedirects);
        transport.Reply(name);
        stack.ProcessFrame();
    }
    EXPECT_EQ(transport.requests.size(), 3u);
    EXPECT_EQ(replies, (std::vector<std::string>{"first", "second", "added"}));
}

TEST(PHPRequestStack, AHundredRetriesForTheWholeRun) {
    SlowTransport transport;
    PHPRequestStack stack(transport, Settings("https://game/"));
    const auto failAll = [&](bool timedOut) {
        const size_t before = transport.requests.size();
        for (stack.PHPCall(Script("sync")); stack.Waiting() > 0; stack.ProcessFrame())
            if (transport.onReply) transport.onReply({false, nullptr, "", timedOut});
        return transport.requests.size() - before;
    };
    EXPECT_EQ(failAll(true), 1u);  // a time limit is final
    EXPECT_EQ(failAll(false), 101u);
    EXPECT_EQ(failAll(false), 1u);
}

TEST(PHPRequestStack, OfflineWithoutAddressOrSecret) {
    SlowTransport transport;
    for (const ServerSettings& settings : {ServerSettings(), Settings("")}) {
        PHPRequestStack stack(transport, settings);
        EXPECT_FALSE(stack.PHPCall(Script("version")));
        EXPECT_EQ(stack.Waiting(), 0u);
    }
}

TEST(PHPRequestStack, APeerThatAnswersBadlyHoldsNothingUp) {
    const std::string good = HttpPeer::Ok("app_version 128");
    HttpPeer peer([&](const std::string& request) {
        const auto asks = [&](const char* name) { return request.find(name) != std::string::npos; };
        if (asks("nonsense")) return std::string("\x01\x02 hello\r\n\r\n");
        if (asks("half")) return good.substr(0, good.size() - 5);
        if (asks("error")) return std::string("HTTP/1.1 500 Oops\r\nContent-Length: 0\r\n\r\n");
        if (asks("elsewhere")) return "HTTP/1.1 302 Found\r\nLocation: " + peer.Address() + "\r\n\r\n";
        if (asks("nothing")) return std::string();
        return good;
    });
    WorkersThreads workers(1);
    TransportReal transport(workers, "", {.connectMilliseconds = 300, .totalMilliseconds = 300});
    std::vector<std::string> replies;
    PHPRequestStack stack(transport, Settings(peer.Address()), [&](const Bytes* reply, const std::string&) {
        replies.push_back(reply ? std::string(reply->begin(), reply->end()) : "failed");
    });

    const auto trace = std::filesystem::temp_directory_path() / ("trace_test_" + std::to_string(getpid()));
    TraceInto(trace);
    Trace("begin");
    testing::internal::CaptureStderr();
    testing::internal::CaptureStdout();
    stack.PHPCall({"k7_sync.php", {{"key", "players-key"}}, "the body"});
    for (const char* name : {"nothing", "nonsense", "half", "error", "elsewhere", "good"})
        stack.PHPCall(Script(name));
    EXPECT_TRUE(RunUntil([&] { return stack.Waiting() == 0; },
                         [&] {
                             workers.Deliver();
                             stack.ProcessFrame();
                         }));
    const std::string log =
        testing::internal::GetCapturedStderr() + testing::internal::GetCapturedStdout() + ReadFile(trace);
    std::filesystem::remove(trace);

    std::vector<std::string> expected(7, "failed");
    expected.front() = expected.back() = "app_version 128";
    EXPECT_EQ(replies, expected);
    const std::vector<std::string> requests = peer.Requests();
    EXPECT_TRUE(requests.front().starts_with("POST /k7_sync.php?key=players-key&ssign="));
    EXPECT_TRUE(requests.front().ends_with("\r\n\r\nthe body"));
    EXPECT_TRUE(requests.back().starts_with("GET /k7_good.php?net=10&ssign="));
    EXPECT_NE(log.find("begin"), std::string::npos) << "the trace is not seen here";
    for (const char* secret : {kSecret, "players-key", "ssign"})
        EXPECT_EQ(log.find(secret), std::string::npos) << log;
}

TEST(ServerSettings, FromTheEnvironmentOrTheFile) {
    TestStorage storage;
    EXPECT_EQ(ServerSettings::Read(storage).sServerName, "");
    const std::string file =
        "CORALVINA_SERVER=https://file\r\nCORALVINA_SIGN_SECRET=s=1 \nCORALVINA_KEY_WORDS=1 a FF 80000000\n";
    storage.files = FolderWithSettings(file);
    ServerSettings settings = ServerSettings::Read(storage);
    EXPECT_EQ(settings.sServerName, "https://file/");
    EXPECT_EQ(settings.APP_SECRET_SIGN, "s=1");
    EXPECT_EQ(settings.KeyWords, (DataSaveMobile::KeyWords{1, 10, 255, 0x80000000}));

    setenv("CORALVINA_SERVER", "https://environment/", 1);
    settings = ServerSettings::Read(storage);
    unsetenv("CORALVINA_SERVER");
    EXPECT_EQ(settings.sServerName, "https://environment/");
}

TEST(ServerSettings, OnlyThisMachineIsSpokenToInTheOpen) {
    for (const auto& [server, secure] :
         {std::pair("http://game/", "https://game/"), std::pair("https://game/", "https://game/"),
          std::pair("http://127.0.0.1.game/", "https://127.0.0.1.game/"),
          std::pair("http://127.0.0.1:80/", "http://127.0.0.1:80/"),
          std::pair("http://localhost/", "http://localhost/")})
        EXPECT_EQ(Settings(server).Secure().sServerName, secure);
}

TEST(GenerateRandomString, NobodyGuessesIt) {
    std::set<char> letters;
    for (int i = 0; i < 200; i++)
        for (const char c : GenerateRandomString()) letters.insert(c);
    EXPECT_EQ(letters.size(), 61u);
    EXPECT_FALSE(letters.contains('9'));
    EXPECT_NE(GenerateRandomString(), GenerateRandomString());
}
