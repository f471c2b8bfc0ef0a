// The game core: one object for a run, reached as Vuda::me. It holds the item database, the server client,
// every open window and the 3D scene, and turns button commands into actions. Screens talk to each other only
// through it: a window is opened and closed by its open operation, also by itself.
//
// This header includes no screen. The sources are split by subject: Vuda_start, Vuda_frame, Vuda_commands,
// Vuda_windows, Vuda_levels, Vuda_tutorial, Vuda_tanks, Vuda_social.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/ItemDatabase.h"
#include "engine/Core.h"
#include "server/ServerHost.h"

class AquaBack;
class AquaDecor;
class AquaFish;
class AquaFood;
class AquaShop;
class CDictionary;
class DataSaveBase;
class GeoS;
class GTexture;
class IServer;
class WinButton;
class WinG;
class WinM3AreaShade;
class WinM3Aquariums;
class WinM3AquariumSP;
class WinM3BuyBonus;
class WinM3BuyLives;
class WinM3Coins;
class WinM3DailyGift2;
class WinM3Event;
class WinM3Fx;
class WinM3LastLevel;
class WinM3LevelBuyBonus;
class WinM3LevelResult;
class WinM3LevelTask;
class WinM3Lives;
class WinM3Loader;
class WinM3Map;
class WinM3Message;
class WinM3Message2B;
class WinM3News;
class WinM3NoTurns;
class WinM3Options;
class WinM3OptionsLang;
class WinM3OptionsLevelExit;
class WinM3PlayButton;
class WinM3PlayPanel;
class WinM3Tutorial;
class WinM3TutorialArrow;
class WinText;
struct M3Aquarium;

enum NetCode : int {
    kNetDevelopment = 0,  // level editor, developer options
    kNetStore = 10,
    kNetStore2 = 11,
};

class Vuda : public Core, public ItemDatabase, public ServerHost {
public:
    static Vuda* me;

    Vuda(GeoS& geo, int lNetCode, std::unique_ptr<DataSaveBase> storage);
    ~Vuda() override;

    // --- Start and frame
    // -------------------------------------------------------------------------------------------
    void Init() override;  // once the dictionary is there: heads-up display, scene, item database
    void ProcessFrame(bool bProcessList = true) override;
    void Update() override;  // after every change of the player's state: the display and the open windows
    void SaveBeforeSleep();  // on deactivation and on quit: returns when everything is safe on the disk
    void ResetIdleTime();    // brings the heads-up display back

    // --- Commands
    // --------------------------------------------------------------------------------------------------
    void OnButtonClick(WinG* win);                     // every command that a window doesn't handle itself
    bool IsTutorialControlBlock(std::string_view id);  // true: drop the click, the tutorial awaits another
    void UpdateInterfaceOnPlayMode();
    void onMouseDown(double x, double y);
    void onMouseUp(double x, double y);
    void ProcessClick(double x, double y);  // a click on no window: into the tank
    void WinClickNotify(double x, double y, WinG* win);

    // --- Windows: true opens, false closes; opening an open one changes nothing
    // ----------------------------------------
    void OpenLoader(bool v);
    void OpenLevelTask(bool v);
    void OpenLevelBuyBonus(bool v, int code = 0);
    void OpenLastLevel(bool v);
    void OpenLevelResult(bool v);
    void OpenNoTurns(bool v, bool bContinueLevel = false);
    void OpenBuyLives(bool v) override;
    void OpenBuyBonus(bool v, int code = 0);
    void OpenOptionsLang(bool v);
    void OpenOptionsLevelExit(bool v);
    void OpenNews(bool v);
    void OpenShop(bool v);
    void OpenShopBuy(bool v, const std::string& id = "");
    void OpenSell(bool v);
    void OpenAquariums(bool v);
    void OpenEditDecor(bool v);
    void OpenEditFish(bool v);
    void OpenAchievements(bool v) override;
    void OpenSocial(bool v);
    void OpenLeaderboard(bool v);
    void OpenPlayerProfile(bool v);
    void OpenProfileIconSelector(bool v);
    void OpenDailyGift(bool v);
    void OpenEvent(bool v, int event_code = 0);
    void OpenTeams(bool v);
    void OpenTeamInfo(bool v, int team_id = 0);
    void OpenTeamMailbox(bool v);
    void OpenOptionsGS(bool v);
    void OpenOptionsFB(bool v);
    void OpenOptionsX(bool v);
    void OpenLevelEditor(bool v);
    void OpenItemEditor(bool v);
    void MessageBox(const std::string& text = "", const std::string& ok_button_command = "",
                    int pos_code = 0) override;
    void MessageBox2B(bool v, const std::string& text = "", const std::string& label0 = "",
                      const std::string& command0 = "", const std::string& label1 = "",
                      const std::string& command1 = "");
    void ClosePopups();
    void OpenMainInterface(bool v);

    // --- Levels
    // ------------------------------------------------------------------------------------------------------
    void SetLevel(int level) override;
    void OpenLevel(bool v, bool bEditMode = false) override;
    static bool IsTutorialLevel(int level) { return level <= 11 || level == 41; }
    void SetMusicTimer(bool bForceSet = false) override;

    // --- Tutorial
    // ------------------------------------------------------------------------------------------------------
    void SetTutorialState(const std::string& id = "") override;  // "" ends it
    void TutorialEvent(std::string_view sid, int lParam0 = 0);
    void AreaShade(bool v, const std::vector<int>& NodesList = {}, double fWaitTime = 0,
                   const std::vector<std::string>& WinIDList = {});
    void TutorialArrow(bool v, int x = 0, int y = 0, int angle_code = 0);

    // --- Tanks
    // ------------------------------------------------------------------------------------------------------------
    M3Aquarium* GetAquarium(int id);
    int GetAquariumLevel(int id);             // stars, 0 to 3
    int GetAquariumSPNextLevel(int id);       // star points still needed for the next star
    double GetAquariumLevelProgress(int id);  // 0 to 1
    int GetStarsNum() override;               // of all tanks
    bool SetActiveTank(int id);
    bool SetAquarium(int id);
    void NewBackground(const std::string& id);

    // --- Achievements, effects, profile
    // --------------------------------------------------------------------------------------
    void UpdateAchievState(const std::string& id, int counter, int prize_state, bool bDeltaCounter = false,
                           bool bPrizeState = false) override;
    int GetAchievsRating();
    WinM3Fx* NewFx(const std::string& id, double x, double y, int lparam0 = 0, int lparam1 = 0,
                   const std::string& sparam0 = "");
    int GetFxNum() const { return int(FxList.size()); }
    void AcceptDailyGift(int id);
    static std::string GetIconCodeFileName(int icon_code);
    std::string GetString(std::string_view sid) const override;  // a text of the current language

    GeoS& geo;
    int lNetCode;
    std::unique_ptr<DataSaveBase> DataSave;
    std::unique_ptr<IServer> DataServer;  // null where a build uses none

    // Start-up
    bool bInitComplete = false;
    bool bDatabaseLoaded = false;
    bool bServerStateLoaded = false;  // the loading screen waits for it
    bool bLoaderCompleted = false;
    bool bResetDeltaTime = false;  // the next frame runs with a step of 0

    // Heads-up display
    std::shared_ptr<WinM3PlayButton> winPlay;
    std::shared_ptr<WinM3Options> winEdit;
    std::shared_ptr<WinButton> winAchievButton, winSocialButton, winLeaderboardButton;
    std::shared_ptr<WinButton> winShopButton, winAquariumsButton, winFoodButton;
    std::shared_ptr<WinM3Coins> winCoins, winGems;
    std::shared_ptr<WinM3Lives> winLives;
    std::shared_ptr<WinM3AquariumSP> winSP;
    std::shared_ptr<WinText> winFps;

    // Open windows: set exactly while one is open
    std::shared_ptr<WinM3Loader> winLoader;
    std::shared_ptr<WinM3Map> winmap;  // the board of the level being played
    std::shared_ptr<WinM3PlayPanel> winpanel;
    std::shared_ptr<WinM3LevelTask> winLevelTask;
    std::shared_ptr<WinM3LevelBuyBonus> winLevelBuyBonus;
    std::shared_ptr<WinM3LastLevel> winLastLevel;
    std::shared_ptr<WinM3LevelResult> winLevelResult;
    std::shared_ptr<WinM3NoTurns> winNoTurns;
    std::shared_ptr<WinM3BuyLives> winBuyLives;
    std::shared_ptr<WinM3BuyBonus> winBuyBonus;
    std::shared_ptr<WinM3OptionsLang> winOptionsLang;
    std::shared_ptr<WinM3OptionsLevelExit> winOptionsLevelExit;
    std::shared_ptr<WinM3Message> winMessage;
    std::shared_ptr<WinM3Message2B> winMessage2B;
    std::shared_ptr<WinM3Tutorial> winTutorial;
    std::shared_ptr<WinM3AreaShade> winAreaShade;
    std::shared_ptr<WinM3TutorialArrow> winTutorialArrow;
    std::shared_ptr<WinG> winModalBlocker;  // under every modal dialog

    // Tutorial
    bool bTutorial = false;
    bool bTutorialControlLock = false;             // only the awaited control may act
    std::string sTutorialButtonID;                 // its id; "" for none
    int lTutorialNode0 = -1, lTutorialNode1 = -1;  // the one swap that the board allows

    // Scene
    std::shared_ptr<Core> scene;
    std::shared_ptr<AquaBack> AquaBackground;
    std::vector<std::unique_ptr<M3Aquarium>> AquariumsList;
    std::vector<std::shared_ptr<WinM3Fx>> FxList;

    // Sizes of the heads-up display's buttons on a screen 1080 high
    static constexpr double fButtonRelSize = 192;
    static constexpr double fButtonRelOffset = 8;
    static constexpr double fButtonSizeScale1 = 0.65;
};
