// Everything that lies on a board, as plain records. The board owns them and its rules change them; whoever
// draws the board reads them. Positions (vPos) are the upper left corner in board pixels, times are seconds,
// and -1 is "no cell" and "no id". Fields marked "drawing" are read, and where said written, only there.
#pragma once

#include <cstdint>
#include <memory>
#include <string_view>

#include "engine/CVector.h"

class GTexture;
struct M3Token;
struct TokenDesc;

// What the rules know by its id. The item database describes it like everything else.
enum TokenID : int32_t {
    TOKEN_BOMB = 8,  // left by a match of four; the next three by one of five, six, and seven or more
    TOKEN_MINE = 9,
    TOKEN_DYNAMITE = 10,
    TOKEN_TORPEDO = 11,
    TOKEN_PRISM = 12,
    TOKEN_CRUSTED_GOLD = 15,
    TOKEN_GOLD = 19,
    TOKEN_PLATE = 20,
    TOKEN_DOUBLE_PLATE = 21,
    TOKEN_CRAB = 33,
    TOKEN_FISH = 36,
    TOKEN_CARD = 58,  // no token: stands for uncovered cards in goals
    TOKEN_ROW_BLAST = 67,
    TOKEN_COLUMN_BLAST = 68,
    TOKEN_CLOUD = 101,  // no token: stands for clouds in goals
};

// The part of a token that is replaced when one of its layers breaks and the next one shows.
struct M3TokenLayer {
    int32_t id = 0;          // of the description
    int32_t code = 0;        // cell of the token atlas: column + row x 16
    double u = 0, v = 0;     // the same cell as a texture position
    std::string_view sType;  // "play", "bonus", "blocker", "emitter", "holder", "collect", "plate", ...

    int32_t parent_id = 0;      // "parent" of the record: what it breaks into, 0: nothing is left
    int32_t child_id = 0;       // cover: what it grows into
    int32_t turnchild = 0;      // cover: 1 = grows once a turn
    bool bNoBreakAnim = false;  // cover: breaks with a sparkle instead of pieces
    bool bNoCollapse = false;   // hits don't remove it

    std::string_view sBreakTexture, sBreakSound;
    bool bBreakGravity = false;  // the pieces fall
    bool bSparkOnConvert = false;
    int32_t lSparksNum = 0;

    bool bAutoCollapseByTime = false;
    double fAutoCollapseTime = 0;  // left; counts down only while the token rests

    bool bWaveAnim = false;  // drawing: sways
    double fWaveAnimTimeMult = 1;
    bool bShowHolderToken = false;  // cover, drawing: the token over the cover
    bool bShowOverlay = false;      // cover, drawing: a second picture over cover and token
    int32_t ov_code = 0;
    double ov_u = 0, ov_v = 0;
};

// What a token takes from its description and keeps through all its layers.
struct M3TokenKind : M3TokenLayer {
    int32_t match_id = 0;  // what matches compare: color_id when above 0, else the first id
    int32_t color_id = 0;

    // Kinds
    bool bPlay = false, bBonus = false, bBlocker = false, bCollectable = false;
    bool bEmitter = false;  // also a blocker

    // Movement
    bool bStatic = false;  // never moves; a static cover pins its token
    bool bNoSwap = false;
    bool bAlwaysSwap = false;  // a swap with it stands without a match
    int32_t swap_line = 0;     // not 0: slides on in the direction of its swap
    bool bStray = false;       // walks one cell after each turn
    int32_t lDropShockCode = 0;
    bool bFloatup = false;  // rises one row after each turn; on a cover: together with its token

    // Collapse
    bool bBlastCollapse = false;          // only blasts remove it
    bool bKeepPlate = false;              // the plate under it stays
    bool bRandomTokenOnCollapse = false;  // turns into one of the level's random tokens
    bool bConvertAnim = false;            // blocker without pieces: sparkle at each layer
    int32_t lExtraTurnOnCollapse = 0;
    int32_t lPrismCharge = 0;

    // Bonuses: bombs, line blasts and prisms, which clear cells when they go off. (The tools
    // and boosters that a player owns are called so, too: BonusNum; and so are the coins on
    // top of a won level: lMovesBonus.)
    int32_t combo_4 = 0, combo_5 = 0, combo_6 = 0, combo_7 = 0;  // made instead of 8, 9, 10, 11
    int32_t lBlast = 0;                                          // size of the blast
    int32_t lLineBlast = 0;                                      // 1 row, 2 column
    bool bPrism = false;

    // Grass and emitters
    bool bGrass = false;
    bool bAutoEmit = false;           // throws once a turn; without it when hit, if it has bNoCollapse
    int32_t lEmitToken = 0;           // id thrown, or spread by grass (0: its own)
    int32_t lEmitRange = 0;           // in cells, 0: the whole board
    int32_t lEmitterPhasesNum = 0;    // throws every so many times
    const TokenDesc* desc = nullptr;  // emitters: for the picture of each phase

    // Covers and plates
    bool bBlockerCollapse = false;  // cover: no matches under it, a match beside it breaks it
    bool bNoPrism = false;          // cover: prisms pass over its token
    bool bCorall = false;           // plate: doesn't count for a goal on all plates

    // Drawing
    double fIniScale = 1;
    bool bDontDraw = false;  // also set once the pieces of a broken token fly
    bool bGround = false;    // joined with its neighbours; a cover can be ground, too
    bool bGroundOverlay = false;
    bool bTechAdd = false;
};

// A token, the cover over one (holder), a plate, or a marker of the drawing.
struct M3Token : M3TokenKind {
    // Sorts matches: higher value first, then the one that moved last.
    static int SortOrderDes(const M3Token& a, const M3Token& b);
    // Clears what is going on, before the record is remade in place as another token.
    void Reset();
    // Neither moving nor collapsing, nor about to be hit by something thrown.
    bool IsIdle() const {
        return !bCollapseMode && !bDropMode && !bEmitMode && !bSwapMode && !bShuffleMode && !bDelete &&
               !bEmitModeTarget;
    }
    bool IsGround() const { return bGround || (holder && holder->bGround); }

    int32_t node = 0;       // its cell; on the move, the cell it moves to
    int32_t prev_node = 0;  // where it comes from, -1: from above the board
    CVector vPos;
    uint32_t move_code = 0;  // stamp of the last move: higher is later
    int32_t made_id = 0;     // as a level names it: "any small blast" where id is what came of it
    std::unique_ptr<M3Token> holder;
    bool bHolder = false, bPlate = false;

    // Motion. Only the first of these that is set advances: collapse, emit, drop, jump, swap, shuffle.
    bool bCollapseMode = false, bEmitMode = false, bDropMode = false, bJumpAnim = false, bSwapMode = false,
         bShuffleMode = false;
    double fMoveTime = 0;      // into the swap, fall, glide or flight
    double fCollapseTime = 0;  // into the collapse
    int32_t lDropNodes = 0;    // cells fallen without a rest
    double fJumpTime = 0;      // landing bounce
    double fJumpTimeMax = 0.35;
    double fJumpAmp = 1;

    // The running collapse
    bool bCollapseByBlast = false, bCollapseByTeleport = false;
    bool bConvertedOnCollapse = false;  // it became another token instead of leaving
    bool bMakeBonusOnDelete = false;    // leaves the bonus lBonusCode behind
    int32_t lBonusCode = 0;
    int32_t lMakeTokenOnDelete = -1;        // id left behind by grass and transform cells
    bool bMakeTokenOnDeleteUnfade = false;  // which fades in
    int32_t grass_gen_node = -1;            // and glides in from this cell
    int32_t collapse_frame = 0;             // cover: growth pass in which it last lost a layer

    // The running match pass
    bool bDelete = false;                      // marked by it; also: has left the board
    int32_t combo_val = 0;                     // tokens in its row and column that match, with itself; or 0
    int32_t combo_val_x = 0, combo_val_y = 0;  // those beside it in the row, in the column; 0 when below 2

    // Bonuses
    bool bBonusProcessed = false;     // has fired
    uint32_t dwFrameIgnoreCombo = 0;  // remade in this frame: doesn't fire in it
    int32_t prism_index = 0;          // last sweep that took it

    // Thrown things
    bool bEmitHolder = false;      // in flight: a cover for its target
    bool bEmitModeTarget = false;  // something flies here: locked until it lands
    bool bSparkTarget = false;     // a spark flies here: the same
    int32_t lEmitterPhase = 0;
    int32_t lEmitFrame = 0;  // of the last throw

    // Drawing
    int32_t linked_ps = 0;      // number of the effect that follows it, 0 for none
    double fBonusAnimTime = 0;  // pulse; counted by the board's window
    double fUnfadeTime = 0;     // left of the fade-in; counted down there, too
    double fRandomPhase = 0, fRandomPhase2 = 0;
    bool bDropShock = false;  // shows lDropShockCode until its next walk
    int32_t ground_code = 0;  // ground tiles, written by the drawing
    int32_t ground_u = 0, ground_v = 0, ground_u1 = 0, ground_v1 = 0, ground_u2 = 0, ground_v2 = 0,
            ground_u3 = 0, ground_v3 = 0;
    double ground_ov_u = 0, ground_ov_v = 0, ground_ov_u1 = 0, ground_ov_v1 = 0;  // of a cover
};

// A picture hidden under a rectangle of plates, or an object over a rectangle of cells.
struct M3Area {
    bool IsNodeInside(int x, int y) const {
        return x >= node_x && x < node_x + size_x && y >= node_y && y < node_y + size_y;
    }

    int32_t id = 0;
    int32_t node = 0;  // upper left cell
    int32_t node_x = 0, node_y = 0;
    int32_t size_x = 1, size_y = 1;  // in cells
    bool bCollapseMode = false;
    double fCollapseTime = 0;
    bool bDelete = false;
    CVector vPos;
};

// Uncovered for a second once its last plate is gone, then removed and counted.
struct M3Card : M3Area {
    static constexpr double fCollapseTimeMax = 1;
};

// Stays for the whole level. Its cells hold no tokens.
struct M3Object : M3Area {
    void SetFlash(double seconds) { fEmitFlashTime = 0, fEmitFlashTimeMax = seconds; }

    bool bOnTurnEmit = false;  // throws lEmitToken after each turn
    int32_t lEmitToken = 0;
    int32_t lEmitFrame = 0;  // of the last throw

    // Drawing
    std::string_view sBackImage, sFrontImage;
    std::shared_ptr<GTexture> BackTexture, FrontTexture;  // loaded by the drawing
    bool bFrontImage = false;
    bool bOvFloat = false;  // the front picture bobs
    double fRandomPhase = 0, fRandomPhase2 = 0;
    double fObjAlphaOnStart = 0;                       // counted by the board's window
    double fEmitFlashTime = 0, fEmitFlashTimeMax = 0;  // counted by the board's window
};

// One cell of the grid.
struct M3Node {
    bool IsFillable() const { return !token && bUsed && !mobj; }

    bool bUsed = true;  // false: a hole
    bool bExit = false;
    bool bDropNode = false;       // new tokens enter here, too
    bool bTransformNode = false;  // its token changes with each turn
    int32_t lTransformsDue = 0;   // turns for which it hasn't changed yet
    bool bTeleport = false;
    bool bCloud = false;
    bool bLeftBar = false, bTopBar = false;
    int32_t lCloudVal = 0;  // above 0: takes one hit more
    int32_t lTeleportIndex = 0;
    int32_t lTeleportWay = 0;         // 0: tokens leave here, 1: they come out here
    int32_t lTeleportEnterNode = -1;  // where those that come out here left
    int32_t lCheckXDelta = 1;         // side from which the next aslant slide is tried first
    int32_t node_x = 0, node_y = 0;

    M3Token* token = nullptr;
    M3Token* plate = nullptr;
    M3Card* card = nullptr;
    M3Object* mobj = nullptr;

    CVector vPos;
};

// A wave that pushes tokens aside, for the drawing only.
struct BlastDesc {
    double x, y;     // board pixels
    double radius2;  // squared
    double time, timemax;
};

// A spark on its way to a token, which it blasts 0.2 s after it has arrived.
struct M3Spark {
    static constexpr double fFadeTimeMax = 0.2;

    uint32_t number;  // unique on this board
    int32_t node0, node1;
    double fTime, fFlightTime;
    int32_t lApexSign;  // +1 or -1: the side to which its path bulges
};

// A harpoon or trident: flies in, hits, stays a while and flies out.
struct M3ToolFlight {
    static constexpr double fInTimeMax = 0.2, fStayTimeMax = 1, fOutTimeMax = 0.5;
    static constexpr double fTimeMax = fInTimeMax + fStayTimeMax + fOutTimeMax;

    uint32_t number;
    int32_t bonus_code;  // 0 harpoon, 1 trident
    int32_t node;
    double fTime;
    bool bHit;
};

// Two crossed rays: still for half a second, then turning. The latest one collects its colour.
struct M3PrismRay {
    static constexpr double fStillTimeMax = 0.5, fTurnTimeMax = 2, fTimeMax = fStillTimeMax + fTurnTimeMax;
    static constexpr double fTurnSpeed = 1.5707963267948966;  // radians a second
    double Angle() const { return fTime > fStillTimeMax ? (fTime - fStillTimeMax) * fTurnSpeed : 0; }

    uint32_t number;
    int32_t node;
    double fTime;
};

struct RandomListTokenData {
    int32_t id = 0;
    int32_t count = 0;  // times handed out
};
