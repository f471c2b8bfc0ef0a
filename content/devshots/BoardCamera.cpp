/*
 * Runs the game's board without a window and returns pictures of it. The constructor builds the
 * platform and a root with one map, OpenLevel steps frames until the board can be played and is at
 * rest, and TakePicture renders and cuts out the map. Time is counted in fixed frames of a
 * sixtieth of a second, so Run does not wait for a real clock.
 */
#include "devshots/BoardCamera.h"

#include <cstdlib>
#include <filesystem>
#include <stdexcept>

namespace {

constexpr double kFrame = 1.0 / 60;

// Cells become smaller with the screen. This one has room for every board.
constexpr int kHeight = 1080 * BoardCamera::kCell / WinM3Map::lNodeRefSizeMax + 1, kWidth = 2 * kHeight;

// A stage without a window, also where there is a display.
int HideStage() {
    // Has to be set before SDL starts, which is why it happens while the argument for the stage is
    // worked out.
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    return kWidth;
}

}  // namespace

BoardCamera::BoardCamera(const DataFolder& data)
    : data(data),
      stage(HideStage(), kHeight),
      storage(workers, std::filesystem::temp_directory_path() / "coralvina-camera"),
      transport(workers, data.data),
      platform{stage, workers, transport, storage, audio, clock, random, games, social},
      geo(platform, nullptr),
      root(std::make_shared<WinG>(geo)) {
    for (const ItemDesc* token : data.OfClass("token")) tokens.Add(*token);
    geo.ui = root;
    stage.RequestGpu();
    stage.PumpEvents(*this);
    if (!geo.context3D) throw std::runtime_error("no GPU context for pictures of boards");
    geo.fDeltaTime = kFrame;
    root->SetSize(kWidth, kHeight);
    root->SetBackColor(0x0D3556);
    map = root->NewChild<WinM3Map>(static_cast<M3BoardHost&>(*this));
}

BoardCamera::~BoardCamera() {
    root->Release();
    Core::EmptyBin();
}

const ItemDesc* BoardCamera::GetLevelRecord(int level) {
    for (const ItemDesc* record : data.OfClass("level"))
        if (record->Int("id") == level) return record;
    return nullptr;
}

void BoardCamera::Frame() {
    // Pending work is finished and delivered first, so its results are there for this frame.
    workers.Finish();
    workers.Deliver();
    geo.ProcessFrame();
    root->ProcessFrame();
    Core::EmptyBin();
}

void BoardCamera::Run(double seconds) {
    for (double time = 0; time < seconds; time += kFrame) Frame();
}

void BoardCamera::OpenLevel(int level) {
    if (!map->SetLevel(level)) throw std::runtime_error("no level " + std::to_string(level));
    map->OnResizeUpdate();
    // One frame runs before the first check, so the state is not read straight after SetLevel.
    do Frame();
    while (Board().lLevelState != M3Board::STATE_PLAY || !Board().IsAtRest());
}

Bitmap BoardCamera::TakePicture() {
    geo.Render(nullptr, root.get());
    Bitmap picture(map->lWidth, map->lHeight);
    // The negative offsets bring the map's corner to 0, 0 of the picture.
    picture.Copy(geo.context3D->ReadBackBuffer(), -map->x, -map->y);
    picture.CopyRedToAlpha(Bitmap(map->lWidth, map->lHeight, 0xFFFFFFFF));  // opaque, as a screen is
    return picture;
}
