// The board of one level: its grid, everything on it, and every rule that changes it.
// It knows no window, GPU, sound or file. Time, chance, descriptions and the player's state are handed in;
// what happens goes out through the listener. WinM3Map shows a board, the level tester plays one unseen.
//
// Cells (nodes) count row by row from the upper left. Positions are board pixels, times are seconds.
// The rules are spread over M3Board_*.cpp by subject; what this header groups stands together there, too.
#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "base/ItemDesc.h"
#include "base/Random.h"
#include "engine/PlayerState.h"
#include "match3/M3BoardListener.h"
#include "match3/M3Records.h"
#include "match3/TokenDesc.h"

class M3Board {
public:
    M3Board(M3BoardListener& listener, const TokenDescs& tokens, Random& random, PlayerState& player);
    ~M3Board();

    // --- The level (M3Board_level.cpp) ---
    // Loads a level record over whatever was on the board. False without a usable record: the grid stays,
    // empty, and fills up again.
    bool SetLevel(int id, const ItemDesc* record);
    bool MakeDefaultLevel();                // for the editor: random colours on every cell
    void LevelTestRestart();                // turns, goals and charge as at the start
    void Close() { bLevelLoaded = false; }  // ends the running frame, too
    bool IsLevelWithExtraTurns() const;

    // --- The frame (M3Board.cpp) ---
    void Tick(double dt);
    bool IsAtRest() const { return bStaticFrame; }
    bool IsWon() const { return bLevelComplete && AreGoalsReached(); }

    // --- The player's hand (M3Board_input.cpp): -1 stands for a place outside the grid ---
    int NodeAt(double x, double y) const;
    bool IsNearLeftEdge(double x, double y) const;  // nearer to the left edge of its cell than to the upper
    void Press(int node);                           // arms a drag
    void DragTo(int node);                          // a drag to a neighbour swaps
    void Tap(int node, bool bNearLeftEdge = false);

    // --- The grid ---
    void SetNodeSize(int pixels);  // puts everything in its place anew
    bool IsInside(int node) const { return node >= 0 && node < int(map_config.size()); }
    int NodeIndex(int x, int y) const {  // -1 outside
        return x >= 0 && x < map_nodes_x && y >= 0 && y < map_nodes_y ? y * map_nodes_x + x : -1;
    }
    M3Token* GetToken(int node) const;                  // null also for a hole
    bool TestNodesSwapBar(int node0, int node1) const;  // true: no bar between them

    int32_t map_nodes_x = 11, map_nodes_y = 9;
    int32_t map_nodes_num = 0;   // used cells
    int32_t max_node_index = 0;  // last used cell
    int32_t node_size = 110;     // edge of a cell in pixels
    int32_t lDropLineY = 0;      // first row with a used cell: down to it new tokens enter

    std::vector<M3Node> map_config;
    // Drawn in this order. A removal moves the last entry into the gap; hints, throws and sparks choose by
    // it.
    std::vector<std::unique_ptr<M3Token>> TokensList, PlatesList;
    std::vector<std::unique_ptr<M3Token>> FXTokensList;  // covers that are gone and still fade
    std::vector<std::unique_ptr<M3Card>> CardsList;
    std::vector<std::unique_ptr<M3Object>> ObjectsList;

    // --- In flight (M3Board_flight.cpp) ---
    std::vector<BlastDesc> BlastList;
    std::vector<M3Spark> Sparks;
    std::vector<M3ToolFlight> ToolsInFlight;
    std::vector<M3PrismRay> PrismRays;

    // --- Turns and goals, as the panel shows them ---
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

    // --- State of the level ---
    enum State {
        STATE_START_ANIM = 0,  // a wave runs: opening, or closing once the level is complete
        STATE_PLAY = 1,
        STATE_LEVEL_COMPLETE_ANIM = 2,
        STATE_LEVEL_RESULT_ANIM = 3,  // never entered
        STATE_LEVEL_COMPLETE_STATIC_WAIT = 4,
    };
    void SetState(int state);

    int32_t lLevelState = STATE_START_ANIM;
    bool bFrozen = false;  // a dialog is open: almost nothing advances
    bool bLevelLoaded = false;
    bool bLevelComplete = false;  // over, won or lost
    bool bFirstMove = false;      // starts the clock of a timed level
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

    // --- Things on the board (M3Board_make.cpp); an id without a description makes nothing ---
    M3Token* MakeToken(int id, int node, bool bFirstDrop = false, M3Token* convert_token = nullptr);
    M3Token* MakeHolder(int id, int node);
    void MakePlate(int id, int node);
    void MakeCard(int id, int node, int size_code);  // width x 10 + height
    void MakeObject(int id, int node);
    void ConvertToken(M3Token& token, int dest_id);  // into its next layer
    void DeleteToken(int node, bool bEditMode = false, M3Token* token_to_del = nullptr);
    void DeleteCard(const M3Card* card);
    void DeleteObject(const M3Object* object);
    std::vector<int32_t> TutorialDropList;  // while a tutorial runs, tokens are made from its end

    // --- Moves and hits, also those that others make: level tester, tutorial, tools ---
    bool SwapTokens(int node0, int node1, bool back_swap = false, bool line_swap = false);
    struct Hit {  // what makes a hit special
        bool bBlast = false, bExit = false, bTeleport = false, bPrismRemove = false, bIgnoreParents = false,
             bAutoCollapse = false;
    };
    void CollapseToken(int node, Hit hit);
    void CollapseToken(int node) { CollapseToken(node, Hit()); }
    void OnFXPanelBonus(int bonus_code, int node);  // a thrown tool has arrived
    void TestLevelComplete();
    bool bSwapInProgress = false;
    // Other ways to break a cover, which no rule takes yet: it swells and fades instead of flying apart. The
    // next layer shows after that, or at once, while a copy fades.
    void CollapseHolder_new(M3Token& host, bool bIgnoreParents = false);
    void CollapseHolder_new_std_fx(M3Token& host, bool bIgnoreParents = false);

    // --- What a swap would bring, without making it (M3Board_scoring.cpp). Allocates nothing. ---
    struct MoveScore {
        int32_t targets = 0;  // cleared tokens that the goals still need
        int32_t value = 0;    // of the group, or cells of the blast
    };
    MoveScore TestSwapNodesComboX(int node0, int node1);  // of the token that comes from node0
    // The cells that the token of this one would clear, as a match or as a blast. They return the value.
    int GetCombinationNodes(int node, std::vector<int32_t>& nodes_list) const;
    int GetBonusAreaNodes(int node, std::vector<int32_t>& nodes_list) const;
    static double BlastRadius(int blast);  // in cells, for the size of a blast
    int TestCombinationX(int node) { return GetCombinationNodes(node, ScoreNodes); }
    // What the goals still need under a pattern of 7 x 7 cells around this one, those with 0 left out.
    double GetSwapTargetsNum(int node, std::span<const double, 49> pattern) const;
    // A hint without waiting for it: the first that is found, or a shuffle, and a given one.
    void LevelTestFindMove();
    void LevelTestSetHelp(int target_node, int moving_node) { ShowHelp(target_node, moving_node); }

    // --- Editor (M3Board_editor.cpp) ---
    enum EditMode {  // what a tap does
        EDIT_PLAY = 0,
        EDIT_MAP = 1,
        EDIT_PLATES = 2,
        EDIT_TOKENS = 3,
        EDIT_HOLDERS = 4,
        EDIT_EXITS = 5,
        EDIT_TELEPORTS = 6,
        EDIT_DROP_NODES = 7,
        EDIT_TRANSFORMERS = 8,
        EDIT_CARDS = 9,
        EDIT_BARS = 10,
        EDIT_OBJECTS = 13,
        EDIT_CLOUDS = 14,
    };
    void BuildMap();           // a fresh grid of map_nodes_x times map_nodes_y used cells
    void RebuildPlayTokens();  // new colours everywhere
    void ReleaseTokens();      // all of them; the next frames fill the board
    void SetExit(int node, bool v = true);
    void SetDropNode(int node, bool v = true);
    void SetTransformNode(int node, bool v = true);  // the caller counts lTransformNodesNum
    void SetCloudNode(int node, int cloud_val, bool v = true);
    void SetTeleport(int index, int exit_node, int enter_node);
    void SetBar(int node, bool left, bool top);
    void ToggleNode(int node);
    void ToggleExit(int node);
    void ToggleDropNode(int node);
    void ToggleTransformNode(int node);
    void ToggleCloudNode(int node);
    void ToggleTeleport(int node, int index = 0, int way = 0);
    void ToggleBar(int node, bool bNearLeftEdge);
    void ProcessPlateBrush(int node);
    void ProcessTokenBrush(int node);
    void ProcessHolderBrush(int node);
    void ProcessCardBrush(int node);
    void ProcessObjectBrush(int node);
    void SetRandomTokensNum(int count);
    void SetRandomToken(int id, int index);
    void SetPlayToken(int id, int index);
    bool IsPlayListNormal() const;

    bool bEditMode = false;  // no tutorial; won and lost only in test games
    int32_t lEditMode = EDIT_PLAY;
    int32_t lBrushID = 0, lCloudBrushID = 1, lCardSizeBrushID = 23;
    int32_t lTeleportBrushID = 0, lTeleportBrushWay = 0;  // way 0: entrance, 1: exit
    bool bEditModePlayTest = false;                       // a test game runs
    bool bEditModePlayTestAuto = false;                   // and tokens move ten times faster
    bool bEditModeLevelFailed = false;
    std::function<void(int, int)> pLearnCallback_Swap;        // each started swap
    std::function<void(int, int)> pLearnCallback_BuildInput;  // each drag onto another cell

    // --- New tokens (M3Board_generator.cpp) ---
    int32_t lUsedTokensNum = 5;  // number of colours
    static constexpr int32_t lUsedTokensNumMax = 6;
    bool bUsePlayTokensList = false;
    std::vector<int32_t> PlayTokensList;  // id of colour number i + 1
    int32_t lRandomTokensNum = 0;
    std::vector<RandomListTokenData> RandomTokensList;
    int32_t lItemDropTokenID = 0, lItemDropRule = 0;  // one falls in after so many turns
    int32_t lExtraTokenID = 0, lExtraTokenVal = 100;  // mixed in, in percent of the rarest colour
    int32_t lTransformNodesNum = 0;

private:
    // Places, effects and sounds
    CVector Centre(const CVector& corner) const;
    void Effect(std::string_view id, const CVector& centre, int param0 = 0);
    void BreakPieces(std::string_view id, const M3Token& token, double scale = 1);
    void Sound(std::string_view file, double volume = 1) {
        if (!file.empty()) listener.PlaySound(file, volume);
    }

    // Loading (M3Board_level.cpp)
    using GoalCounts = std::array<int, 2>;
    void ClearLists();
    void ResetCounters();
    void LoadRules(const ItemDesc& record);
    void LoadColours(const ItemDesc& record);
    void LoadMap(const ItemDesc& record);
    GoalCounts LoadPlates(const ItemDesc& record);
    GoalCounts LoadCards(const ItemDesc& record);
    void LoadSigns(const ItemDesc& record);
    int LoadTokens(const ItemDesc& record);
    void SetGoalTotals(const GoalCounts& plates, const GoalCounts& cards, int gold);
    void ShowGoals();
    void ProcessLevelAutoBonuses();
    void ProcessLevelAutoBonus(int bonus_code, int token_id);
    void MakeGrid();
    void CountNodes();
    void DetDropLine();

    // The frame (M3Board.cpp, M3Board_tokens.cpp)
    void ProcessClock(double dt);
    void ProcessLevelState(double dt);
    void ProcessWave(double dt);
    void ProcessCards(double dt);
    void TakeOffAreas();
    void ProcessTokens(double dt);
    void ProcessPlates(double step);
    void ProcessFXTokens(double step);
    void ProcessHolderCollapse(M3Token& host, double step);
    void ProcessToken(M3Token& token, double dt, double step);
    void ProcessCollapse(M3Token& token, double step);
    void LeaveBehind(const M3Token& gone);
    void ProcessFall(M3Token& token, double step);
    void ProcessJump(M3Token& token, double step);
    void ProcessEmitFlight(M3Token& token, double step);
    void LandHolder(M3Token& thrown);
    void LandToken(M3Token& thrown);
    void ProcessSwapMotion(M3Token& token, double step);
    void SwapOn(M3Token& token);
    void StartGlide(M3Token& token, int from_node);
    bool Glide(M3Token& token, double step, double duration);
    void ProcessShuffleEnd();
    void ProcessRest();
    void TakeOffExits();

    // Refill (M3Board_refill.cpp)
    void ProcessRefill();
    bool FillNode(int node);
    int NextTokenID();
    void FillTeleportExit(int node);
    void SlideInto(int node);
    bool IsSlideBarred(int node, int dx) const;
    static bool IsFillable(const M3Node& cell);
    bool CanFallFrom(int node) const;
    static bool IsMoveable(const M3Token& token);
    void DropToken(int node, int new_node);

    // Swaps (M3Board_swaps.cpp)
    void StraySwap(int node0, int node1);
    void TestSwap(int node0, int node1);  // silent; a second call undoes it
    bool MayMove(int node0, int node1);
    bool TradePlaces(int node0, int node1);
    static bool IsHeldInPlace(const M3Token* token);
    bool IsAlwaysSwap(int node) const;
    void ProcessSwapEnd();
    void UseGlove();
    bool FireSwappedBonuses(bool bFound);
    void SwapBack();
    void BookMove(bool bFound);
    void TakeTurn();
    void CountItemDrop();

    // Matches (M3Board_matches.cpp)
    bool TestCombination(int node) const;
    const M3Token* MatchToken(int node) const;
    int RunLength(const M3Token& token, int dx, int dy) const;
    int CountRun(const M3Token& token, int dx, int dy) const;
    bool ProcessCombinations();
    void MeasureCombo(M3Token& token) const;
    void MakeComboBonus(M3Token& token);
    void MarkComboTokens(const M3Token& token);
    void ProcessBlockers(int node);
    // Visits the tokens of the same kind beside this one until there is another or visit says no.
    template <class Visit>
    void WalkRun(const M3Token& token, int dx, int dy, Visit visit) const;

    // Collapses (M3Board_collapse.cpp)
    bool SpareUnbreakable(M3Token& token, const Hit& hit);
    bool SparePrism(M3Token& token, const Hit& hit);
    bool SpareFromMatches(M3Token& token, const Hit& hit);
    bool SpareCollectable(M3Token& token, const Hit& hit);
    bool BreakLayer(M3Token& token, const Hit& hit);
    bool BreakCover(M3Token& token, const Hit& hit);
    void StartCollapse(M3Token& token, const Hit& hit);
    void BookCollapse(M3Token& token, const Hit& hit);
    void BookPrismCharge(const M3Token& token);
    void BookExtraTurns(M3Token& token);
    void BecomeParent(M3Token& token);
    void BecomeRandomToken(M3Token& token);
    void CollapseHolder(M3Token& host);
    void RemoveHolderLayer(M3Token& host, bool bIgnoreParents = false);
    void HitPlate(int node);
    void CollapsePlate(int node);
    void CollapseCloud(int node);
    void RemovePlate(int node);
    void DeletePlate(int node);
    bool IsCardCovered(const M3Card& card) const;
    void ProcessCardCollapse(M3Card& card);
    void DeleteTokenX(M3Token* token);
    void SortEmitToken(size_t index);
    void TokenListTop(const M3Token* token);
    static bool IsGround(const M3Token& token) {
        return token.bGround || (token.holder && token.holder->bGround);
    }

    // Cards and objects (M3Board_make.cpp)
    template <class Area>
    bool PlaceArea(Area& area, int id, int node, Area* M3Node::*link);
    template <class Area>
    void LinkArea(const Area& area, Area* M3Node::*link, Area* target);
    template <class Area>
    void DeleteArea(std::vector<std::unique_ptr<Area>>& list, const Area* area, Area* M3Node::*link);
    void LoadBreakTextures(const TokenDesc* desc);

    // Goals (M3Board_goals.cpp)
    void CountGoals(int id, std::string_view plate_type = {});
    bool AreGoalsReached() const;
    bool IsLevelTarget_Token(const M3Token& token) const;
    bool IsLevelTarget_ID(int id, int root_id) const;
    void TestLevelFailed();
    bool IsCardOpening() const;
    bool IsToolComing() const;
    void UpdateBonusCounter(const M3Token& token);
    void UpdateAchievEventsCounter(AchievEvent event) { ++AchievEventsCounter[event]; }

    // Bonuses and tools (M3Board_bonuses.cpp)
    bool CheckAndUseBonus(int node, bool bCollapseCenterNode = true);
    void FirePrism(M3Token& prism, const M3Token& partner);
    void FireLine(const M3Token& token, bool bCollapseCenterNode);
    void FireBlast(const M3Token& token, bool bCollapseCenterNode);
    void BlastNode(int node);
    bool UsePanelBonus(int node, int bonus_code);
    void SpendBonus(int bonus_code);
    template <class Visit>
    void ForDisc(int node, double radius, Visit visit) const;  // used cells, row by row

    // Flights (M3Board_flight.cpp)
    void ProcessFlights(double dt);
    void ProcessSparks(double dt);
    void ProcessTools(double dt);
    void ProcessPrismSweep();
    void ProcessBlast(double dt);
    void AddBlast(const CVector& corner, double radius, double timemax);
    void Spark(int node0, int node1 = -1);
    M3Token* FindSparkTarget();
    static void ReleaseSparkTarget(M3Token& token);

    // What acts once a turn (M3Board_turns.cpp)
    void ProcessGrassOnTurn();
    void ProcessGrass();
    bool GrowGrass(M3Token& grass, int direction);
    void ReplaceToken(M3Token& token, int id, int from_node);
    void ProcessTransform();
    void ProcessStray();
    void ProcessFloatup();
    template <class Test>
    void CollectActing(Test test);
    void ProcessAutoemit();
    void ProcessEmitter(M3Token& emitter);
    bool NextPhase(M3Token& emitter);
    void ProcessEmitterObject(M3Object& object);
    void ThrowToken(int id, M3Token& target, int from_node, const CVector& from, bool bEmitHolder);
    M3Token* FindEmitterTarget(bool bCover, const M3Token* emitter, const M3Object* mobj, int holder_id);
    bool IsEmitterTarget(const M3Token& token, bool bCover, int holder_id) const;
    void ProcessChildsOnTurn();
    static bool IsUsableToken(const M3Token& token);
    bool IsNearTokenInCollapsedState(int node) const;
    int Neighbour(int node, int direction) const;

    // Hints and shuffles (M3Board_hints.cpp)
    void ProcessHelp(double dt);
    void ResetHelp();
    bool FindHelp(bool bUnderClouds = false);
    bool HasPrismPartner(int node) const;
    void ShowHelp(int node0, int node1);
    void TokenToTop(int node);
    static bool IsHeldDown(const M3Token& token);
    bool TestNodeForSwapCombo(int node);
    bool TestSwapNodesCombo(int node0, int node1);
    bool CanTrySwap(int node0, int node1) const;
    void Shuffle();
    void ShuffleTokens(int node0, int node1);
    void CycleShuffleFix();

    // Input and editor (M3Board_input.cpp, M3Board_editor.cpp)
    bool AreNeighbours(int node0, int node1) const;
    void Select(int node);
    void TapBonus(int node);
    void ThrowTool(int node);
    bool ApplyBrush(int node, bool bNearLeftEdge);
    void SetTeleportEnd(int node, int index, int way);
    static bool IsTeleportEnd(const M3Node& cell, int index, int way);
    int FindTeleport(int index, int way) const;
    void RemoveTeleport(int index, int way);
    void FillPlayTokensList(int count);
    static constexpr int kMaxListSize = 64;

    // Scoring (M3Board_scoring.cpp)
    bool IsNeeded(const M3Token* token) const;

    // New tokens (M3Board_generator.cpp)
    void DetTokensDist();
    int GetRandomToken();
    bool IsPlayerStruggling();
    int GetRandomListTokenID();
    int ColourID(int number) const;
    int ColoursNum() const;

    // Draws. Some favour one end: kept, since the game was tuned with them.
    bool Chance(int percent) { return random.Next() * 100 < percent; }
    int PickFirstFavouring(int count) {
        const int i = random.Below(count + 1);
        return i == count ? 0 : i;
    }
    int PickLastFavouring(int count) {
        const int i = random.Below(count + 1);
        return i == count ? count - 1 : i;
    }
    double RandomPhase();

    M3BoardListener& listener;
    const TokenDescs& tokens;
    Random& random;
    PlayerState& player;

    // Left the lists in this frame. Kept until the next one, since rules go on using them.
    std::vector<std::unique_ptr<M3Token>> removed;

    // Frames and stamps
    int32_t lCurrentFrame = 0;
    uint32_t dwProcessFrame = 1;  // never 0
    uint32_t dwMoveCode = 0;
    uint32_t last_flight = 0;   // number of the last spark, tool or ray
    int32_t lSpecialTimer = 0;  // milliseconds gathered for the next second of a timed level

    // Input
    double fTimeFromClick = -1;
    int32_t lClickNode = -1;

    // The swap under way
    bool bBackSwap = false;
    int32_t lSwapNode0 = 0, lSwapNode1 = 0;

    // The sweep of the latest prism
    uint32_t prism_ray = 0;  // its number in PrismRays, 0 for none
    int32_t lPrismCollapseID = 0, lPrismIndex = 0;
    int32_t lPrismDropNum = 0;  // prisms that will fall in

    // Asked for by a turn, done when the board has come to rest
    int32_t lNeedGrassGen = 0;
    bool bGrassCollapsed = false;
    bool bNeedProcessStray = false, bNeedProcessFloatup = false, bNeedProcessAutoemit = false,
         bNeedProcessChildsOnTurn = false;
    int32_t lTransformProcessTurn = 0, lProcessChildsTurn = 1;
    int32_t lItemDropCounter = 0, lItemDropCurentNum = 0;
    bool bNeedItemDrop = false;

    bool bShuffleInProgress = false;
    int32_t lShufflesOnTurn = 0;

    // Colours handed out, by colour number from 1
    std::array<int32_t, 8> TokensDist{};
    int32_t lExtraTokenDist = 0;

    // Reused lists, so that a frame at rest allocates nothing
    std::vector<M3Token*> ComboTokensList, ActingTokens, TargetTokens;
    std::vector<int32_t> ScoreNodes;
};

inline M3Token* M3Board::GetToken(int node) const {
    return IsInside(node) && map_config[node].bUsed ? map_config[node].token : nullptr;
}

template <class Visit>
void M3Board::WalkRun(const M3Token& token, int dx, int dy, Visit visit) const {
    const M3Node& start = map_config[token.node];
    const int along = dx ? start.node_x : start.node_y, size = dx ? map_nodes_x : map_nodes_y;
    const int cells = dx + dy < 0 ? along : size - 1 - along;
    const int step = dx + dy * map_nodes_x;
    for (int i = 1; i <= cells; ++i) {
        M3Token* mate = map_config[token.node + i * step].token;
        if (!mate || mate->match_id != token.match_id || !visit(*mate)) return;
    }
}

template <class Visit>
void M3Board::ForDisc(int node, double radius, Visit visit) const {
    const int centreX = map_config[node].node_x, centreY = map_config[node].node_y;
    for (size_t i = 0; i < map_config.size(); ++i) {
        const double dx = map_config[i].node_x - centreX, dy = map_config[i].node_y - centreY;
        if (map_config[i].bUsed && dx * dx + dy * dy <= radius * radius) visit(int(i));
    }
}
