// Players who are online: the real client on several devices, over HTTP, against the stand-in server.
#pragma once

#include <chrono>
#include <optional>
#include <thread>

#include "platform/TransportReal.h"
#include "platform/WorkersThreads.h"
#include "server/PlayerTest.h"
#include "server/ServerAccount.h"
#include "server/StandInServer.h"

class OnlineTest : public testing::Test {
protected:
    StandInServer server;
    TestClock clock;
    Random random{1};

    // A phone with the game on it. It is started, switched off, and started again with its save.
    struct Device {
        explicit Device(OnlineTest& test, int net_code = kNetStore, Transport* web = nullptr)
            : test(test), lNetCode(net_code), web(web ? *web : transport) {
            Start();
        }

        void Start() {
            client.reset();
            save.emplace(storage, test.clock);
            geo = PlayerState();
            host = TestServerHost();
            client = std::make_unique<ServerAccount>(
                ServerContext{geo, host, items, *save, web, test.clock, test.random, lNetCode},
                test.settings ? *test.settings : test.server.Settings());
            client->Init();
            client->LoadDB();
        }
        void SwitchOff() {
            client->SavePending();
            Start();
        }
        // To the question which aquarium stays
        void Answer(bool bThisOne) {
            EXPECT_TRUE(host.bQuestion);
            host.bQuestion = client->bServerSyncConflict = false;
            bThisOne ? client->MSync(true) : client->MSyncLoad();
        }
        // Until every reply has been read
        void SignIn(const std::string& id) {
            geo.bGameServices = true;
            client->OnNetID(id);
            Wait();
        }
        void Wait() {
            const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
            while (client->Waiting() > 0 && std::chrono::steady_clock::now() < end) Frame();
            EXPECT_EQ(client->Waiting(), 0u);
        }
        void Frame(double seconds = 0.016) {
            workers.Deliver();
            client->ProcessFrame(seconds);
            if (&web == &transport) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        // Plays and wins; the board has moved the player on by then.
        void Win(int levels = 1) {
            for (; levels > 0; levels--) {
                geo.lCurrentLevel++;
                client->UpdateLevelResult(true, geo.lCurrentLevel - 1, 100, {});
            }
        }
        void TakeGift(int code) {
            geo.bNeedAcceptDailyGift = true;
            client->AcceptDailyGift(code);
        }
        int Counted(const char* achievement) {
            return client->nanodb.GetInt("Achievements", "OWNER", "1", achievement);
        }
        std::string Stored(const std::string& id) {
            return client->nanodb.GetText("SystemData", "ID", id, "VALUE");
        }

        OnlineTest& test;
        const int lNetCode;
        TestStorage storage;
        WorkersThreads workers{1};
        TransportReal transport{workers, "", {.connectMilliseconds = 1000, .totalMilliseconds = 2000}};
        Transport& web;
        ItemDatabase items;
        std::optional<DataSaveMobile> save;
        PlayerState geo;
        TestServerHost host;
        std::unique_ptr<ServerAccount> client;
    };

    std::optional<ServerSettings> settings;  // instead of those that lead to the server

    int OnServer(const std::string& netid, const char* collumn) {
        return server.GetPlayer(netid).copy.GetInt("Users", "UID", "1", collumn);
    }
    size_t Asked(const std::string& script) { return std::ranges::count(server.Asked(), script); }
};
