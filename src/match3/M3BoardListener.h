// What a board tells the world around it, and the little that it asks. Everything has an empty default: a
// board without a listener of its own plays the same game, unseen and unheard.
#pragma once

#include <cstdint>
#include <string_view>

struct M3Object;
struct M3Token;

class M3BoardListener {
public:
    virtual ~M3BoardListener() = default;

    // The tutorial, asked before anything that it may forbid.
    struct Tutorial {
        bool bTutorial = false;
        bool bTutorialControlLock = false;  // only the swap (or tap) of these two cells is allowed
        int lTutorialNode0 = -1, lTutorialNode1 = -1;
    };
    virtual Tutorial GetTutorial() const { return {}; }
    virtual void TutorialEvent(std::string_view) {}

    // Effects that decide nothing; x and y are the centre in board pixels. Sparks, thrown tools and prism
    // rays are not among them: they are records of the board (Sparks, ToolsInFlight, PrismRays).
    // The number that is returned, if any, comes back in MoveParticles; false there: the effect is over.
    virtual int NewParticles(std::string_view /*id*/, double /*x*/, double /*y*/, int /*param0*/ = 0,
                             int /*param1*/ = 0, std::string_view /*file*/ = {}, double /*scale*/ = 1) {
        return 0;
    }
    virtual bool MoveParticles(int /*number*/, double /*x*/, double /*y*/) { return false; }
    virtual void PlaySound(std::string_view /*file*/, double /*volume*/) {}
    virtual void FadeMusic(double /*seconds*/) {}
    virtual void LoadTexture(std::string_view /*file*/) {}  // will be needed soon

    // Changes that the drawing prepares for
    virtual void OnMapChanged() {}           // size of the grid, or which cells are used
    virtual void OnObjectMade(M3Object&) {}  // its pictures are wanted
    virtual void DetGroundCodes() {}         // ground appeared, moved or left: join it anew
    virtual void DetGroundUV(M3Token&) {}    // the same for one token that has landed

    // The panel beside the board. Goals are 1 and 2.
    virtual void SetTurns(int /*turns*/, bool /*bTimeLevel*/) {}
    virtual void SetTaskIcon(int /*goal*/, int /*token_id*/) {}
    virtual void SetTaskProgress(int /*goal*/, int /*progress*/, int /*total*/) {}
    virtual void ClearChecks() {}
    virtual void SetCharge(double /*part*/) {}
    virtual void SetChargeGlow() {}
    virtual void SelectBonus(int /*code*/) {}       // -1: none
    virtual void UpdateBonusState(int /*code*/) {}  // the number owned has changed

    // The player
    virtual void UseBonus(int /*code*/) {}  // one was spent; the state already shows it
    virtual int GetStarsNum() const { return 0; }

    // The end of the level
    virtual void OpenNoTurns() {}      // lost, unless turns are bought
    virtual void OpenLevelResult() {}  // won and over; every frame until the board is closed
};
