// The part of the game core that knows the player's tanks: their stars, what is owned but not placed, and the
// scene that shows the current one.
#pragma once

#include <vector>

#include "game/Game.h"

class AquaBack;
struct M3Aquarium;
struct M3StoreItem;

class Tanks : public virtual Game {
public:
    Tanks();
    ~Tanks() override;

    void MakeScene();      // background and all that will live before it
    void MakeAquariums();  // from the item database

    // --- The tanks and their stars ---
    M3Aquarium* GetAquarium(int id);
    int GetAquariumLevel(int id);             // stars, 0 to 3
    int GetAquariumSPNextLevel(int id);       // star points still needed for the next star
    double GetAquariumLevelProgress(int id);  // towards it, 0 to 1
    int GetStarsNum() override;               // of all tanks
    void SetAquariumSP(int id, int sp) override;

    // --- The one that is shown ---
    bool SetActiveTank(int id);
    bool ShowEmptyAquarium(int id) override;
    bool NewBackground(std::string_view id);  // false: there is no such background
    void FadeTank(uint32_t color) override;
    bool IsTankLoaded() const override;

    // --- Owned but not placed ---
    void ClearStore() override;
    void SetStoreItem(int id, int num) override;

    std::shared_ptr<Core> scene;
    std::shared_ptr<AquaBack> AquaBackground;
    std::vector<std::unique_ptr<M3Aquarium>> AquariumsList;
    std::vector<M3StoreItem> StoreList;

private:
    void SumStars(int id, int& stars, int& rest, int& amount);
};
