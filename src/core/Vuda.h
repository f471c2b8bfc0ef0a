// The game core: one object for a run, reached as Game::me. Its parts know one subject each (see Game.h);
// here they are joined: the start, the order of a frame, and the tables that no part could hold, since each
// names windows of several folders: what a button's command does, and what closes a window.
#pragma once

#include "aquarium/Tanks.h"
#include "core/Hud.h"
#include "editor/LevelEditor.h"
#include "engine/Core.h"
#include "screens/Effects.h"
#include "screens/LevelRoad.h"
#include "screens/Messages.h"
#include "social/Friends.h"
#include "social/SignIn.h"
#include "social/Social.h"
#include "teams/Teams.h"
#include "tutorial/Tutorial.h"

class DataSaveBase;
class GTexture;
struct ServerContext;
struct ServerSettings;

class Vuda : public Core,
             public Hud,
             public Messages,
             public LevelRoad,
             public Tanks,
             public Effects,
             public Friends,
             public Social,
             public Teams,
             public SignIn,
             public Tutorial,
             public LevelEditor {
public:
    explicit Vuda(std::unique_ptr<DataSaveBase> storage);
    ~Vuda() override;

    // --- Start and frame -----------------------------------------------------------------------------------
    void Init() override;  // once the dictionary is there: heads-up display, scene, item database
    void ProcessFrame(bool bProcessList = true) override;
    void Update() override;  // after every change of the player's state: the display and the open windows
    void OnScreenResize();   // the engine has its new size: display and board follow
    void SaveBeforeSleep();  // returns when everything that the player did is safe on the disk
    void SaveDB(const std::string& text) override;  // as k7db.xml in the storage folder
    void ResetDeltaTime() override { bResetDeltaTime = true; }
    void SetLang(const std::string& lang_id) override;
    bool IsTankLoaded() const override;  // and the board's pictures

    // --- Commands and windows ------------------------------------------------------------------------------
    void OnButtonClick(WinG* win) override;

    // --- Pointer, in pixels of the screen ------------------------------------------------------------------
    void onMouseDown(double x, double y);
    void onMouseUp();
    void ProcessClick(double x, double y);  // on no window: a knock on the tank's glass
    void UpdateInterfaceOnPlayMode() override;
    void OpenMainInterface(bool v) override;
    void ClosePopups() override;
    void ResetIdleTime() override;

    std::unique_ptr<DataSaveBase> DataSave;
    bool bInitComplete = false;
    bool bDatabaseLoaded = false;
    bool bResetDeltaTime = false;  // the next frame runs with a step of 0

protected:
    void OnWindowOpened(const void* field) override;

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
    void OnTextsLoaded();
    void ProcessDBLoadXML();
    void ProcessDBParams();
    void InitServer();
    bool LoginTestAccount(const ServerContext& context, const ServerSettings& settings);
    void OnDataFailed(const std::string& file);
    void OnServerRefused() override;
    void TellOnLoader(const std::string& text);

    // Frame
    void ProcessFontLoad();
    void ProcessDailyGift();
    bool IsMainScreenFree() const;  // no window is open, and the player does nothing in the tank
    void ProcessCountdowns();
    void ProcessTimeAway(int64_t now);
    void ProcessUnlimLives();
    void ProcessRefill();

    // Commands
    void OnPlay();
    void OnPlayStart();
    void OnPlayRandomLevel();
    void OnOpenLevelResult();
    void OnOpenStarsInfo();
    void OnSocial();
    void OnOpenAppPage();
    void EditDecor(void (*change)(AquaDecor&));
    bool CanPlay(bool bOfferRandomLevels);  // false: the player was told why not
    void StartLevel();

    InitPhase lInitPhase = INIT_PHASE_LOAD_WAIT;
    std::shared_ptr<std::vector<uint8_t>> DBLoadedData;
    std::shared_ptr<GTexture> FontTexture, TilesTexture;  // of all texts, of all boards
    bool bFontTextureLoaded = false;                      // the display has been laid out with it
    int64_t lLastCountdown = 0;                           // Unix seconds
    int64_t lLastTouch;                                   // the same; the start counts
    bool bTouched = false;                                // since then
    double fGiftDue = 0;  // on GeoS::fShownTime: so long the gift of the day waits for the server
};
