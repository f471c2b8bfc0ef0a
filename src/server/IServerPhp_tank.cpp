// The words of a reply that tell what is in the tanks and what else the player owns.
#include <algorithm>

#include "engine/PlayerState.h"
#include "server/IServerPhp.h"
#include "server/PlayerTexts.h"
#include "server/ServerReply.h"

// What has been moved in the tank that is left belongs to that tank.
void IServerPhp::ShowTank(int tank) {
    SaveDecor();
    host.ShowEmptyAquarium(tank);
}

void IServerPhp::ReadTanksStars(ServerReply& reply) {
    for (int count = reply.Number(); count > 0; count--) {
        const int tank = reply.Number(), points = reply.Number();
        if (reply.IsCut()) return;
        host.SetAquariumSP(tank, points);
    }
}

void IServerPhp::ReadFish(ServerReply& reply) {
    const int steps = PlayerTexts::HungerSteps(double(geo.lServerTime) - geo.lCurrentAquariumUpdateTime);
    host.ClearFishes();
    int index = 0;
    for (const TankFish& fish : PlayerTexts::ReadFish(reply.Until("tank_fishes_end"))) {
        const int food = std::clamp(fish.lFoodState, 0, geo.lFoodStateMax);
        host.PlaceFish(fish.id, index++, std::max(0, food - steps));
    }
}

// The server doesn't know where a new decoration stands until it has been moved.
void IServerPhp::ReadDecor(ServerReply& reply) {
    host.ClearDecor();
    int index = 0;
    for (PlayerTexts::Decor& decor : PlayerTexts::ReadDecor(reply.Until("tank_decor_end"))) {
        decor.place.bNew = decor.place.x == 0 && decor.place.lDepth == 0;
        host.PlaceDecor(decor.id, index++, decor.place);
    }
}

void IServerPhp::ReadStore(ServerReply& reply) {
    PlayerTexts::ShowStore(reply.Until("store_data_end"), host);
}

void IServerPhp::ReadBuyLog(ServerReply& reply) {
    PlayerTexts::MarkBought(reply.Until("buy_log_data_end"), items);
}
