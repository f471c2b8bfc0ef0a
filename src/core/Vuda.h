// The game core: one object for a run, reached as Vuda::me. It holds the item database, the server client,
// every open window and the 3D scene, and turns button commands into actions. Screens talk to each other only
// through it: a window is opened and closed by its open operation, also by itself.
//
// This header includes no screen. The sources are split by subject: Vuda_start, Vuda_frame, Vuda_commands,
// Vuda_windows, Vuda_levels, Vuda_tanks.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/ItemDatabase.h"
#include "engine/Core.h"
#include "match3_view/M3BoardHost.h"
#include "server/IServer.h"
#include "server/ServerHost.h"

class AquaBack;
class DataSaveBase;
class GeoS;
class GTexture;
class WinButton;
class WinG;
class WinM3AquariumSP;
class WinM3BuyBonus;
class WinM3BuyLives;
class WinM3Coins;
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
class WinM3NoTurns;
class WinM3Options;
class WinM3OptionsLang;
class WinM3OptionsLevelExit;
class WinM3PlayButton;
class WinM3PlayPanel;
class WinText;
struct M3Aquarium;
struct M3StoreItem;

enum NetCode : int {
    kNetDevelopment = 0,  // level editor, developer options
    kNetStore = 10,
    kNetStore2 = 11,
};

class Vuda : public Core, public ItemDatabase, public ServerHost, public M3BoardHost {
public:
    static Vuda* me;

    Vuda(GeoS& geo, int lNetCode, std::unique_ptr<DataSaveBase> storage);
    ~Vuda() override;

    // --- Start and frame -----------------------------------------------------------------------------------
    void Init() override;  // once the dictionary is there: heads-up display, scene, item database
    void ProcessFrame(bool bProcessList = true) override;
    void Update() override;  // after every change of the player's state: the display and the open windows
    void OnScreenResize();   // the engine has its new size: display and board follow
    void SaveBeforeSleep();  // returns when everything that the player did is safe on the disk
    void ResetIdleTime();    // brings the heads-up display back
    void SaveDB(const std::string& text);  // an exported item database, as k7db.xml in the storage folder

    // --- Commands ------------------------------------------------------------------------------------------
    void OnButtonClick(WinG* win);                     // every command that a window doesn't handle itself
    bool IsTutorialControlBlock(std::string_view id);  // true: drop the click, the tutorial awaits another
    void UpdateInterfaceOnPlayMode();
    void ProcessClick(double x, double y);  // on no window: a knock on the tank's glass

    // --- Windows: true opens, false closes; opening an open one changes nothing ----------------------------
    void OpenLoader(bool v);
    void OpenLevelTask(bool v);
    void OpenLevelBuyBonus(bool v, int code = 0);
    void OpenLastLevel(bool v);
    void OpenLevelResult(bool v);
    void OpenNoTurns(bool v, bool bContinueLevel = false) override;
    void OpenBuyLives(bool v) override;
    void OpenBuyBonus(bool v, int code = 0);
    void OpenOptionsLang(bool v);
    void OpenOptionsLevelExit(bool v);
    // One message box for the whole game: a new text replaces the old one, no text closes it.
    void MessageBox(const std::string& text = "", const std::string& ok_button_command = "",
                    int pos_code = 0) override;
    void MessageBox2B(bool v, const std::string& text = "", const std::string& label0 = "",
                      const std::string& command0 = "", const std::string& label1 = "",
                      const std::string& command1 = "");
    void ClosePopups();
    void OpenMainInterface(bool v);

    // These places are not built yet.
    void OpenShop(bool) {}
    void OpenShopBuy(bool, const std::string& /*item_id*/ = "") {}
    void OpenSell(bool) {}
    void OpenAquariums(bool) {}
    void OpenEditDecor(bool) {}
    void OpenEditFish(bool) {}
    void OpenAchievements(bool) override {}
    void OpenDailyGift(bool) {}
    void OpenEvent(bool, int /*event_code*/ = 0) {}
    void OpenNews(bool) {}
    void OpenSocial(bool) {}
    void OpenLeaderboard(bool) {}
    void OpenPlayerProfile(bool) {}
    void OpenProfileIconSelector(bool) {}
    void OpenTeams(bool) {}
    void OpenTeamInfo(bool, int /*team_id*/ = 0) {}
    void OpenTeamMailbox(bool) {}
    void OpenOptionsGS(bool) {}
    void OpenOptionsFB(bool) {}
    void OpenOptionsX(bool) {}
    void OpenLevelEditor(bool) {}
    void OpenItemEditor(bool) {}
    void ServerSyncConflictMessage(bool, uint32_t /*state_time*/ = 0, uint32_t /*state_level*/ = 0,
                                   uint32_t /*state_prem*/ = 0, uint32_t /*state_coins*/ = 0) {}

    // --- Levels --------------------------------------------------------------------------------------------
    void SetLevel(int level) override;  // the next one to play
    void OpenLevel(bool v, bool bEditMode = false) override;
    static bool IsTutorialLevel(int level) { return level <= 11 || level == 41; }
    void SetMusicTimer(bool bForceSet = false) override;  // quiet music follows in a few seconds
    const TokenDescs& GetTokenDescs() override;
    const ItemDesc* GetLevelRecord(int level) override;
    M3BoardListener::Tutorial GetTutorial() const override;
    void UseBonus(int code) override;
    void ResetDeltaTime() override { bResetDeltaTime = true; }

    // --- Tutorial: nothing yet starts one ------------------------------------------------------------------
    void SetTutorialState(const std::string& id = "") override;  // "" ends it
    void TutorialEvent(std::string_view, int = 0) override {}

    // --- Tanks ---------------------------------------------------------------------------------------------
    M3Aquarium* GetAquarium(int id);
    int GetAquariumLevel(int id);             // stars, 0 to 3
    int GetAquariumSPNextLevel(int id);       // star points still needed for the next star
    double GetAquariumLevelProgress(int id);  // towards it, 0 to 1
    int GetStarsNum() override;               // of all tanks
    bool SetActiveTank(int id);
    bool NewBackground(std::string_view id);  // false: there is no such background

    // --- Achievements, effects, texts ----------------------------------------------------------------------
    void UpdateAchievState(const std::string& id, int counter, int prize_state, bool bDeltaCounter = false,
                           bool bPrizeState = false) override;
    static int GetAchievRating(const ItemDesc& achiev);  // levels reached, 0 to 5
    int GetAchievsRating();                              // of all achievements
    void ProcessAchiev(const std::string& id, int add_val);
    WinM3Fx* NewFx(const std::string& id, double x, double y, int lparam0 = 0, int lparam1 = 0,
                   const std::string& sparam0 = "");
    int GetFxNum() const { return int(FxList.size()); }
    void ClearFx();
    void AcceptDailyGift(int id);
    // A friend's tank in the place of one's own, where the server client is logged in.
    void RequestFriendMode(const std::string& uid);
    void SetFriendMode(const std::string& uid);  // the tank is there
    void ExitFriendMode();
    bool bFriendViewMode = false;
    void UpdatePlayerProfile();  // name and portrait have changed
    static std::string GetIconCodeFileName(int icon_code);
    static std::string GetTeamIconCodeFileName(int icon_code, bool bSmall = false);
    std::string GetString(std::string_view sid) const override;  // a text in the player's language

    // --- What the server client asks for -------------------------------------------------------------------
    void SetLang(const std::string& lang_id) override;
    void AddLevelTurns(int amount) override;
    bool UpdateBonusState(int code) override;
    void SetAquariumSP(int id, int sp) override;
    bool ShowEmptyAquarium(int id) override;
    void ClearStore() override;
    void SetStoreItem(int id, int num) override;

    GeoS& geo;
    const int lNetCode;
    bool IsStoreBuild() const { return lNetCode == kNetStore || lNetCode == kNetStore2; }
    std::unique_ptr<DataSaveBase> DataSave;
    std::unique_ptr<IServer> DataServer;  // null where a build uses none, and until the database is read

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
    bool bFoodButton = false;  // the tank has hungry fish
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
    std::vector<M3StoreItem> StoreList;
    std::vector<std::shared_ptr<WinM3Fx>> FxList;

private:
    // Start: one step a frame
    enum InitPhase {
        INIT_PHASE_LOAD_WAIT,
        INIT_PHASE_CONVERT_TO_XML,
        INIT_PHASE_MAKE_DB,
        INIT_PHASE_PROCESS_DB_PARAMS,
        INIT_PHASE_INIT_SERVER,
        INIT_PHASE_COMPLETE,
        INIT_PHASE_FAILED,
    };
    void MakeHud();
    std::shared_ptr<WinButton> NewHudButton(const char* image, const char* command, double size);
    void ProcessDBLoadXML();
    void MakeAquariums();
    void ProcessDBParams();
    void InitServer();
    void OnDatabaseFailed();

    // Frame
    void ProcessDailyGift();
    void ShowFrameRate();
    void ProcessIdle();
    void ProcessIdleSlide();
    void PlaceHud();            // what Update and the slide move
    void PlaceHudEveryFrame();  // and what every frame does
    void ProcessMusicTimer();
    void ProcessCountdowns();
    void ProcessFx();
    void OnFxIncome();
    std::vector<WinG*> HudWindows() const;  // those that are hidden during a level
    void UpdateCounters();

    // Commands
    using Command = void (Vuda::*)(WinG*);
    static Command FindCommand(std::string_view command);
    void OnPlay(WinG*);
    void OnPlayStart(WinG*);
    void OnPlayRandomLevel(WinG*);
    void OnOpenLevelResult(WinG*);
    void OnCloseLevelResult(WinG*);
    void OnOpenBuyLives(WinG*);
    void OnOpenStarsInfo(WinG*);
    void OnShop(WinG*);
    bool CanPlay(bool bOfferRandomLevels);  // false: the player was told why not
    bool HasLevelRecord(int level);         // false: the player is back on the main screen
    void StartLevel();

    // Windows
    template <class T, class... Args>
    bool OpenModal(std::shared_ptr<T>& win, bool v, Args&&... args);
    void CloseModalBlocker();

    // Levels
    int PickRandomLevel();
    void CloseBoard();
    void CloseBoardDialogs();
    void ReportWin();

    void SumStars(int id, int& stars, int& rest, int& amount);

    InitPhase lInitPhase = INIT_PHASE_LOAD_WAIT;
    std::shared_ptr<std::vector<uint8_t>> DBLoadedData;
    GTexture* FontTexture = nullptr;
    bool bFontTextureLoaded = false;  // the display has been laid out with it

    // The heads-up display leaves the screen after some seconds without a touch
    enum IdleHideMode { HUD_STILL = 0, HUD_HIDING = 1, HUD_SHOWING = 2 };
    double fIdleTime = 0;
    static constexpr double fIdleTimeMax = 4;
    bool bIdle = false;
    int lIdleHideMode = HUD_STILL;
    double fIdleHideTime = 0;
    static constexpr double fIdleHideTimeMax = 0.3;
    double fIdleHideBlend = 0;                    // 0 shown, 1 hidden
    double hide_offset_0 = 0, hide_offset_1 = 0;  // pixels, of the left and the right side

    int64_t lLastCountdown = 0;  // Unix seconds
    double fMusicTimer = 0;
    std::unique_ptr<TokenDescs> Tokens;  // of the whole game, made for the first board
    std::string sLevelResultCachedNewItemTexture;
    int lNextRandomLevel = 0;   // drawn before a life is taken, 0 for none
    bool bWinReported = false;  // to the server client, for the level on the board

    // Sizes of the display's buttons on a screen 1080 high
    static constexpr double fButtonRelSize = 192;
    static constexpr double fButtonRelOffset = 8;
    static constexpr double fButtonSizeScale1 = 0.65;
};
