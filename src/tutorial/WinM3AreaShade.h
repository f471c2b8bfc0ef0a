// Darkens the screen but for some cells of the board and some windows. It only
// shows: touches pass through it.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/RECT.h"
#include "ui/WinG.h"

class WinM3Map;

class WinM3AreaShade : public WinG {
public:
    explicit WinM3AreaShade(GeoS& geo);

    struct Holes {
        std::vector<int> NodesList;          // cells of the board that is open
        std::vector<std::string> WinIDList;  // windows
        double fWaitTime = 0;                // seconds until it darkens
    };
    // Darkens, or brightens again. While it brightens a new request waits for its turn.
    void On(const Holes& holes);
    void Off(double wait = 0);
    void DropQueued() { state.reset(); }  // nothing follows the next fade-out

    void ProcessFrame(bool bProcessList = true) override;
    void Render(bool bProcessList = true) override;

    enum Mode { MODE_IDLE, MODE_ON, MODE_OFF, MODE_WAIT_FOR_DELETE };
    Mode lMode = MODE_IDLE;
    std::vector<RECT> CoverRectsList;  // the screen less the holes

private:
    void Start(const Holes& holes);
    void FadeTo(double alpha) { SetBackColor(0x000000, alpha); }

    std::optional<Holes> state;  // the queued request
    double fAnimateTime = 0, fWaitTime = 0;
    static constexpr double fAnimateTimeMax = 0.5, fDefaultAlpha = 0.6;
};
