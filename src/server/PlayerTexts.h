// How the player's belongings are written, in the save file and in replies of the server:
//
// Fish:         "fd" id food                        for each, all joined by blanks
// Decorations:  "dd" id flags x depth 0 scale 0     scale 10 is the size of the model
// Store:        id count                            owned but not placed
// Purchases:    id                                  everything that was ever bought
//
// A record that is cut short ends the reading.
#pragma once

#include <string>
#include <vector>

#include "server/ServerHost.h"

class ItemDatabase;

namespace PlayerTexts {

std::vector<TankFish> ReadFish(const std::string& layout);
std::string WriteFish(const std::vector<TankFish>& fish);
int HungerSteps(double elapsed);  // of food that a fish loses in so many seconds

struct Decor {
    std::string id;
    DecorPlacement place;
    std::string record;  // as it was read
};
std::vector<Decor> ReadDecor(const std::string& layout);
std::string WriteDecor(const std::string& id, const DecorPlacement& place);

struct StoredItem {
    std::string id;
    int count = 0;
};
std::vector<StoredItem> ReadStore(const std::string& store);
std::string WriteStore(const std::vector<StoredItem>& items);
void ShowStore(const std::string& store, ServerHost& host);

void MarkBought(const std::string& log, ItemDatabase& items);

}  // namespace PlayerTexts
