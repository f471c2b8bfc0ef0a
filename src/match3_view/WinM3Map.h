// The window that shows a board and plays it with the pointer. It owns the board, gives it the time of each
// frame, and turns what the board tells into effects, sounds and the figures of the panel beside it. It
// decides nothing: a board plays the same game unseen.
//
//     winmap = root.NewChild<WinM3Map>(*this);          // the game core is the host
//     winmap->winpanel = winpanel.get();                // before the level, which shows its goals there
//     winmap->pOnButtonClick = ...;                     // gets the board itself once a won level has closed,
//     winmap->SetLevel(12);                             // with the command "open_level_result"
//
// The sources are split by subject: WinM3Map.cpp (level, place, input), _events (what the board tells),
// _tokens (what lies on the cells), _sprites (objects, cards, bars, the glove, things in flight), _clocks
// (what only the drawing needs to know of time).
#pragma once

#include <string_view>
#include <vector>

#include "base/Random.h"
#include "match3/M3BoardEditor.h"
#include "match3_view/AtlasCells.h"
#include "match3_view/M3Background.h"
#include "match3_view/M3BoardHost.h"
#include "match3_view/M3Ground.h"
#include "match3_view/M3PanelListener.h"
#include "match3_view/M3Sprites.h"
#include "match3_view/M3TokenBatch.h"
#include "match3_view/M3TokenPainter.h"
#include "match3_view/WinM3Particles.h"
#include "server/IServer.h"
#include "ui/WinG.h"

class WinM3Map : public WinG, private M3BoardListener {
public:
    WinM3Map(GeoS& geo, M3BoardHost& host);

    // --- The level
    bool SetLevel(int id);                 // false: no such level; only its number is set
    void MakeDefaultLevel();               // for the editor
    void BuildMap(int columns, int rows);  // for the editor: an empty grid, which fills up
    void DetGroundCodes() override;        // after tokens were placed by hand: joins their ground
    void Freeze(bool v);                   // the game waits, and nothing of it is drawn
    LevelReport GetLevelReport() const;

    // --- Its place
    void PlaceBeside();              // in the middle of what the panel leaves free
    void OnResizeUpdate();           // the screen has another size: everything anew
    Point CentreOf(int node) const;  // of a cell, on the screen

    M3BoardEditor board;
    Weak<M3PanelListener> winpanel;

    // Edge of a cell on a screen 1080 high. Less where the board would be wider
    // than the room beside the panel.
    static constexpr int lNodeRefSizeMax = 110;
    int lNodeRefSize = lNodeRefSizeMax;

    // Two older ways to draw the board, to compare with. Without the batch M3TokenPainter draws the tokens
    // one by one, and objects, cards and bars are missing. The earlier batch has whole cells only: its ground
    // doesn't join, blasts push nothing, and objects, clouds, bars and the glove are missing.
    bool bBatchRender = true;
    bool bEarlierBatch = false;

    // --- The window
    void ProcessFrame(bool bProcessList = true) override;
    void Render(bool bProcessList = true) override;
    void OnInit3D() override;
    void Release() override;
    void onMouseDown(int x, int y) override;
    void onMouseMove(int x, int y) override;
    void ProcessClick(int x, int y) override;
    void ProcessDrag();  // follows a pointer that has left the board, and ends with the button

private:
    void FitNodeSize();
    int NodeUnder(int x, int y) const;  // a pixel of the screen
    void DragAlong(int x, int y);
    double Cells(double count) const { return Px(count * lNodeRefSize); }  // in pixels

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

    // The frame, in the present way and in the earlier one
    bool IsDrawn() const;
    void Render_new2();
    void Render_new();

    // Clocks of the drawing (WinM3Map_clocks.cpp)
    void ProcessClocks(double dt);
    void ProcessTokenClocks(double dt);
    void ProcessObjectClocks(double dt);
    void ProcessGlove(double dt);

    // What lies on the cells (WinM3Map_tokens.cpp)
    struct Look {  // of one token in this frame
        double x, y, side;
        double alpha = 1, brightness = 1;
        double push = 0;  // more brightness, from a blast nearby
        double wave = 1;  // the part of its alpha that the opening wave has brought
    };
    void RenderTokens();
    void AddPlate(const M3Token& plate);
    void AddToken(const M3Token& token);
    void AddGround(const M3Token& token, Look look);
    void AddHolder(const M3Token& token, const Look& body);
    void AddMarkers();
    void AddMarker(double column, double row, const AtlasCell& sign, double side, double brightness = 1);
    void AddCell(const Look& look, double u, double v);
    void AddCell(const Look& look, const AtlasCell& cell);
    void AddQuarter(const Look& look, const GroundPiece& piece);
    Look LookOf(const M3Token& token) const;
    void Push(const M3Token& token, Look& look) const;
    void Sway(const M3Token& token, Look& look) const;
    double Pulse(const M3Token& token, Look& look) const;
    bool Breathes(const M3Token& token) const;  // a bonus that waits
    double BrushAlpha() const { return board.lEditMode == M3BoardEditor::EDIT_CARDS ? 0.5 : 1; }

    // Pictures over several cells, and what flies (WinM3Map_sprites.cpp)
    struct Box {  // pixels of the board
        double x, y, width, height;
    };
    void RenderObjects();
    void RenderObjectFront(const M3Object& object, Box box);
    bool IsDrawn(const M3Object& object) const;
    void RenderCards();
    void AddCard(const M3Card& card);
    void RenderCollapsingCards();
    void RenderBars();
    void RenderCardBrush();
    void RenderBarBrush();
    void RenderEffects();
    void RenderGlove();
    void AddBar(const M3Node& cell, bool bLeft, double thickness);
    void AddPrismRay(const M3PrismRay& ray);
    void AddSpark(const M3Spark& spark);
    void AddTool(const M3ToolFlight& tool);
    void DrawPicture(const GTexture& picture, double brightness, double alpha, const Box& box,
                     bool bTurned = false);
    Box AreaBox(int column, int row, int columns, int rows) const;

    M3BoardHost& host;

    M3Background background;
    M3TokenBatch batch;
    M3TokenPainter painter;
    M3Sprites sprites;
    std::vector<WinM3Particles> ParticlesList;
    int lLastParticles = 0;  // number of the latest effect
    Random looks{1};         // chance of the drawing alone: the game's own doesn't notice what is drawn

    GTech* Tech;
    GShader* CardShader;
    std::shared_ptr<GTexture> TokenTexture, CardTexture, BarTexture, GloveTexture;
    std::shared_ptr<GTexture> SparkTexture, HarpoonTexture, TridentTexture, PrismRayTexture;

    Point drag;                               // where the pointer was last seen during a drag, on the screen
    bool bPressSwapped = false;               // the press under way, or the last one, has swapped two tokens
    double lastSide = 0, lastBrightness = 1;  // of the token drawn last; signs on the grid take them
    double fCardAlphaOnStart = 0;
    static constexpr double fGloveFXTimeMax = 0.5;
    double fGloveFXTime = 0, fGloveFX_X = 0, fGloveFX_Y = 0;  // the glove fades where it was let go
};
