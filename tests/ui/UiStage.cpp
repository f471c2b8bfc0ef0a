/*
 * Puts together a screen on a recording GPU and lets a test step it by hand: a frame processes the
 * windows, draws them and then empties the bin. The constructor registers the font picture first,
 * then starts the GPU and loads the font; a test that passes false takes those two steps itself,
 * when it wants them.
 */
#include "ui/UiStage.h"

#include "ui/ConnectUi.h"

Bytes BoxFont(const std::string& letters) {
    Bytes bytes;
    const auto add = [&](uint32_t value) {
        // Lowest byte first: 1024 becomes 0, 4, 0, 0.
        for (int i = 0; i < 4; ++i) bytes.push_back(uint8_t(value >> 8 * i));
    };
    for (uint32_t value : {1024u, 1024u, 80u, 10u, uint32_t(letters.size())}) add(value);
    for (char letter : letters) {
        for (uint32_t value :
             {uint32_t(letter), 2u, 0u, 0u, letter >= 'A' && letter <= 'Z' ? 60u : 40u, 100u})
            add(value);
    }
    return bytes;
}

UiStage::UiStage(bool ready) {
    geo.ui = root;
    geo.fDeltaTime = 0.05;
    AddTexture("interface/font_sdf.png");
    if (ready) StartGpu(), LoadFont();
}

UiStage::~UiStage() {
    // Runs while geo and machine still exist, as members are destroyed only after this body.
    root->Release();
    Core::EmptyBin();
}

void UiStage::StartGpu() {
    machine.stage.width = 1920;
    machine.stage.height = 1080;
    geo.onContext3DCreate(gpu);
    while (geo.bTextureRestoreMode) geo.Render(nullptr, nullptr);
}

void UiStage::LoadFont() {
    machine.transport.files["interface/font.sdf"] = BoxFont();
    ConnectUi(geo);
    geo.InitFontmap();
    machine.workers.Deliver();
}

void UiStage::AddTexture(const std::string& name, int width, int height) {
    pictures.push_back(geo.NewTexture(name, std::make_shared<Bitmap>(width, height, 0xFFFFFFFF)));
}

void UiStage::Frame() {
    root->ProcessFrame();
    Draw();
    Core::EmptyBin();
}

void UiStage::Draw() {
    gpu.Reset();
    geo.Render(nullptr, root.get());
}

void UiStage::Click(int x, int y) {
    WinG* win = root->GetCursorWin(x, y);
    if (!win) return;
    win->onMouseDown(x, y);
    win->ProcessClick(x, y);
    win->onMouseUp(x, y);
}
