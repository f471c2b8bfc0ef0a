// Buying, storing, selling and feeding: what they cost, and what is stored of them.
#include "server/PlayerTest.h"

namespace {

// The items are chosen so that each refusal has one cause. With 1500 coins at the start, 500 can
// be paid and 2000 can't. Item 3 costs only 100, so money can't be why it is refused, and item 4
// has no price at all, which must not count as free.
class Trades : public PlayerTest {
protected:
    void SetUp() override {
        for (const auto& [id, price] : {std::pair("1", "500"), {"2", "2000"}, {"3", "100"}, {"4", nullptr}}) {
            ItemDesc& item = items.DBList.emplace_back();
            item.Set("cclass", "fish");
            item.Set("id", id);
            if (price) item.Set("price", price);
        }
        // The items are in the list before the base set-up runs, and run is used only after it.
        PlayerTest::SetUp();
        run->host.sUnknownItem = "3";
    }

    // Tests compare the text in the database, not the fish on show, so a trade that forgot to save
    // would be noticed.
    std::string Tank() { return run->server->nanodb.GetText("Aquariums", "ID", "0", "FISH_DATA"); }
    std::string Stored() { return run->server->nanodb.GetText("Stores", "OWNER", "1", "STORE_DATA"); }
};

}  // namespace

// The steps share one player and each goes on from the state the last one left, so their order
// matters: two fish take the coins from 1500 to 1000 and then 500. Storing and taking back cost
// nothing.
TEST_F(Trades, OneAfterTheOther) {
    const struct {
        const char* what;
        void (*trade)(IServerVudaDB&);
        int coins;
        std::string tank, store;
    } steps[] = {
        {"too dear", [](IServerVudaDB& s) { s.BuyFish("2", 0, false); }, 1500, "", ""},
        {"no price", [](IServerVudaDB& s) { s.BuyFish("4", 0, false); }, 1500, "", ""},
        {"can't be shown", [](IServerVudaDB& s) { s.BuyFish("3", 0, false); }, 1500, "", ""},
        {"first", [](IServerVudaDB& s) { s.BuyFish("1", 0, false); }, 1000, "fd 1 0", ""},
        {"second", [](IServerVudaDB& s) { s.BuyFish("1", 0, false); }, 500, "fd 1 0 fd 1 0", ""},
        {"put away", [](IServerVudaDB& s) { s.SellFish("1", 0, 0, true); }, 500, "fd 1 0", "1 1"},
        {"both", [](IServerVudaDB& s) { s.SellFish("1", 0, 0, true); }, 500, "", "1 2"},
        {"back, and full", [](IServerVudaDB& s) { s.BuyFish("1", 0, true); }, 500, "fd 1 FULL", "1 1"},
        {"both back", [](IServerVudaDB& s) { s.BuyFish("1", 0, true); }, 500, "fd 1 FULL fd 1 FULL", ""},
        {"sold", [](IServerVudaDB& s) { s.SellFish("1", 1, 0, false); }, 500, "fd 1 FULL", ""},
    };
    const std::string full = std::to_string(run->geo.lFoodStateMax);
    for (auto step : steps) {
        // The step is a copy, so the placeholder can be replaced in place. The loop ends because
        // the digits put in don't contain the word again.
        for (size_t at; (at = step.tank.find("FULL")) != std::string::npos;) step.tank.replace(at, 4, full);
        // Without this, a call made by an earlier step would still be found by the checks below.
        run->host.calls.clear();
        step.trade(*run->server);
        EXPECT_EQ(run->geo.lCoinsNum, step.coins) << step.what;
        EXPECT_EQ(Tank(), step.tank) << step.what;
        EXPECT_EQ(Stored(), step.store) << step.what;
        EXPECT_EQ(run->host.Called("sid_no_coins"), step.what == std::string("too dear")) << step.what;
        // The sale reaches the host as a payment, while the coin count in the row stays at 500.
        EXPECT_EQ(run->host.Called("Paid"), step.what == std::string("sold")) << step.what;
    }
    Restart();
    EXPECT_EQ(run->geo.lCoinsNum, 500);
    EXPECT_EQ(Tank(), "fd 1 0") << "a tank that was never fed has been hungry for long";
}

// Bought from an update that the item database has forgotten
TEST_F(Trades, WhatCantBeShownTodayIsKept) {
    run->server->BuyFish("1", 0, false);
    // The unknown fish is put first on purpose. Only one of the two fish can be shown after
    // loading, yet the next save must still write all three, with the unknown one moved behind
    // those on show.
    run->server->nanodb.UpdateS("Aquariums", "ID", "0", "FISH_DATA", "fd 3 0 fd 1 0");
    run->server->LoadAquarium(0);
    ASSERT_EQ(run->host.fish.size(), 1u);
    run->host.calls.clear();
    run->server->BuyFish("1", 0, false);
    EXPECT_TRUE(run->host.Called("Fish 1 2 0")) << "an index of its own";
    EXPECT_EQ(Tank(), "fd 1 0 fd 1 0 fd 3 0");
}

TEST_F(Trades, AFedFishPaysForEachStep) {
    run->server->BuyFish("1", 0, false);
    run->host.fish[0] = {"1", 3, 3};
    run->server->FoodUpdate(0, "");
    EXPECT_TRUE(run->host.Called("Income 3 1")) << "the first feeding brings a gem too";
    EXPECT_EQ(Tank(), "fd 1 3");
    // The second feeding needs a clean list of calls, since only the last number of the income
    // tells it from the first.
    run->host.calls.clear();
    run->server->FoodUpdate(0, "");
    EXPECT_TRUE(run->host.Called("Income 3 0"));
}
