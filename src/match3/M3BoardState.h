// What stands on a board and how its level stands: all that a screen, a tester or an editor reads, and what
// can be told from it. The rules (M3Board) change it.
//
// Cells (nodes) count row by row from the upper left, and -1 is a place outside. Positions are board pixels,
// times are seconds.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "match3/M3Records.h"

class M3BoardState {
public:
    // --- The grid ---
    bool IsInside(int node) const { return node >= 0 && node < int(map_config.size()); }
    int NodeIndex(int x, int y) const {
        return x >= 0 && x < map_nodes_x && y >= 0 && y < map_nodes_y ? y * map_nodes_x + x : -1;
    }
    int NodeAt(double x, double y) const;
    bool IsNearLeftEdge(double x, double y) const;  // nearer to the left edge of its cell than to the upper
    M3Token* GetToken(int node) const {             // null also for a hole
        return IsInside(node) && map_config[node].bUsed ? map_config[node].token : nullptr;
    }
    int Neighbour(int node, int direction) const;  // the used cell above, at the right, below or at the left
    bool AreNeighbours(int node0, int node1) const;
    bool TestNodesSwapBar(int node0, int node1) const;  // true: no bar between them
    bool IsCardCovered(const M3Card& card) const;       // by a plate

    int32_t map_nodes_x = 11, map_nodes_y = 9;
    static constexpr int kMaxEdge = 64;  // no grid is wider or higher
    int32_t map_nodes_num = 0;           // used cells
    int32_t max_node_index = 0;          // last used cell
    int32_t node_size = 110;             // edge of a cell in pixels
    int32_t lDropLineY = 0;              // first row with a used cell: down to it new tokens enter

    std::vector<M3Node> map_config;
    // Drawn in this order. A removal moves the last entry into the gap; hints,
    // throws and sparks choose by it.
    std::vector<std::unique_ptr<M3Token>> TokensList, PlatesList;
    std::vector<std::unique_ptr<M3Card>> CardsList;
    std::vector<std::unique_ptr<M3Object>> ObjectsList;

    // Signs on a cell; one outside the grid is ignored
    void SetExit(int node, bool v = true);
    void SetDropNode(int node, bool v = true);
    void SetTransformNode(int node, bool v = true);  // the caller counts lTransformNodesNum
    void SetCloudNode(int node, int cloud_val, bool v = true);
    void SetTeleport(int index, int exit_node, int enter_node);
    void SetBar(int node, bool left, bool top);

    // --- In flight ---
    std::vector<BlastDesc> BlastList;
    std::vector<M3Spark> Sparks;
    std::vector<M3ToolFlight> ToolsInFlight;
    std::vector<M3PrismRay> PrismRays;

    // --- Turns and goals, as the panel shows them ---
    bool AreGoalsReached() const {
        return lLevelTask1Num >= lLevelDefaultTask1Num && lLevelTask2Num >= lLevelDefaultTask2Num;
    }
    bool IsNeeded(const M3Token* token) const;  // a goal on its id is still open

    int32_t lLevelID = 0;
    bool bTimeLevel = false;  // lTurnsNum counts seconds
    int32_t lLevelDefaultTurnsNum = 20, lTurnsNum = 50;
    int32_t lLevelDefaultCoinsNum = 50;
    int32_t lLevelDefaultTask1Num = 0, lLevelTask1Num = 0, lLevelTask1TokenID = 0;  // total, reached, id
    int32_t lLevelDefaultTask2Num = 0, lLevelTask2Num = 0, lLevelTask2TokenID = 0;
    std::string sTypeTask1, sTypeTask2;  // "plate": every plate counts
    int32_t lCardID = TOKEN_CARD;        // uncovered cards count as this id
    int32_t lTurnsBuyNum = 0;
    bool bStoreBuild = false;  // the level's coins are paid twice, here and by the server client
    int32_t lPrismCharge = 0;
    static constexpr int32_t lPrismChargeMax = 200;

    enum AchievEvent {
        AEVENT_HARPOON,
        AEVENT_TRIDENT,
        AEVENT_HAND,
        AEVENT_FISH_CATCH,
        AEVENT_CRAB_CATCH,
        AEVENTS_NUM
    };
    std::array<int32_t, 6> BonusUseCounter{};  // tokens 8 to 12, and 19
    std::array<int32_t, AEVENTS_NUM> AchievEventsCounter{};

    // --- New tokens ---
    bool IsPlayListNormal() const;  // the colours are 1, 2, 3 and so on

    int32_t lUsedTokensNum = 5;  // number of colours
    static constexpr int32_t lUsedTokensNumMax = 6;
    bool bUsePlayTokensList = false;
    std::vector<int32_t> PlayTokensList;  // id of colour number i + 1
    int32_t lRandomTokensNum = 0;
    std::vector<RandomListTokenData> RandomTokensList;
    int32_t lItemDropTokenID = 0, lItemDropRule = 0;  // one falls in after so many turns
    int32_t lExtraTokenID = 0, lExtraTokenVal = 100;  // mixed in, in percent of the rarest colour
    int32_t lTransformNodesNum = 0;

    // --- State of the level ---
    enum State {
        STATE_START_ANIM = 0,  // a wave runs: opening, or closing once the level is complete
        STATE_PLAY = 1,
        STATE_LEVEL_COMPLETE_ANIM = 2,
        STATE_LEVEL_RESULT_ANIM = 3,  // never entered
        STATE_LEVEL_COMPLETE_STATIC_WAIT = 4,
    };
    bool IsAtRest() const { return bStaticFrame; }
    bool IsWon() const { return bLevelComplete && AreGoalsReached(); }

    int32_t lLevelState = STATE_START_ANIM;
    bool bFrozen = false;  // a dialog is open: almost nothing advances
    bool bLevelLoaded = false;
    bool bLevelComplete = false;  // over, won or lost
    bool bFirstMove = false;      // starts the clock of a timed level
    bool bSwapInProgress = false;
    bool bStaticFrame = false;
    bool bJumpAnim = false;  // a token bounced in this frame
    int32_t lStaticFramesNum = 0;
    double fTime = 0;  // since the level was loaded
    double fSparkTimeDelay = 0;
    double fAnimOpenTime = 0;
    static constexpr double fAnimOpenTimeMax = 3, fWinAnimTimeMax = 2, fWinStaticWaitTimeMax = 5;
    double fOpenWaveRadius = 0;                 // 0 to 3
    double fWaveCenterX = 1, fWaveCenterY = 1;  // the corner where the waves begin, +1 or -1 each
    double fWinStaticWaitTime = 0;              // frames
    double fWinAnimTime = 0;

    static constexpr double fTokenDropTimeMax = 0.1, fTokenSwapTimeMax = 0.2, fTokenCollapseTimeMax = 0.4,
                            fShuffleTimeMax = 0.5, fEmitTimeMax = 0.5, fUnfadeTimeMax = 0.5, fHelpTimeMax = 2,
                            fDoubleClickTime = 1;

    // --- Selection and hint ---
    int32_t lSelectedNode = -1;
    int32_t lMoveHostNode = -1;  // where the drag began
    bool bHelpInProgress = false;
    int32_t lHelpNode0 = 0, lHelpNode1 = 0;  // the token on 1 belongs onto 0; equal: a bonus to use
    double fHelpTime = 0;                    // the board has stood still
    double fHelpAnimDeltaX = 0, fHelpAnimDeltaY = 0;

    // --- Made in the editor ---
    bool bEditMode = false;              // no tutorial; won and lost only in test games
    bool bEditModePlayTest = false;      // a test game runs
    bool bEditModePlayTestAuto = false;  // and tokens move ten times faster
    bool bEditModeLevelFailed = false;

protected:
    void SetTeleportEnd(int node, int index, int way);
};
