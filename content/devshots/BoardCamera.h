// Takes pictures of boards as the game draws them, on its own GPU context and without a window.
//
//     BoardCamera camera(data);
//     camera.OpenLevel(11);
//     camera.TakePicture().SavePng("level.png");   // the cells alone, without the border around them
#pragma once

#include "base/Random.h"
#include "check/DataFolder.h"
#include "engine/GeoS.h"
#include "match3_view/WinM3Map.h"
#include "platform/AudioSdl.h"
#include "platform/Bitmap.h"
#include "platform/ClockReal.h"
#include "platform/ServicesLocal.h"
#include "platform/Settings.h"
#include "platform/StageSdl.h"
#include "platform/StorageFolder.h"
#include "platform/TransportReal.h"
#include "platform/WorkersThreads.h"

class BoardCamera : private StageListener, private M3BoardHost {
public:
    explicit BoardCamera(const DataFolder& data);
    ~BoardCamera();

    void OpenLevel(int level);  // waits until the board has come into view and rests
    void Run(double seconds);
    Bitmap TakePicture();  // of the board as it stands: no time passes

    M3BoardEditor& Board() { return map->board; }

    static constexpr int kCell = 64;  // pixels

private:
    void Frame();
    void OnGpuContext(Gpu& gpu) override { geo.onContext3DCreate(gpu); }
    const TokenDescs& GetTokenDescs() override { return tokens; }
    const ItemDesc* GetLevelRecord(int level) override;

    const DataFolder& data;
    TokenDescs tokens;

    StageSdl stage;
    ClockReal clock;
    Random random{1};
    AudioSdl audio{false};
    WorkersThreads workers{1};
    StorageFolder storage;
    TransportReal transport;
    GamesServiceLocal games{workers, Settings(storage)};
    SocialNetworkLocal social{workers, Settings(storage)};
    Platform platform;
    GeoS geo;
    std::shared_ptr<WinG> root;
    std::shared_ptr<WinM3Map> map;
};
