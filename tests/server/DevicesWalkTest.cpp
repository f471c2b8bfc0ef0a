// One player wanders between two devices, and everything goes wrong that can. Whatever the
// devices and the server hold afterwards, the player has made it, and has lost nothing unasked.
#include <set>

#include "server/OnlineTest.h"
#include "server/PlayerTexts.h"

namespace {

constexpr int kTanks = 3;

// To the server without a network. A request or its reply gets lost when the test says so.
class ShortWay : public Transport {
public:
    explicit ShortWay(StandInServer& server) : server(server) {}

    enum Loss { NOTHING, REQUEST, REPLY };
    Loss next = NOTHING;
    bool bOffline = false;

    void Fetch(FetchRequest request, std::function<void(FetchReply)> onReply) override {
        const Loss loss = bOffline ? REQUEST : std::exchange(next, NOTHING);
        std::string reply;
        if (loss != REQUEST)
            reply = server.Answer("POST /" + request.address.substr(server.Address().size()) +
                                  " HTTP/1.1\r\n\r\n" + request.body);
        if (loss != NOTHING) return onReply({.error = "lost", .final = true});
        reply.erase(0, reply.find("\r\n\r\n") + 4);
        onReply({.ok = true, .bytes = std::make_shared<Bytes>(reply.begin(), reply.end())});
    }

private:
    StandInServer& server;
};

// What the player has made of an aquarium, as a text. Hunger, lives and the day are left out.
std::string Look(VudaDB& db) {
    std::string look;
    for (const char* collumn : {"LEVEL", "COINS", "PREM", "BONUS0", "BONUS2", "BONUS3", "BONUS4"})
        look += db.GetText("Users", "UID", "1", collumn) + " ";
    look += db.GetText("Achievements", "OWNER", "1", "DECOR") + " stored " +
            db.GetText("Stores", "OWNER", "1", "STORE_DATA");
    for (int tank = 0; tank < kTanks; tank++) {
        const std::string id = std::to_string(tank);
        look += " tank " + id;
        for (const TankFish& fish : PlayerTexts::ReadFish(db.GetText("Aquariums", "ID", id, "FISH_DATA")))
            look += " " + fish.id;
        look += " " + db.GetText("Aquariums", "ID", id, "DECOR_DATA");
    }
    return look;
}

class DevicesWalk : public OnlineTest {
protected:
    struct Place {
        Place(DevicesWalk& walk, const char* name)
            : name(name), way(walk.server), device(walk, kNetStore, &way) {
            for (int id = 1; id < 200; id++) {
                ItemDesc& fish = device.items.DBList.emplace_back();
                fish.Set("cclass", "fish");
                fish.Set("id", std::to_string(id));
                fish.Set("price", "10");
            }
            device.items.DBAquariumsList.resize(kTanks);
            look = Look(device.client->nanodb);
        }
        int Tank() const { return device.geo.lCurrentAquariumID; }

        const char* name;
        ShortWay way;
        Device device;
        std::string look;
        int64_t left = 0;  // the time when the game went to the background; 0: it is in front
        std::multiset<std::string> answered;  // questions since the last start
    };
    std::deque<Place> places;
    Place* talking = nullptr;  // to the server
    std::string player, copy;  // the look of the server's copy
    std::string story;         // for whoever looks for a fault

    // How each look came about. Deeds have numbers.
    using History = std::set<int>;
    std::map<std::string, History> made;
    History given;  // up: by an answer of the player, or in a crash
    int deeds = 0, questions = 0;

    void GiveUp(const History& lost, const History& kept) {
        std::ranges::set_difference(lost, kept, std::inserter(given, given.end()));
    }

    void Begin(int seed) {
        random = Random(uint64_t(seed));
        player = "player" + std::to_string(seed);
        copy = story = "";
        made.clear();
        given.clear();
        deeds = questions = 0;
        places.clear();
        talking = nullptr;
        for (const char* name : {"phone", "tablet"}) made[places.emplace_back(*this, name).look] = {};
        SignIn(places[0]);
        Run(5, 1);
    }

    // --- What the player does

    void Play(Place& place) {
        static constexpr struct {
            const char* name;
            void (*act)(Place& place, int number);
        } kDeeds[] = {
            {"buys a fish",
             [](Place& at, int number) {
                 at.device.client->BuyFish(std::to_string(number), at.Tank(), false);
             }},
            {"puts a fish away",
             [](Place& at, int) {
                 const auto& fish = at.device.host.fish;
                 if (!fish.empty()) at.device.client->SellFish(fish[0].id, 0, at.Tank(), true);
             }},
            {"takes a fish out",
             [](Place& at, int) {
                 const auto store = PlayerTexts::ReadStore(
                     at.device.client->nanodb.GetText("Stores", "OWNER", "1", "STORE_DATA"));
                 if (!store.empty()) at.device.client->BuyFish(store[0].id, at.Tank(), true);
             }},
            {"arranges",
             [](Place& at, int number) {
                 at.device.host.Arrange("dd 900 0 " + std::to_string(number) + " 0 0 10 0");
                 at.device.client->SaveDecor();
             }},
            {"takes the gift",
             [](Place& at, int) { at.device.client->AcceptDailyGift(at.device.geo.lDailyGiftID); }},
        };
        Device& device = place.device;
        if (device.host.bQuestion) return Answer(place);
        if (!device.geo.bPlayMode && random.Below(4) == 0) {
            story += " starts a level";
            device.geo.bPlayMode = true;
            return;
        }
        if (device.geo.bPlayMode && random.Below(3) == 0) {
            story += " loses";  // which is no deed
            device.client->UpdateLevelResult(false, device.geo.lCurrentLevel, 0,
                                             {.BonusUseCounter = {1, 2}, .AchievEventsCounter = {3}});
            device.geo.bPlayMode = false;
            return;
        }
        if (device.geo.bPlayMode) {
            story += " wins";
            device.geo.lCurrentLevel++;
            device.client->UpdateLevelResult(true, device.geo.lCurrentLevel - 1, random.Below(1'000'000), {});
            device.geo.bPlayMode = false;
        } else {
            const auto& deed = kDeeds[random.Below(std::size(kDeeds))];
            story += std::string(" ") + deed.name;
            deed.act(place, deeds + 1);
        }
        device.client->ProcessAchiev("decor", 1 + random.Below(1'000'000));  // no two deeds look the same
        History history = made[place.look];
        history.insert(++deeds);
        place.look = Look(device.client->nanodb);
        made[place.look] = history;
    }

    void Answer(Place& place) {
        const bool bThisOne = random.Below(2);
        story += bThisOne ? " keeps this one" : " loads the copy";
        const History &here = made[place.look], &there = made[copy];
        EXPECT_FALSE(std::ranges::includes(here, there)) << "a needless question";
        EXPECT_FALSE(std::ranges::includes(there, here)) << "a needless question";
        place.answered.insert(place.look + copy);  // a first time perhaps for an older copy
        EXPECT_LE(place.answered.count(place.look + copy), 2u) << "the same question again";
        GiveUp(bThisOne ? there : here, bThisOne ? here : there);
        questions++;
        place.device.Answer(bThisOne);
    }

    void SignIn(Place& place) {
        place.device.geo.bGameServices = true;
        place.device.client->OnNetID(player);
    }

    void Restart(Place& place, bool bCrash) {
        const bool bSignedIn = place.device.geo.bGameServices;
        if (!bCrash) place.device.client->SavePending();
        place.device.Start();
        const std::string look = Look(place.device.client->nanodb);
        if (bCrash) GiveUp(made[place.look], made[look]);
        EXPECT_TRUE(bCrash || look == place.look);
        place.look = look;
        place.left = 0;
        place.answered.clear();
        if (bSignedIn) SignIn(place);
    }

    void PutAway(Place& place) {
        place.device.client->SavePending();
        place.left = clock.Milliseconds();
        clock.Advance(30'000);  // nobody is quicker at the other device
    }

    void TakeUp(Place& place) {
        const int64_t away = clock.Milliseconds() - std::exchange(place.left, 0);
        if (away > 10'000) place.device.client->MSync();
    }

    void Step() {
        static constexpr struct {
            const char* name;
            void (*act)(DevicesWalk& walk, Place& place);
        } kEvents[] = {
            {"is closed", [](DevicesWalk& walk, Place& place) { walk.Restart(place, false); }},
            {"crashes", [](DevicesWalk& walk, Place& place) { walk.Restart(place, true); }},
            {"is put away", [](DevicesWalk& walk, Place& place) { walk.PutAway(place); }},
            {"goes offline", [](DevicesWalk&, Place& place) { place.way.bOffline = true; }},
            {"is online", [](DevicesWalk&, Place& place) { place.way.bOffline = false; }},
            {"loses a request", [](DevicesWalk&, Place& place) { place.way.next = ShortWay::REQUEST; }},
            {"loses a reply", [](DevicesWalk&, Place& place) { place.way.next = ShortWay::REPLY; }},
            {"signs out", [](DevicesWalk&, Place& place) { place.device.geo.bGameServices = false; }},
            {"signs in", [](DevicesWalk& walk, Place& place) { walk.SignIn(place); }},
            {"shows another tank",
             [](DevicesWalk& walk, Place& place) {
                 place.device.client->SetActiveTank(walk.random.Below(kTanks));
             }},
            {"lies there for an hour", [](DevicesWalk& walk, Place&) { walk.clock.Advance(3'600'000); }},
            {"lies there for a day", [](DevicesWalk& walk, Place&) { walk.clock.Advance(86'400'000); }},
        };
        Place& place = places[random.Below(2)];
        story += std::string("\n") + place.name;
        if (place.left) TakeUp(place);
        if (random.Below(3)) {
            Play(place);
        } else {
            const auto& event = kEvents[random.Below(std::size(kEvents))];
            story += std::string(" ") + event.name;
            event.act(*this, place);
        }
        Run(random.Below(8), random.Below(2) ? 0.02 : 1);
    }

    // --- What must hold all the time

    void Compare(std::string& look, const std::string& now, const char* where, bool bNewPlayer) {
        if (look == now) return;
        ASSERT_TRUE(made.contains(now))
            << where << " has what nobody has made: " << now << ", after " << look;
        story += std::string(" [") + where + " is another: " + now + "]";
        const History &before = made[look], &after = made[now];
        if (bNewPlayer) GiveUp(before, after);
        for (const int deed : before)
            EXPECT_TRUE(after.contains(deed) || given.contains(deed)) << where << " has lost deed " << deed;
        look = now;
    }

    void Run(int frames, double seconds) {
        for (; frames > 0 && !HasFailure(); frames--) {
            clock.Advance(int64_t(seconds * 1000));
            for (Place& place : places) {
                // Nobody comes between a look at the copy and the upload that follows at once.
                if (talking && (talking->left || !talking->device.client->Waiting())) talking = nullptr;
                if (place.left || (talking && talking != &place)) continue;
                Device& device = place.device;
                const bool bNewPlayer = device.Stored("DBUID").empty() && device.geo.lCurrentLevel == 1;
                const std::string look = place.look;
                device.Frame(seconds);
                if (device.client->Waiting()) talking = &place;
                Compare(place.look, Look(device.client->nanodb), place.name, bNewPlayer);
                if (device.geo.bPlayMode) {
                    EXPECT_EQ(place.look, look) << "in a level";
                    EXPECT_FALSE(device.host.bQuestion) << "in a level";
                }
                StandInServer::Player& there = server.GetPlayer(player);
                if (there.lSyncTime) Compare(copy, Look(there.copy), "the server", false);
            }
        }
    }

    // In the end the player has both at home.
    void Finish() {
        for (Place& place : places) {
            place.way.bOffline = false;
            place.way.next = ShortWay::NOTHING;
            place.left = 0;
            place.device.geo.bPlayMode = false;
            SignIn(place);
        }
        for (int round = 0; round < 6; round++)
            for (Place& place : places) {
                story += std::string("\n") + place.name + " at home";
                clock.Advance(31'000);
                place.device.client->MSync();
                Run(10, 1);
                if (place.device.host.bQuestion) Answer(place);
            }
        for (const Place& place : places) EXPECT_EQ(place.look, copy) << place.name;
        for (int deed = 1; deed <= deeds; deed++)
            EXPECT_TRUE(made[copy].contains(deed) || given.contains(deed)) << "deed " << deed << " is lost";
    }

    void Walk(int seed) {
        Begin(seed);
        for (int step = 0; step < 80 && !HasFailure(); step++) Step();
        if (!HasFailure()) Finish();
        if (HasFailure()) ADD_FAILURE() << "seed " << seed << ":" << story;
    }

    // Both lie open on the table. Whoever comes back to one of them wakes it up, and it looks at the copy.
    void TakeTurns(int seed) {
        Begin(seed);
        SignIn(places[1]);
        Run(5, 1);
        for (int turn = 0; turn < 40 && !HasFailure(); turn++) {
            Place& place = places[turn % 2];
            story += std::string("\n") + place.name;
            Run(1 + random.Below(100), 1);
            place.device.client->MSync();
            Run(5, 0.1);
            for (int deed = random.Below(6); deed > 0; deed--) {
                Play(place);
                Run(10, 0.1);
            }
            if (place.device.geo.bPlayMode) Play(place);
            Run(10, 0.1);
        }
        EXPECT_EQ(questions, 0);
        EXPECT_TRUE(given.empty());
        Finish();
        if (HasFailure()) ADD_FAILURE() << "seed " << seed << ":" << story;
    }
};

}  // namespace

TEST_F(DevicesWalk, WhoTakesTurnsIsNeverAsked) {
    for (int seed = 1; seed <= 30 && !HasFailure(); seed++) TakeTurns(seed);
}

TEST_F(DevicesWalk, NothingIsLostUnasked) {
    constexpr int kWalks = 150;  // try thousands after a change of the rules
    for (int seed = 1; seed <= kWalks && !HasFailure(); seed++) Walk(seed);
}
