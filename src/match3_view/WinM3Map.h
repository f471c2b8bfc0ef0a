// The window that shows a board and plays it with the pointer. It owns the board, gives it the time of each
// frame, and turns what the board tells into effects, sounds and the figures of the panel beside it. It
// decides nothing: a board plays the same game unseen.
//
//     winmap = root.NewChild<WinM3Map>(*this);          // the game core is the host
//     winmap->winpanel = winpanel.get();                // before the level, which shows its goals there
//     winmap->pOnButtonClick = ...;                     // gets the board itself when the level is won and
//     winmap->SetLevel(12);                             // over, with the command "open_level_result"
//
// The sources are split by subject: WinM3Map.cpp (level, place, input), _events (what the board tells),
// _tokens (all that lies on cells), _sprites (objects, cards, bars, the glove, things in flight).
#pragma once

#include <string_view>
#include <vector>

#include "base/Random.h"
#include "match3/M3Board.h"
#include "match3_view/M3Background.h"
#include "match3_view/M3BoardHost.h"
#include "match3_view/M3PanelListener.h"
#include "match3_view/M3Sprites.h"
#include "match3_view/M3TokenBatch.h"
#include "match3_view/WinM3Particles.h"
#include "server/IServer.h"
#include "ui/WinG.h"

class WinM3Map : public WinG, private M3BoardListener {
public:
    WinM3Map(GeoS& geo, M3BoardHost& host);
    ~WinM3Map() override;

    // --- The level
    bool SetLevel(int id);    // false: no such level; the board stays empty
    void MakeDefaultLevel();  // for the editor
    void Freeze(bool v);      // the game waits, and nothing of it is drawn
    LevelReport GetLevelReport() const;

    // --- Place: in the middle of what the panel leaves free
    void OnResizeUpdate();

    M3Board board;
    Weak<M3PanelListener> winpanel;

    // Edge of a cell on a screen 1080 high. Less when the board would be wider than the room beside the
    // panel.
    int lNodeRefSize = 110;

    // --- Window
    void ProcessFrame(bool bProcessList = true) override;
    void Render(bool bProcessList = true) override;
    void OnInit3D() override;
    void Release() override;
    void onMouseDown(int x, int y) override;
    void onMouseMove(int x, int y) override;
    void ProcessClick(int x, int y) override;

private:
    void FitNodeSize();
    int NodeAt(int x, int y) const;  // of the board, under a pixel of the screen

    // What the board tells (WinM3Map_events.cpp)
    Tutorial GetTutorial() const override { return host.GetTutorial(); }
    void TutorialEvent(std::string_view event) override { host.TutorialEvent(event); }
    int NewParticles(std::string_view id, double x, double y, int param0, int param1, std::string_view file,
                     double scale) override;
    bool MoveParticles(int number, double x, double y) override;
    void PlaySound(std::string_view file, double volume) override;
    void FadeMusic(double seconds) override;
    void LoadTexture(std::string_view file) override;
    void OnMapChanged() override;
    void OnObjectMade(M3Object& object) override;
    void DetGroundCodes() override;
    void DetGroundUV(M3Token& token) override;
    void SetTurns(int turns, bool bTimeLevel) override;
    void SetTaskIcon(int goal, int token_id) override;
    void SetTaskProgress(int goal, int progress, int total) override;
    void ClearChecks() override;
    void SetCharge(double part) override;
    void SetChargeGlow() override;
    void SelectBonus(int code) override;
    void UpdateBonusState(int code) override;
    void UseBonus(int code) override { host.UseBonus(code); }
    int GetStarsNum() const override { return host.GetStarsNum(); }
    void OpenNoTurns() override { host.OpenNoTurns(true); }
    void OpenLevelResult() override;

    M3BoardHost& host;
};
