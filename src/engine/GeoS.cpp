/*
 * Sets up and takes down the engine, and handles what arrives from the platform and the player:
 * screen size, language, log lines, pointer, keys and typed text. Pointer events go to fields that
 * others read and to the camera. While the text strip is open, OnText and OnKey take all input;
 * each change goes to the window through UpdateSoftKeyboardBuffer, and closing it through
 * OnSoftKeyboardDeactivate hands the text over once more. The helpers at the end work on plain
 * strings and need no engine.
 */
#include "engine/GeoS.h"

#include <algorithm>
#include <cstdlib>

#include "base/Numbers.h"
#include "engine/CMusicPlayer.h"
#include "engine/CSound.h"
#include "engine/OrbitCamera.h"
#include "platform/Log.h"
#include "platform/Stage.h"

GeoS* GeoS::me = nullptr;

GeoS::GeoS(Platform& platform, std::function<void(int)> onGeoInit)
    : platform(platform),
      Camera(std::make_unique<OrbitCamera>()),
      pOnGeoInit(std::move(onGeoInit)),
      SoundGroup(std::make_unique<CSoundGroup>("tokens_collapse", 1)) {
    me = this;
    SetScreenSize(lWidth, lHeight);
}

// Windows and models give back what they hold, so they go while everything is still there.
GeoS::~GeoS() {
    ui = scene = nullptr;
    Core::EmptyBin();
    // Once released here, textures that somebody still holds won't call ReleaseTexture on an
    // engine that is gone.
    for (const auto& [name, texture] : TexturesList) texture->Release();
    if (me == this) me = nullptr;
}

void GeoS::SetScreenSize(int width, int height) {
    lWidth = width;
    lHeight = height;
    lWidthHalf = width / 2;
    lHeightHalf = height / 2;
    fAspectRatio = double(height) / width;
    fScreenScale = height / fScreenScaleRefY;
}

void GeoS::SetLogo(bool v, const std::string& filename) {
    bLogoMode = v;
    sLogoName = filename;
    if (!v) DefaultCoverTex = nullptr;
}

void GeoS::SetFullScreen(bool v) {
    if (v != platform.stage.IsFullScreen()) platform.stage.SetFullScreen(v);
}

// --- Language and font

// The callback of an earlier switch that is still loading is replaced. For the current language there is
// nothing to load, so none is called.
void GeoS::SetLang(const std::string& lang_id, std::function<void()> onUpdate) {
    pOnSetLang = std::move(onUpdate);
    if (pSwitchDictionary) pSwitchDictionary(lang_id, [this] { OnDictLoad(); });
}

void GeoS::OnDictLoad() {
    InitFontmap();
    // The copy is what runs, so the callback may call SetLang, which replaces pOnSetLang.
    if (const auto update = pOnSetLang) update();
}

void GeoS::InitFontmap() {
    if (pInitFontmap) pInitFontmap();
}

// --- Log

void GeoS::Log(std::string_view line) {
    // With a handler, neither sLog nor the trace gets the line.
    if (pLogProcessFunc) return pLogProcessFunc(line);
    if (!sLog.empty()) sLog += '\n';
    sLog += line;
    Trace(line);
}

void GeoS::DevLog(std::string_view line) {
    if (pLogProcessFunc) return pLogProcessFunc(line);
    if (bDevLog) Trace(line);
}

// --- Pointer and typed text

void GeoS::onMouseDown(double x, double y) {
    bLMBOn = true;
    lCursorX = ToInt(x);
    lCursorY = ToInt(y);
    Camera->MouseDown(x, y);
    if (SoftKeyboardTextField && !SoftKeyboardPlace().Inside(x, y)) OnSoftKeyboardDeactivate();
}

void GeoS::onMouseUp(double x, double y) {
    bLMBOn = false;
    lCursorX = ToInt(x);
    lCursorY = ToInt(y);
    Camera->MouseUp();
}

void GeoS::onMouseMove(double x, double y) {
    bMouseMove = true;
    lCursorX = ToInt(x);
    lCursorY = ToInt(y);
    // The lock holds back only moves: presses and releases still reach the camera.
    if (!bCameraLock) Camera->MouseMove(x, y);
}

void GeoS::onMouseWheel(int delta) {
    if (const auto handler = pOnMouseWheel) return handler(delta);
    lWheel += delta;
}

void GeoS::OpenSoftKeyboard(bool v, Core* key_processor, const std::string& text, int lNameMaxLen) {
    pSoftKeyboardProcessor = key_processor;
    // Closing this way hands no last text to the window, unlike OnSoftKeyboardDeactivate.
    if (!v) return ReleaseTFO();
    if (!SoftKeyboardTextField) {
        // lNameMaxLen counts only here: a strip already open keeps its limit, and its text too
        // unless a new one is given.
        SoftKeyboardTextField = std::make_unique<TextInput>(text, lNameMaxLen);
    } else if (!text.empty()) {
        SoftKeyboardTextField->SetText(text);
    }
    platform.stage.SetTextInput(true);
}

void GeoS::ReleaseTFO() {
    SoftKeyboardTextField = nullptr;
    platform.stage.SetTextInput(false);
}

RECT GeoS::SoftKeyboardPlace() const {
    const int height = lHeight / 10;
    return {0, double(height), double(lWidth), 2.0 * height};
}

bool GeoS::OnText(std::string_view typed) {
    if (!SoftKeyboardTextField) return false;
    if (SoftKeyboardTextField->Insert(typed)) UpdateSoftKeyboardBuffer();
    return true;
}

bool GeoS::OnKey(StageKey key) {
    if (!SoftKeyboardTextField) return false;
    if (key == StageKey::Enter || key == StageKey::Escape) {
        OnSoftKeyboardDeactivate();
    } else if (SoftKeyboardTextField->Key(key) || SoftKeyboardTextField->ClipboardKey(key, platform.stage)) {
        UpdateSoftKeyboardBuffer();
    }
    // True also for keys that changed nothing, which tells the caller that the open strip took
    // them.
    return true;
}

void GeoS::OnDeactivate() {
    if (SoftKeyboardTextField) OnSoftKeyboardDeactivate();
}

void GeoS::UpdateSoftKeyboardBuffer() {
    sSoftKeyboardBuffer = SoftKeyboardTextField->Text();  // the window may close the strip
    // The window is held weakly, so one that has gone meanwhile is skipped.
    if (Core* window = pSoftKeyboardProcessor.Get()) window->OnSoftKeyboard(sSoftKeyboardBuffer);
}

void GeoS::OnSoftKeyboardDeactivate() {
    // The text must be read before ReleaseTFO destroys the field.
    UpdateSoftKeyboardBuffer();
    ReleaseTFO();
}

// --- Text helpers

std::string Int2String(int val, std::string_view separator_sym) {
    // No group above the millions: larger numbers show all their digits there.
    std::string digits = std::to_string(std::abs(int64_t(val)));
    // Taken before the marks go in. The right one is set first, so the left place still holds:
    // 1234567 becomes 1234,567 and then 1,234,567.
    const int length = int(digits.size());
    for (int place : {3, 6})
        if (length > place) digits.insert(size_t(length - place), separator_sym);
    return (val < 0 ? "-" : "") + digits;
}

// In all three a mark in the first place doesn't count.
std::string GetFilenameExtension(std::string_view filename) {
    // pic.tar.gz gives gz; .cfg and a name without a dot give nothing.
    const size_t dot = filename.rfind('.');
    return std::string(dot == 0 || dot == std::string_view::npos ? "" : filename.substr(dot + 1));
}

std::string DelFilenameExtension(std::string_view filename) {
    const size_t dot = filename.rfind('.');
    return std::string(dot == 0 ? filename : filename.substr(0, dot));
}

std::string DelFilenamePath(std::string_view filename) {
    // Both kinds of slash count: data/a.png gives a.png, while /a.png stays whole.
    const size_t slash = filename.find_last_of("/\\");
    return std::string(slash == 0 || slash == std::string_view::npos ? filename : filename.substr(slash + 1));
}
