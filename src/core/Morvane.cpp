#include "core/Morvane.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "core/Vuda.h"
#include "engine/CMusicPlayer.h"
#include "engine/GeoS.h"
#include "match3_view/WinM3Map.h"
#include "models/RCMeshLibrary.h"
#include "platform/Clock.h"
#include "platform/Log.h"
#include "platform/Platform.h"
#include "records/CDictionary.h"
#include "records/DataSaveMobile.h"
#include "server/ServerSettings.h"
#include "ui/ConnectUi.h"
#include "ui/WinButton.h"
#include "ui/WinG.h"
#include "ui/WinTextField.h"

namespace {

constexpr int kClickTolerance = 16;     // pixels between press and release that still make a click
constexpr double kDoubleTapTime = 0.4;  // seconds
constexpr double kLongestLook = 0.1;    // seconds at one frame

// The windows that take clicks, and what does so on the one that is clicked. Where the click changes that, it has
// opened or closed something.
std::vector<const Core*> Touchable(const Core& root, const Core& clicked) {
    std::vector<const Core*> all;
    for (const Core* parent : {&root, &clicked})
        for (const auto& child : parent->List) {
            const auto& win = static_cast<const WinG&>(*child);
            if (win.bVisible && win.bMouse) all.push_back(&win);
        }
    return all;
}

}  // namespace

Morvane::Morvane(Platform& platform, int net_code) : platform(platform), net_code(net_code) {
    geo = std::make_unique<GeoS>(platform, [this](int code) { onGeoInit(code); });
    ui = std::make_shared<WinG>(*geo);
    geo->ui = ui;
    geo->lAppVersionMinor = 1;
    geo->bMobile = true;
    geo->SetLogo(true, "interface/loader_back.jpg");
    geo->sLanguageID = CDictionary::ForSystem(platform.stage.SystemLanguage());
    geo->bSelectLanguageOnTutorial = true;
    geo->pSwitchDictionary = [this](const std::string& lang_id, std::function<void()> onLoaded) {
        if (Dict) Dict->SetLang(lang_id, std::move(onLoaded));
    };
    geo->Models = std::make_unique<RCMeshLibrary>(*geo);
    ConnectUi(*geo);
    geo->InitFontmap();
    geo->Init3D();
}

Morvane::~Morvane() {
    if (gamecore) gamecore->OpenLevelEditor(false);  // it puts the level back, on a board that is still there
    if (gamecore) gamecore->Release();
    ui->Release();
    Core::EmptyBin();
}

void Morvane::OnGpuContext(Gpu& gpu) {
    geo->onContext3DCreate(gpu);
}

// The engine calls it after every new GPU context; only the first one starts the game.
void Morvane::onGeoInit(int code) {
    if (code != 0) return Trace("Error - onGeoInit: " + std::to_string(code));
    if (gamecore) return gamecore->OnScreenResize();
    Trace("onGeoInit");
    geo->bSequentialImageLoad = true;
    geo->net_code = net_code;
    Dict = std::make_unique<CDictionary>(*geo);
    geo->Dict = Dict.get();
    const auto words = ServerSettings::Read(platform.storage).KeyWords;
    gamecore =
        std::make_shared<Vuda>(std::make_unique<DataSaveMobile>(platform.storage, platform.clock, words));
    bNeedGamecoreInitOnDictLoad = true;
}

void Morvane::onFrameEnter() {
    if (!bAppActive) {
        FinishRequests();
        return;
    }
    if (gamecore && bNeedGamecoreInitOnDictLoad && Dict->bInitialized) {
        bNeedGamecoreInitOnDictLoad = false;
        gamecore->Init();
    }
    if (gamecore && !bNeedGamecoreInitOnDictLoad) {
        ProcessMouseEvents();
        gamecore->ProcessFrame();
    }
    geo->ProcessFrame();
    ui->ProcessFrame();
    geo->lWheel = 0;
    geo->Render(gamecore ? gamecore->scene.get() : nullptr, ui.get());
    if (gamecore) gamecore->ProcessSignIn();
    Core::EmptyBin();
    MeasureFrame();
}

// The player puts this device away and takes the next one: what was done last must be there.
bool Morvane::FinishRequests() {
    IServer* const server = gamecore ? gamecore->DataServer.get() : nullptr;
    if (!server || !server->Waiting()) return false;
    server->ProcessFrame(0);
    return true;
}

void Morvane::MeasureFrame() {
    const int64_t now = platform.clock.Milliseconds();
    geo->lDeltaTimeMS = int(now - lOldTime);
    geo->fDeltaTime = geo->lDeltaTimeMS / 1000.0;
    lOldTime = now;
    if (gamecore && gamecore->bResetDeltaTime) {
        gamecore->bResetDeltaTime = false;
        geo->fDeltaTime = 0;
    }
    geo->fShownTime += std::min(geo->fDeltaTime, kLongestLook);

    // Every countdown in whole seconds steps on this tick.
    const bool bTick = now - lSecondTime >= 1000;
    geo->bFPSUpdate = bTick || bFirstFrame;
    if (bTick) {
        geo->fFPS = lFrames;
        lFrames = 0;
        lSecondTime += (now - lSecondTime) / 1000 * 1000;
    }
    lFrames++;
    bFirstFrame = false;
}

// Two thumbs, or a slow frame: a press that follows the end of another waits for the frame after. Lists and
// boards look in each frame whether a finger is down, and would go on with the older touch.
void Morvane::OnPointerDown(double x, double y) {
    if (touch.up.bPending)
        next_touch = {{true, x, y}, {}, {}};
    else
        touch.down = {true, x, y};
}

void Morvane::OnPointerUp(double x, double y) {
    (next_touch.down.bPending ? next_touch : touch).up = {true, x, y};
}

void Morvane::OnPointerMove(double x, double y) {
    (next_touch.down.bPending ? next_touch : touch).move = {true, x, y};
}

void Morvane::ProcessMouseEvents() {
    if (std::exchange(touch.down.bPending, false)) ProcessMouseDown();
    if (std::exchange(touch.up.bPending, false)) ProcessMouseUp();
    if (std::exchange(touch.move.bPending, false)) ProcessMouseMove(touch.move);
    if (next_touch.down.bPending) touch = std::exchange(next_touch, {});
}

void Morvane::ProcessMouseDown() {
    const PointerEvent& down = touch.down;
    fPressTime = geo->fShownTime;
    geo->onMouseDown(down.x, down.y);
    gamecore->onMouseDown(down.x, down.y);
    pressed = ui->GetCursorWin(int(down.x), int(down.y));
    if (pressed) pressed->onMouseDown(int(down.x), int(down.y));
}

// Pressed and released in place, on a window that was there all the time. The second tap of a double tap is
// none where the first has opened or closed something: it would close that again, or hit what lay behind.
bool Morvane::IsClick(const WinG* win) const {
    const PointerEvent& down = touch.down;
    const auto isNear = [&](const PointerEvent& other) {
        return std::fabs(down.x - other.x) <= kClickTolerance &&
               std::fabs(down.y - other.y) <= kClickTolerance;
    };
    const bool bSecondTap =
        fPressTime - fChangeTime < kDoubleTapTime && (isNear(change) || change_win == win);
    return isNear(touch.up) && pressed == win && win->StoodAt(fPressTime) && !bSecondTap;
}

void Morvane::ProcessMouseUp() {
    const PointerEvent& up = touch.up;
    const int x = int(up.x), y = int(up.y);
    // A drag goes as far as the finger did, also where a slow frame has not seen the last of its way.
    if (geo->bLMBOn && (x != geo->lCursorX || y != geo->lCursorY)) ProcessMouseMove(up);
    geo->onMouseUp(up.x, up.y);
    gamecore->onMouseUp();
    const Weak<WinG> win = ui->GetCursorWin(x, y);
    if (!win) return gamecore->ProcessClick(up.x, up.y);
    if (IsClick(win.Get())) {
        const bool bModalWasOpen = gamecore->winModalBlocker != nullptr;
        const std::vector<const Core*> before = Touchable(*ui, *win.Get());
        win->ProcessClick(x, y);
        if (!win || Touchable(*ui, *win.Get()) != before)
            change = up, change_win = win, fChangeTime = geo->fShownTime;
        gamecore->WinClickNotify(x, y, bModalWasOpen);
    }
    if (win) win->onMouseUp(x, y);  // the click may have closed it
}

void Morvane::ProcessMouseMove(const PointerEvent& to) {
    const int x = int(to.x), y = int(to.y);
    geo->onMouseMove(to.x, to.y);
    if (WinG* win = ui->GetCursorWin(x, y)) win->onMouseMove(x, y);
}

// Whoever leaves with a finger down lets go of what it holds, and has clicked nothing.
void Morvane::OnPointerLost() {
    touch = next_touch = {};
    pressed = {};
    geo->onMouseUp(geo->lCursorX, geo->lCursorY);
    if (gamecore) gamecore->onMouseUp();
}

void Morvane::OnWheel(int notches) {
    geo->onMouseWheel(3 * notches);
}

void Morvane::OnText(std::string_view typed) {
    if (geo->OnText(typed)) return;
    if (WinTextField* field = WinTextField::Focused()) field->OnText(typed);
}

void Morvane::OnKey(StageKey key) {
    if (key == StageKey::FullScreen) return platform.stage.SetFullScreen(!platform.stage.IsFullScreen());
    if (key == StageKey::LoseContext) return platform.stage.LoseGpu();
    if (geo->OnKey(key)) return;
    if (WinTextField* field = WinTextField::Focused()) return field->OnKey(key);
    if (key == StageKey::Escape && gamecore) PressCross();
}

// The cross of the window in front: the one that a pointer could reach. Where it has just come up it takes the
// key without obeying: the key was meant for what the player saw.
void Morvane::PressCross() {
    const std::function<WinG*(Core&)> find = [&](Core& node) -> WinG* {
        for (size_t i = node.List.size(); i-- > 0;)
            if (WinG* cross = find(*node.List[i])) return cross;
        auto* win = dynamic_cast<WinButton*>(&node);
        if (!win || !win->bCross) return nullptr;
        const int x = win->screen_pos.x + win->lWidth / 2, y = win->screen_pos.y + win->lHeight / 2;
        return ui->GetCursorWin(x, y) == win ? win : nullptr;
    };
    if (WinG* cross = find(*ui); cross && cross->StoodAt(geo->fShownTime)) cross->ProcessClick(0, 0);
}

void Morvane::OnDeactivate() {
    Trace("Deactivated");
    bAppActive = false;
    bDeactivated = true;
    OnPointerLost();
    bRestoreMusic = geo->IsMusicPlay();  // also a track that is still loading: it would start now
    geo->StopMusic();
    geo->OnDeactivate();
    if (gamecore) gamecore->SaveBeforeSleep();
}

void Morvane::OnActivate() {
    Trace("Activated");
    bAppActive = true;
    lOldTime = platform.clock.Milliseconds();  // the time away never enters a frame
    geo->fDeltaTime = 0;
    if (std::exchange(bDeactivated, false) && gamecore && gamecore->DataServer) {
        gamecore->DataServer->UpdateLives();
        gamecore->DataServer->MSync();
    }
    if (std::exchange(bRestoreMusic, false) && geo->MusicPlayer && !geo->MusicPlayer->bPlay)
        geo->MusicPlayer->Resume();
}

void Morvane::OnQuit() {
    if (gamecore) gamecore->SaveBeforeSleep();
}
