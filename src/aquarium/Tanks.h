// The part of the game core that keeps the player's tanks: the scene of the one that is shown with its fish,
// food and decorations, what can be done to them, the stars of all tanks, and what is owned but not placed.
//
// With a server client, buying and selling only ask it: it pays, stores, and calls back what is to change
// here. Without one, in the development build, everything is free and happens at once.
//
// The sources are split by subject: _fish, _decor, _food, _trade, _input, _windows.
#pragma once

#include <vector>

#include "aquarium/AquaFish.h"
#include "game/Game.h"

class AquaBack;
class AquaDecor;
class FishCircles;
struct M3Aquarium;
struct M3StoreItem;

class Tanks : public virtual Game, public TankLife {
public:
    Tanks();
    ~Tanks() override;

    // --- Start ---
    void MakeScene();      // background and all that will live before it
    void MakeAquariums();  // from the item database
    void ReadTankParams();

    // --- The tanks and their stars ---
    M3Aquarium* GetAquarium(int id);          // null: there is no such tank
    int GetAquariumLevel(int id) override;    // stars, 0 to 3
    int GetAquariumSPNextLevel(int id);       // star points still needed for the next star
    double GetAquariumLevelProgress(int id);  // towards it, 0 to 1
    int GetStarsNum() override;               // of all tanks
    void SetAquariumSP(int id, int sp) override;
    int DetAquariumSP() override;  // counts the star points of the tank shown

    // --- The one that is shown ---
    bool SetActiveTank(int id);
    bool ShowEmptyAquarium(int id) override;
    bool NewBackground(std::string_view id) override;
    std::string GetBackID(int tank) override;
    void FadeTank(uint32_t color) override;
    bool IsTankLoaded() const override;
    void SaveDecor();  // the layout is stored, when it has changed
    void SaveTank();   // what has been moved and eaten

    // --- Its fish and decorations. Null: there is no such item, or none is left in the store ---
    AquaFish* NewFish(const std::string& id, bool bFromStore = false, bool bFromAquariumData = false,
                      int list_id = -1, int server_index = -1);
    AquaDecor* NewDecor(const std::string& id, bool bFromStore = false, bool bFromAquariumData = false,
                        int list_id = -1, int server_index = -1);
    void ClearFishes() override;
    void ClearDecor() override;
    bool PlaceFish(const std::string& id, int server_index, int lFoodState) override;
    bool PlaceDecor(const std::string& id, int server_index, const DecorPlacement& place) override;
    bool PlaceNewDecor(const std::string& id, int server_index) override;

    // --- Trade. bStore: back to what is owned but not placed, instead of sold ---
    bool BuyObject(const std::string& id, bool bFromStore = false);
    bool SellFish(AquaFish& fish, bool bStore = false);
    bool SellDecor(AquaDecor& item, bool bStore = false);
    void SellSelected(bool bStore = false);
    void StoreSelected() { SellSelected(true); }
    void Process_ServerSellFish(int server_index, int tank, bool bProcessCoins) override;
    void Process_ServerSellDecor(int server_index, int tank, bool bProcessCoins) override;

    // --- As it is stored ---
    std::vector<TankFish> GetTankFish() override;
    std::string MakeDecorDBDataString() override;
    // Those that have changed since, for a server; at most `limit`, 0 for all.
    std::string MakeDecorDataStringDiff(int limit = 0) override;
    int GetDecorDataChangedObjectsNum() const override;
    void SaveDecorState(AquaDecor& item);  // into the tank's record

    // --- Food ---
    void DropFood();
    void ProcessFood();     // every frame: flakes and those who eat them
    void SendFoodStates();  // what has been eaten and not yet told to the server client
    void ProcessFoodIncome(int coins, int gems) override;
    bool LowerFood(int steps) override;
    bool bFoodButton = false;  // some fish is hungry

    // --- Windows ---
    void OpenShop(bool v) override;
    void OpenShopBuy(bool v, const std::string& item_id = "") override;
    void OpenSell(bool v) override;
    void OpenAquariums(bool v) override;
    void OpenEditDecor(bool v) override;
    void OpenEditFish(bool v) override;

    // --- Hand and eye ---
    void PressTank(double x, double y);  // takes the fish and the decoration that are seen there
    void ReleaseTank();
    bool IsTankBusy() const;  // the player holds something there, or feeds
    void GlassKnock(double x, double y);
    AquaFish* CursorOverFish(bool bShowSpheres = false);  // the nearest under the pointer, null for none
    void ClearSelection() { selected_fish = {}, decor = {}; }
    Weak<AquaFish> selected_fish;
    Weak<AquaDecor> decor;  // the selected decoration
    bool bDecorHold = false;

    void WinClickNotify(int x, int y, bool bModalWasOpen);  // a window has had a click there

    // --- Every frame ---
    void ShowEditBars();
    void NextFishCycle();
    void DragDecor();
    void SceneZSort();
    void ProcessFishCollisions();

    // --- Owned but not placed ---
    M3StoreItem* GetStoreItem(int id);  // null: never owned
    void ClearStore() override;
    void SetStoreItem(int id, int num) override;
    void AddStoreItem(int id, int delta) override;

    std::shared_ptr<Core> scene;
    std::shared_ptr<AquaBack> AquaBackground;
    std::vector<std::unique_ptr<M3Aquarium>> AquariumsList;
    std::vector<M3StoreItem> StoreList;
    std::vector<std::shared_ptr<AquaDecor>> DecorList;  // in drawing order

    // From the item database
    int lAquariumFishesMax = 20, lAquariumDecorMax = 250;
    bool bFishCollision = false;  // fish push each other
    bool bShowFishCollisionSpheres = false, bShowFishCollisions = false;

private:
    void SumStars(int id, int& stars, int& rest, int& amount);
    void ProcessAquariumUnlock();  // without a server client
    bool SetAquarium(int id);      // the same
    void BuyFish(const std::string& id, bool bFromStore);
    bool NewObject(const std::string& id, bool bFromStore);
    bool TakeFromStore(const std::string& id);
    void PlaceOnSand(AquaDecor& item);
    double OverlapOf(const AquaDecor& item) const;
    std::vector<AquaDecor*> DecorByServerIndex() const;
    void NewFood(double offset_x);
    void RemoveEatenFood();
    void ClearFood();

    // How fish and decorations leave the tank
    template <class Item>
    using Items = std::vector<std::shared_ptr<Item>>;
    using AskServer = void (IServer::*)(const std::string& id, int server_index, int tank, bool bStore);
    template <class Item>
    bool Sell(Items<Item>& list, const Item& item, bool bStore, AskServer ask);
    template <class Item>
    void TakeOutSold(Items<Item>& list, int server_index, int tank, bool bPay);
    template <class Item>
    void TakeOut(Items<Item>& list, size_t place, bool bPay);  // half its price
    template <class Item>
    void Remove(Items<Item>& list, size_t place);

    struct FishSphere {
        CVector centre;
        double radius = 0;  // units of the tank
    };
    bool SphereOf(const AquaFish& fish, const BoneCollisionSphere& bone, FishSphere& sphere) const;
    using FishBody = std::vector<FishSphere>;
    void ReadBody(const AquaFish& fish, FishBody& body) const;
    static CVector PushFrom(const FishBody& other, const FishBody& body);
    std::vector<FishBody> Bodies;  // of FishList, in this frame

    std::shared_ptr<FishCircles> Circles;         // for developers
    double fDecorOffsetX = 0, fDecorOffsetY = 0;  // of the held decoration from the pointer
    double fFoodUpdateDelayTime = 0;              // seconds that changed food states have waited
    int lCurrenFoodIDCounter = 1;
};
