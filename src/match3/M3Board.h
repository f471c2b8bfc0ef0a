// The board of one level, and every rule that changes it. What stands on it is in M3BoardState.h, which moves
// it offers in M3BoardMoves.h; the level editor has its own layer over it (M3BoardEditor.h).
//
//     board.SetLevel(12, record);
//     board.Tick(dt);                 // every frame
//     board.SwapTokens(30, 31);       // or Press, DragTo and Tap, as the player's hand goes
//     if (board.IsWon()) ...
//
// It knows no window, GPU, sound or file. Time, chance, descriptions and the player's state are handed in;
// what happens goes out through the listener. WinM3Map shows a board, the level tester plays one unseen.
#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "base/ItemDesc.h"
#include "base/Random.h"
#include "engine/PlayerState.h"
#include "match3/M3BoardListener.h"
#include "match3/M3BoardMoves.h"
#include "match3/M3TokenGenerator.h"
#include "match3/TokenDesc.h"

class M3Board : public M3BoardMoves {
public:
    M3Board(M3BoardListener& listener, const TokenDescs& tokens, Random& random, PlayerState& player);
    virtual ~M3Board();

    // --- A level from its record to its end ---
    // Loads a record over whatever was on the board. False without a usable one: the board stays as it is, and
    // only takes the number.
    bool SetLevel(int id, const ItemDesc* record);
    // One frame. Tokens may move in several short steps: a fall loses what is left of a step at each cell.
    void Tick(double dt, int steps = 1);
    void Close() { bLevelLoaded = false; }  // ends the running frame, too
    void SetNodeSize(int pixels);           // puts everything in its place anew

    // --- The player's hand, in cells ---
    void Press(int node);   // arms a drag
    void DragTo(int node);  // a drag to a neighbour swaps
    void Tap(int node, bool bNearLeftEdge = false);
    bool SwapTokens(int node0, int node1, bool back_swap = false, bool line_swap = false);

    // --- For tests of a level ---
    void LevelTestRestart();   // turns, goals and charge as at the start
    void LevelTestFindMove();  // a hint without waiting for it: the first that is found, or a shuffle
    void LevelTestSetHelp(int target_node, int moving_node) { ShowHelp(target_node, moving_node); }
    bool IsLevelWithExtraTurns() const;
    std::function<void(int, int)> pLearnCallback_Swap;        // each started swap
    std::function<void(int, int)> pLearnCallback_BuildInput;  // each drag onto another cell

    // --- Things on the board; an id without a description makes nothing ---
    M3Token* MakeToken(int id, int node, bool bFirstDrop = false, M3Token* convert_token = nullptr);
    M3Token* MakeHolder(int id, int node);
    void MakePlate(int id, int node);
    void MakeCard(int id, int node, int size_code);  // width x 10 + height
    void MakeObject(int id, int node);
    void DeleteToken(int node, bool bEditMode = false, M3Token* token_to_del = nullptr);
    void ReleaseTokens();                   // all of them; the next frames fill the board
    std::vector<int32_t> TutorialDropList;  // while a tutorial runs, tokens are made from its end

    // --- Hits: the one way in which a game removes anything ---
    struct Hit {  // what makes a hit special
        bool bBlast = false, bExit = false, bTeleport = false, bPrismRemove = false, bIgnoreParents = false,
             bAutoCollapse = false;
    };
    void CollapseToken(int node, Hit hit);
    void CollapseToken(int node) { CollapseToken(node, Hit()); }
    void OnFXPanelBonus(int bonus_code, int node);  // a thrown tool has arrived
    void TestLevelComplete();

protected:
    // --- What the editor needs, too ---
    virtual bool ApplyBrush(int /*node*/, bool /*bNearLeftEdge*/) { return false; }  // true: that was the tap
    void ClearLists();
    void MakeGrid();
    void CountNodes();
    void DetDropLine();
    void FillPlayTokensList(int count);  // 1, 2, 3 and so on
    void RemovePlate(int node);
    void DeleteCard(const M3Card* card);
    void DeleteObject(const M3Object* object);
    static constexpr int kMaxListSize = 64;

    M3BoardListener& listener;
    const TokenDescs& tokens;
    Random& random;
    PlayerState& player;
    M3TokenGenerator generator;

private:
    // --- The rules, by subject: each group stands in the source that it names ---

    // Places, effects and sounds (M3Board.cpp)
    CVector Centre(const CVector& corner) const;
    void Effect(std::string_view id, const CVector& centre, int param0 = 0);
    void BreakPieces(std::string_view id, const M3Token& token, double scale = 1);
    void Sound(std::string_view file, double volume = 1) {
        if (!file.empty()) listener.PlaySound(file, volume);
    }

    // Loading (M3Board_level.cpp)
    using GoalCounts = std::array<int, 2>;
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

    // The frame (M3Board.cpp, M3Board_tokens.cpp)
    void ProcessClock(double dt);
    void SetState(int state);
    void ProcessLevelState(double dt);
    void ProcessWave(double dt);
    void ProcessCards(double dt);
    void TakeOffAreas();
    void ProcessTokens(double dt, bool bFrameEnds);
    void ProcessPlates(double step);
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
    void ProcessUnrest(double step);
    bool IsRestless() const { return fUnrestTime >= fUnrestTimeMax; }
    void LetMove() { fUnrestTime = std::min(fUnrestTime, fUnrestTimeMax - 1); }  // for another second
    void ProcessRest();
    void TakeOffExits();

    // Refill (M3Board_refill.cpp)
    void ProcessRefill();
    bool FillNode(int node);
    int NextTokenID();
    void FillTeleportExit(int node);
    void SlideInto(int node);
    bool IsSlideBarred(int node, int dx) const;
    bool CanFallFrom(int node) const;
    void DropToken(int node, int new_node);

    // Swaps (M3Board_swaps.cpp)
    void StraySwap(int node0, int node1);
    bool MayMove(int node0, int node1);
    bool TradePlaces(int node0, int node1);
    bool IsAlwaysSwap(int node) const;
    void ProcessSwapEnd();
    void UseGlove();
    bool FireSwappedBonuses(bool bFound);
    void SwapBack();
    void BookMove(bool bFound);
    void TakeTurn();
    void CountItemDrop();

    // Matches (M3Board_matches.cpp)
    int CountRun(const M3Token& token, int dx, int dy) const;
    void MeasureCombo(M3Token& token) const;
    bool ProcessCombinations();
    void MakeComboBonus(M3Token& token);
    void MarkComboTokens(const M3Token& token);
    void ProcessBlockers(int node);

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
    void HitPlate(int node);
    void CollapsePlate(int node);
    void CollapseCloud(int node);
    void DeletePlate(int node);
    void ProcessCardCollapse(M3Card& card);
    void DeleteTokenX(M3Token* token);
    void SortEmitToken(size_t index);
    void TokenListTop(const M3Token* token);

    // Things on the board (M3Board_make.cpp)
    void ConvertToken(M3Token& token, int dest_id);  // into its next layer
    template <class Area>
    bool PlaceArea(Area& area, int id, int node, Area* M3Node::*link);
    template <class Area>
    void LinkArea(const Area& area, Area* M3Node::*link, Area* target);
    template <class Area>
    void DeleteArea(std::vector<std::unique_ptr<Area>>& list, const Area* area, Area* M3Node::*link);
    void LoadBreakTextures(const TokenDesc* desc);

    // Goals (M3Board_goals.cpp)
    void CountGoals(int id, std::string_view plate_type = {});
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

    // Flights (M3Board_flight.cpp)
    void ProcessFlights(double dt);
    void ProcessSparks(double dt);
    void ProcessTools(double dt);
    void ProcessPrismSweep();
    void SweepColour(const M3PrismRay& cross);
    void ProcessBlast(double dt);
    void AddBlast(const CVector& corner, double radius, double timemax);
    void Spark(int node0, int node1 = -1);
    M3Token* FindSparkTarget();
    static void ReleaseSparkTarget(M3Token& token);

    // What acts once a turn (M3Board_turns.cpp)
    void ProcessGrassOnTurn();
    void ProcessRequests();
    void ProcessGrass();
    bool GrowGrass(M3Token& grass, int direction);
    void ReplaceToken(M3Token& token, int id, int from_node);
    void ProcessTransform();
    void ProcessLateTransforms();
    void Transform(M3Token& token);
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
    bool IsNearTokenInCollapsedState(int node) const;

    // Hints and shuffles (M3Board_hints.cpp)
    void ProcessHelp(double dt);
    void ResetHelp();
    bool FindHelp(bool bUnderClouds = false);
    void ShowHelp(int node0, int node1);
    void TokenToTop(int node);
    void Shuffle();
    void ShuffleTokens(int node0, int node1);
    void CycleShuffleFix();

    // The player's hand (M3Board_input.cpp)
    void Select(int node);
    void TapBonus(int node);
    bool IsHarpoonProof(int node) const;
    void ThrowTool(int node);

    // Draws. Some favour one end: kept, since the game was tuned with them.
    int PickFirstFavouring(int count) {
        const int i = random.Below(count + 1);
        return i == count ? 0 : i;
    }
    int PickLastFavouring(int count) {
        const int i = random.Below(count + 1);
        return i == count ? count - 1 : i;
    }
    double RandomPhase();

    // --- What the rules remember ---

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

    // Asked for by a turn, done when the board has come to rest, or else by the next turn
    int32_t lNeedGrassGen = 0;
    bool bGrassCollapsed = false;
    bool bNeedProcessStray = false, bNeedProcessFloatup = false, bNeedProcessAutoemit = false,
         bNeedProcessChildsOnTurn = false;
    int32_t lUnsettledTurns = 0;  // whose transforms and cascades aren't over
    int32_t lTransformProcessTurn = 0, lProcessChildsTurn = 1;
    int32_t lItemDropCounter = 0, lItemDropCurentNum = 0;
    bool bNeedItemDrop = false;

    // The board has moved without a rest since the last move
    double fUnrestTime = 0;
    static constexpr double fUnrestTimeMax = 20;

    bool bShuffleInProgress = false;
    int32_t lShufflesOnTurn = 0;

    // Reused lists, so that a frame at rest allocates nothing
    std::vector<M3Token*> ComboTokensList, ActingTokens, TargetTokens;
};
