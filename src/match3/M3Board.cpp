/*
 * Runs the board's frame and the states of a level. Tick calls the clock, flights, tokens, hints,
 * level state, cards and blasts in a fixed order, and they work on shared lists and counters. The
 * board may be closed in the middle of this, so bLevelLoaded is tested again between parts. The
 * opening wave leads to play; a completed level goes through a wait and an animation back to the
 * same wave, now shrinking.
 */
#include "match3/M3Board.h"

#include <algorithm>

#include "base/Numbers.h"

M3Board::M3Board(M3BoardListener& listener, const TokenDescs& tokens, Random& random, PlayerState& player)
    : listener(listener), tokens(tokens), random(random), player(player), generator(*this, random, player) {
    player.lSelectedBonus = -1;  // the new panel shows no tool as selected
    fWaveCenterX = random.Next() > 0.5 ? 1 : -1;
    fWaveCenterY = random.Next() > 0.5 ? 1 : -1;
}

M3Board::~M3Board() = default;

// --- Places ---

void M3Board::SetNodeSize(int pixels) {
    node_size = std::max(pixels, 1);
    for (M3Node& cell : map_config) cell.vPos.SetN(cell.node_x * node_size, cell.node_y * node_size, 0);
    // Whatever is in motion jumps to the cell it belongs to; entries whose node lies outside the
    // board keep their position.
    const auto place = [&](auto& list) {
        for (auto& entry : list)
            if (IsInside(entry->node)) entry->vPos = map_config[entry->node].vPos;
    };
    place(TokensList);
    place(PlatesList);
    place(CardsList);
    place(ObjectsList);
    BlastList.clear();  // measured in the old pixels
}

CVector M3Board::Centre(const CVector& corner) const {
    return {corner.x + node_size * 0.5, corner.y + node_size * 0.5};
}

void M3Board::Effect(std::string_view id, const CVector& centre, int param0) {
    listener.NewParticles(id, centre.x, centre.y, param0);
}

// The four quarters of a breaking layer fly apart.
void M3Board::BreakPieces(std::string_view id, const M3Token& token, double scale) {
    const CVector centre = Centre(map_config[token.node].vPos);
    for (int quarter = 0; quarter < 4; ++quarter)
        listener.NewParticles(id, centre.x, centre.y, token.code, quarter, token.sBreakTexture, scale);
}

// --- The frame ---

void M3Board::Tick(double dt, int steps) {
    removed.clear();
    fTime += dt;
    // Runs on a frozen board, too. The completion test is made once, in the frame in which the
    // delay reaches 0.
    if (fSparkTimeDelay > 0) {
        fSparkTimeDelay = std::max(fSparkTimeDelay - dt, 0.0);
        if (fSparkTimeDelay == 0) TestLevelComplete();
    }
    constexpr uint32_t kProcessFrameMax = (1u << 28) - 1;
    if (++dwProcessFrame == kProcessFrameMax) dwProcessFrame = 1;
    if (bFrozen || !bLevelLoaded) return;

    ++lCurrentFrame;
    ProcessClock(dt);
    ProcessFlights(dt);
    if (bStaticFrame) steps = 1;  // nothing falls
    // The steps share the frame's time: 0.03 seconds in 3 steps are 0.01 each. Only the last one
    // is told that the frame ends.
    for (int step = 1; step <= steps && bLevelLoaded; ++step) ProcessTokens(dt / steps, step == steps);
    if (!bLevelLoaded) return;  // closed by its owner
    if (bStaticFrame && !bLevelComplete)
        ProcessHelp(dt);
    else
        ResetHelp();
    fTimeFromClick += dt;
    ProcessLevelState(dt);
    if (!bLevelLoaded) return;
    ProcessCards(dt);
    ProcessBlast(dt);
    ProcessPrismSweep();
}

// The seconds of a timed level. They last longer for a player who keeps losing.
void M3Board::ProcessClock(double dt) {
    if (bLevelComplete || !bTimeLevel || !bFirstMove || lTurnsNum <= 0) return;
    // Up to one loss in a row a second lasts 1000 ms; 3 losses make it 1200, and from 21 on it
    // stays at 3000.
    const int second = std::min(1000 + std::max(player.lLooseRow - 1, 0) * 100, 3000);
    // Subtracting two converted totals, rather than converting dt, keeps fractions of a
    // millisecond from being lost frame after frame.
    lSpecialTimer += ToInt(fTime * 1000) - ToInt((fTime - dt) * 1000);
    if (lSpecialTimer < second) return;
    lSpecialTimer %= second;  // a long frame takes only one second off
    --lTurnsNum;
    lShufflesOnTurn = 0;
    listener.SetTurns(lTurnsNum, bTimeLevel);
}

void M3Board::SetState(int state) {
    lLevelState = state;
    if (state != STATE_LEVEL_COMPLETE_ANIM) return;
    listener.NewParticles("level_complete", map_nodes_x * node_size * 0.5, map_nodes_y * node_size * 0.5);
}

// The order of the tests matters: the win animation starts in the same call that ends the wait,
// whereas the closing wave, set last, starts with the next call.
void M3Board::ProcessLevelState(double dt) {
    if (lLevelState == STATE_START_ANIM) ProcessWave(dt);
    if (lLevelState == STATE_LEVEL_COMPLETE_STATIC_WAIT) {
        // Counts frames, not seconds. Once the count is reached, it still waits for a frame in
        // which nothing moves.
        ++fWinStaticWaitTime;
        if (fWinStaticWaitTime >= fWinStaticWaitTimeMax && bStaticFrame) {
            SetState(STATE_LEVEL_COMPLETE_ANIM);
            Sound("sound/coralvina_win.mp3");
            listener.FadeMusic(0.5);
        }
    }
    if (lLevelState == STATE_LEVEL_COMPLETE_ANIM) {
        fWinAnimTime = std::min(fWinAnimTime + dt, fWinAnimTimeMax);
        if (fWinAnimTime < fWinAnimTimeMax) return;
        // Rewound, or else the closing wave would be over at once.
        fAnimOpenTime = 0;
        SetState(STATE_START_ANIM);
    }
}

// Opens the board, and closes it again once the level is complete.
void M3Board::ProcessWave(double dt) {
    constexpr double kRadiusMax = 3;
    fAnimOpenTime = std::min(fAnimOpenTime + dt, fAnimOpenTimeMax);
    const double radius = kRadiusMax * fAnimOpenTime / fAnimOpenTimeMax;
    // Halfway the radius is 1.5 either way, growing towards 3 on opening and shrinking towards 0
    // on closing.
    fOpenWaveRadius = bLevelComplete ? kRadiusMax - radius : radius;
    if (fAnimOpenTime < fAnimOpenTimeMax) return;
    if (bLevelComplete)
        listener.OpenLevelResult();
    else
        SetState(STATE_PLAY);
}

void M3Board::ProcessCards(double dt) {
    // Comes before the loop, so a card that finishes collapsing below leaves the list in the next
    // frame, not while the list is being walked.
    TakeOffAreas();
    for (const auto& card : CardsList) {
        if (!card->bCollapseMode) continue;
        card->fCollapseTime = std::min(card->fCollapseTime + dt, M3Card::fCollapseTimeMax);
        card->bDelete = card->fCollapseTime >= M3Card::fCollapseTimeMax;
    }
}

// Cards and objects that are done leave and count for the goals. No rule finishes an object yet.
void M3Board::TakeOffAreas() {
    // Searches from the start each time, because a deletion changes the list. The loops below end
    // only because each deletion takes the found entry out.
    const auto findDone = [](const auto& list) {
        const auto found = std::ranges::find_if(list, [](const auto& area) { return area->bDelete; });
        return found == list.end() ? nullptr : found->get();
    };
    while (const M3Object* object = findDone(ObjectsList)) {
        // Copied first, since the object must not be used after its deletion.
        const int id = object->id;
        DeleteObject(object);
        CountGoals(id);
        TestLevelComplete();
    }
    while (const M3Card* card = findDone(CardsList)) {
        DeleteCard(card);
        CountGoals(lCardID);
        TestLevelComplete();
    }
}
