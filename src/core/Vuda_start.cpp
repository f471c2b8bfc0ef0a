// From the first frame to the main screen: display, item database, server client. And back to sleep.
#include "core/Vuda.h"
#include "engine/GeoS.h"
#include "platform/Clock.h"
#include "platform/Log.h"
#include "records/DataSaveBase.h"
#include "screens/WinM3Loader.h"
#include "screens/WinM3Message.h"
#include "server/IServerPhp.h"
#include "server/ServerAccount.h"
#include "social/WinM3DailyGift2.h"

namespace {
constexpr int lDBVersion = 133;
}

Vuda::Vuda(std::unique_ptr<DataSaveBase> storage)
    : DataSave(std::move(storage)), lLastTouch(geo.platform.clock.UnixSeconds()) {
    geo.bDevMode = lNetCode == kNetDevelopment;
    OpenLoader(true);
}

Vuda::~Vuda() = default;

void Vuda::Init() {
    if (bInitComplete) return;
    geo.LoadFile("db/k7db.xml?v=" + std::to_string(lDBVersion), [this](std::shared_ptr<Bytes> bytes) {
        DBLoadedData = bytes;
        if (bytes)
            lInitPhase = INIT_PHASE_CONVERT_TO_XML;
        else
            OnDataFailed("db/k7db.xml");
    });
    FontTexture = geo.LoadTexture("interface/font_sdf.png");
    MakeHud();

    MakeScene();
    bInitComplete = true;
}

// One step a frame, so that the loading screen keeps moving.
void Vuda::ProcessDBLoadXML() {
    switch (lInitPhase) {
        case INIT_PHASE_CONVERT_TO_XML:
            if (!ParseXml(*DBLoadedData)) return OnDataFailed("db/k7db.xml");
            DBLoadedData = nullptr;
            lInitPhase = INIT_PHASE_MAKE_DB;
            break;
        case INIT_PHASE_MAKE_DB:
            if (!ConvertRecords(geo.lMaxGameLevel)) break;
            for (const ItemDesc& sound : DBSoundsList) geo.NewRCSound(sound.Text("file"));
            MakeAquariums();
            lInitPhase = INIT_PHASE_PROCESS_DB_PARAMS;
            break;
        case INIT_PHASE_PROCESS_DB_PARAMS:
            ProcessDBParams();
            lInitPhase = INIT_PHASE_INIT_SERVER;
            break;
        case INIT_PHASE_INIT_SERVER:
            InitServer();
            lInitPhase = INIT_PHASE_COMPLETE;
            break;
        default:
            break;
    }
}

void Vuda::OnDataFailed(const std::string& file) {
    lInitPhase = INIT_PHASE_FAILED;
    DBLoadedData = nullptr;
    Warn(file + " can't be read");
    TellOnLoader("The game’s data can’t be read. Please install the game again.");
}

void Vuda::OnServerRefused() {
    TellOnLoader("The game’s server doesn’t answer as it should. Please try again later.");
}

// Nothing will end the loading screen: the message lies over it. Without a dictionary it is in English.
void Vuda::TellOnLoader(const std::string& text) {
    MessageBox(GetString(text));
    if (winLoader) winLoader->bEndOfList = false;
    winMessage->Top();
}

void Vuda::ProcessDBParams() {
    ReadTankParams();
    geo.lLineBlastOnBonus = GetGameParamI("test_line_blast_on_bonus");
    // Only the ending of this parameter counts: a JPEG has its alpha in a second file.
    const std::string* tiles = GetGameParam("tile_texture");
    if (tiles && tiles->ends_with("jpg"))
        geo.sM3TilesTextureAlpha = DelFilenameExtension(geo.sM3TilesTexture) + "_a.jpg";
    TilesTexture = geo.LoadTexture(geo.sM3TilesTexture, true, false, kPower2Refuse, geo.sM3TilesTextureAlpha);
    const std::string* preload = GetGameParam("interface_image_preload");
    if (preload && winLoader)
        winLoader->SetInterfacePreloadImages(*preload);
    else
        OpenLoader(false);
}

bool Vuda::IsTankLoaded() const {
    return Tanks::IsTankLoaded() && TilesTexture && TilesTexture->bValid;
}

void Vuda::InitServer() {
    const ServerSettings settings = ServerSettings::Read(geo.platform.storage);
    const ServerContext context{
        geo,     *this, *this, *DataSave, geo.platform.transport, geo.platform.clock, geo.platform.random,
        lNetCode};
    bDatabaseLoaded = true;
    if (lNetCode == kNetDevelopment && LoginTestAccount(context, settings)) return;
    if (IsStoreBuild()) {
        auto account = std::make_unique<ServerAccount>(context, settings);
        account->pBetweenLevels = [this] {
            return (!geo.bPlayMode || winLevelTask) && !winmap && !winLevelResult;
        };
        DataServer = std::move(account);
        DataServer->Init();
        DataServer->LoadDB();
    } else {
        SetActiveTank(0);
    }
    bServerStateLoaded = true;
}

// The server has the player's state: the loading screen stays until it comes. False without a server or
// without an account.
bool Vuda::LoginTestAccount(const ServerContext& context, const ServerSettings& settings) {
    const int id = GetGameParamI("db_test_login_id");
    if (id <= 0 || !settings.IsComplete() || settings.sTestKey.empty()) return false;
    auto server = std::make_unique<IServerPhp>(context, settings);
    server->sNetID = std::to_string(id);
    server->bShowDevOptions = geo.bShowDevOptions;
    server->Login(server->sNetID, settings.sTestKey, 0);
    DataServer = std::move(server);
    return true;
}

void Vuda::SaveDB(const std::string& text) {
    if (DataSave->SaveFile(Bytes(text.begin(), text.end()), "k7db.xml")) Trace("DB Saved");
}

void Vuda::SaveBeforeSleep() {
    if (!bServerStateLoaded || !DataServer) return;
    ReportWin();
    if (winDailyGift && winDailyGift->bGiftSelected)
        AcceptDailyGift(geo.lDailyGiftID);  // the player has seen it; "Ok!" then only closes the window
    SaveTank();
    DataServer->SavePending();
    DataSave->Flush();
    if (!DataSave->HasFailed()) return;
    DataServer->SavePending();
    DataSave->Flush();
}

void Vuda::SetLang(const std::string& lang_id) {
    geo.SetLang(lang_id, Bind(this, &Vuda::OnTextsLoaded));
}

void Vuda::OnTextsLoaded() {
    Update();
    OnMessageClosed();  // what the tutorial says, in the new language
}
