// From the first frame to the main screen: display, item database, server client.
#include "aquarium/AquaBack.h"
#include "aquarium/M3Aquarium.h"
#include "aquarium/WinM3AquariumSP.h"
#include "core/DataSaveBase.h"
#include "core/Vuda.h"
#include "engine/GeoS.h"
#include "platform/Log.h"
#include "screens/ScreenLook.h"
#include "screens/WinM3Coins.h"
#include "screens/WinM3Lives.h"
#include "screens/WinM3Loader.h"
#include "screens/WinM3Message.h"
#include "screens/WinM3Options.h"
#include "screens/WinM3PlayButton.h"
#include "server/IServerVudaDB.h"
#include "ui/WinButton.h"
#include "ui/WinText.h"

namespace {
constexpr int lDBVersion = 133;
}

Vuda* Vuda::me = nullptr;

Vuda::Vuda(GeoS& geo, int lNetCode, std::unique_ptr<DataSaveBase> storage)
    : geo(geo), lNetCode(lNetCode), DataSave(std::move(storage)) {
    me = this;
    geo.bDevMode = lNetCode == kNetDevelopment;
    OpenLoader(true);
}

Vuda::~Vuda() {
    if (me == this) me = nullptr;
}

void Vuda::Init() {
    if (bInitComplete) return;
    geo.LoadFile("db/k7db.xml?v=" + std::to_string(lDBVersion), [this](std::shared_ptr<Bytes> bytes) {
        DBLoadedData = bytes;
        if (bytes)
            lInitPhase = INIT_PHASE_CONVERT_TO_XML;
        else
            OnDatabaseFailed();
    });
    FontTexture = geo.LoadTexture("interface/font_sdf.png");
    MakeHud();

    scene = std::make_shared<Core>();
    geo.scene = scene;
    AquaBackground = std::make_shared<AquaBack>(geo);
    scene->Link(AquaBackground);
    bInitComplete = true;
}

// The display is laid out by Update and by each frame; here it only comes into being, in drawing order.
void Vuda::MakeHud() {
    const double size = int(fButtonRelSize * geo.fScreenScale);
    const double small = size * fButtonSizeScale1;
    const auto onClick = Bind(this, &Vuda::OnButtonClick);
    WinG& root = static_cast<WinG&>(*geo.ui);

    winPlay = root.NewChild<WinM3PlayButton>();
    winPlay->pOnButtonClick = onClick;
    winPlay->sCommand = "play";
    winEdit = root.NewChild<WinM3Options>();
    winEdit->pVudaOnButtonClick = onClick;
    winAchievButton = NewHudButton("interface/button_achiev.png", "achievements", small);
    if (lNetCode != kNetStore2)
        winSocialButton = NewHudButton("interface/button_friends.png", "social", small);
    winLeaderboardButton = NewHudButton("interface/button_leaderboard.png", "leaderboard", small);
    winShopButton = NewHudButton("interface/button_shop.png", "shop", size);
    winShopButton->id = "id_shop_button";
    winAquariumsButton = NewHudButton("interface/button_aquariums.png", "aquariums", small);
    winFoodButton = NewHudButton("interface/button_food.png", "drop_food", small);
    winCoins = root.NewChild<WinM3Coins>(0);
    winCoins->winIcon->id = "id_main_coins_icon";
    winGems = root.NewChild<WinM3Coins>(1);
    winGems->winIcon->id = "id_main_prem_icon";
    winLives = root.NewChild<WinM3Lives>();
    winLives->pOnButtonClick = onClick;
    winSP = root.NewChild<WinM3AquariumSP>();
    winSP->pOnButtonClick = onClick;
    winSP->winBarBack->pOnButtonClick = onClick;
    winSP->Update();

    for (const auto& button :
         {winAchievButton, winSocialButton, winLeaderboardButton, winShopButton, winAquariumsButton})
        if (button) SetClosed(*button);

    winFps = std::make_shared<WinText>(geo);
    winFps->bEndOfList = true;
    winFps->SetBackColor(0x000000, 0.5);
    winFps->bVisible = false;
    root.Link(winFps);
}

std::shared_ptr<WinButton> Vuda::NewHudButton(const char* image, const char* command, double size) {
    auto button = static_cast<WinG&>(*geo.ui).NewChild<WinButton>();
    button->SetSize(size, size);
    button->SetImage(image);
    button->sCommand = command;
    button->pOnButtonClick = Bind(this, &Vuda::OnButtonClick);
    return button;
}

// One step a frame, so that the loading screen keeps moving.
void Vuda::ProcessDBLoadXML() {
    switch (lInitPhase) {
        case INIT_PHASE_CONVERT_TO_XML:
            if (!ParseXml(*DBLoadedData)) return OnDatabaseFailed();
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

void Vuda::OnDatabaseFailed() {
    lInitPhase = INIT_PHASE_FAILED;
    DBLoadedData = nullptr;
    Warn("The item database db/k7db.xml can't be read");
    MessageBox("The game's data can't be read. Please install the game again.");
    winMessage->Top();
}

void Vuda::MakeAquariums() {
    for (const ItemDesc& desc : DBAquariumsList) AquariumsList.push_back(std::make_unique<M3Aquarium>(desc));
}

void Vuda::ProcessDBParams() {
    geo.lLineBlastOnBonus = GetGameParamI("test_line_blast_on_bonus");
    // Only the ending of this parameter counts: a JPEG has its alpha in a second file.
    const std::string* tiles = GetGameParam("tile_texture");
    if (tiles && tiles->ends_with("jpg"))
        geo.sM3TilesTextureAlpha = DelFilenameExtension(geo.sM3TilesTexture) + "_a.jpg";
    geo.LoadTexture(geo.sM3TilesTexture, true, false, kPower2Refuse, geo.sM3TilesTextureAlpha);
    const std::string* preload = GetGameParam("interface_image_preload");
    if (preload && winLoader)
        winLoader->SetInterfacePreloadImages(*preload);
    else
        OpenLoader(false);
}

void Vuda::InitServer() {
    if (IsStoreBuild()) {
        const ServerContext context{
            geo,     *this, *this, *DataSave, geo.platform.transport, geo.platform.clock, geo.platform.random,
            lNetCode};
        DataServer = std::make_unique<IServerVudaDB>(context, ServerSettings::Read(geo.platform.storage));
        DataServer->Init();
        DataServer->LoadDB();
    } else {
        SetActiveTank(0);
    }
    bServerStateLoaded = true;
    bDatabaseLoaded = true;
}

void Vuda::SaveDB(const std::string& text) {
    if (DataSave->SaveFile(Bytes(text.begin(), text.end()), "k7db.xml")) Trace("DB Saved");
}

void Vuda::SaveBeforeSleep() {
    if (!bServerStateLoaded || !DataServer) return;
    ReportWin();
    DataServer->SaveDecor();
    DataServer->SavePending();
    DataSave->Flush();
}
