// The entry class: makes the engine, the root window, the dictionary and the game core, and drives them,
// frame by frame. Pointer events are kept until the next frame, so that input always acts at the same point.
#pragma once

#include <memory>
#include <string>

#include "base/NetCode.h"
#include "engine/Core.h"
#include "platform/Stage.h"

class CDictionary;
class GeoS;
class Vuda;
class WinG;
struct Platform;

class Morvane : public StageListener {
public:
    explicit Morvane(Platform& platform, int net_code = kNetStore);
    ~Morvane() override;

    void onFrameEnter();    // one frame of everything
    bool FinishRequests();  // while there are no frames; false once nothing is on its way to the server

    void OnGpuContext(Gpu& gpu) override;
    void OnPointerDown(double x, double y) override;
    void OnPointerUp(double x, double y) override;
    void OnPointerMove(double x, double y) override;
    void OnPointerLost() override;
    void OnWheel(int notches) override;
    void OnText(std::string_view typed) override;
    void OnKey(StageKey key) override;
    void OnActivate() override;
    void OnDeactivate() override;
    void OnQuit() override;

    std::unique_ptr<GeoS> geo;
    std::shared_ptr<WinG> ui;
    std::unique_ptr<CDictionary> Dict;
    std::shared_ptr<Vuda> gamecore;  // from the engine's first ready call on

private:
    struct PointerEvent {
        bool bPending = false;
        double x = 0, y = 0;
    };
    struct Touch {  // from a press to the next one
        PointerEvent down, up, move;
    };

    void onGeoInit(int code);
    void ProcessMouseEvents();
    void ProcessMouseDown();
    void ProcessMouseUp();
    void ProcessMouseMove(const PointerEvent& to);
    bool IsClick(const WinG* win) const;
    void PressCross();
    void MeasureFrame();

    Platform& platform;
    const int net_code;
    bool bAppActive = true;
    bool bNeedGamecoreInitOnDictLoad = false;
    bool bDeactivated = false;
    bool bRestoreMusic = false;
    Touch touch;
    Touch next_touch;       // has begun before a frame has seen the end of the other
    double fPressTime = 0;  // on GeoS::fShownTime
    Weak<WinG> pressed;     // the window under the press

    // The last click that opened or closed something
    PointerEvent change;
    Weak<WinG> change_win;  // what it was on, if that is still there
    double fChangeTime = -1;

    int64_t lOldTime = 0;     // milliseconds
    int64_t lSecondTime = 0;  // when the last second was counted
    int lFrames = 0;          // since then
    bool bFirstFrame = true;
};
