/*
 * Chooses one move by what the move itself would hit, without playing out what falls afterwards.
 * FindBest and FindAny share ForMoves, which has Look sum up the board in cells and then rates
 * taps and swaps on them; the board is only read. In a swap, match, token and bonus travel with
 * the token, while clear, beside, near and wayOut stay with the place. The cells hold for the
 * board as Look saw it, so each search looks anew.
 */
#include "levels/MoveFinder.h"

#include <algorithm>
#include <cstdlib>

namespace {

// Worth of things, in points.
constexpr int kGoal = 20, kLayer = 12, kObstacle = 3, kToken = 1, kBonusMade = 6, kUnderChest = 8;

}  // namespace

// What a goal asks for is wanted only until its number is reached. An empty type isn't compared,
// or it would equal that of a goal without one.
bool MoveFinder::IsWanted(const M3Board& board, int id, std::string_view type) const {
    const bool isOpen1 = board.lLevelTask1Num < board.lLevelDefaultTask1Num;
    const bool isOpen2 = board.lLevelTask2Num < board.lLevelDefaultTask2Num;
    return (isOpen1 && (id == board.lLevelTask1TokenID || (!type.empty() && type == board.sTypeTask1))) ||
           (isOpen2 && (id == board.lLevelTask2TokenID || (!type.empty() && type == board.sTypeTask2)));
}

void MoveFinder::Look(const M3Board& board) {
    width = board.map_nodes_x;
    height = board.map_nodes_y;
    cells.assign(board.map_config.size(), Cell());
    for (int node = 0; node < int(cells.size()); ++node)
        if (board.map_config[node].bUsed) LookAt(board, node);
    // Needs a loop of its own: MarkWayDown asks whether cells below the chest have a beside above
    // 0, which LookAt must have settled for them first.
    for (int node = 0; node < int(cells.size()); ++node)
        if (const M3Token* token = board.GetToken(node); token && token->bCollectable) {
            cells[node].isChest = true;
            cells[node].isPushed = token->bAlwaysSwap;
            MarkWayDown(board, node);
        }
    MeasureWaysOut(board);
    SpreadNearness(board);
}

void MoveFinder::LookAt(const M3Board& board, int node) {
    const M3Node& place = board.map_config[node];
    Cell& cell = cells[node];
    if (place.plate) {
        const bool isHidden = place.card && IsWanted(board, board.lCardID);
        const std::string_view type = place.plate->bCorall ? std::string_view() : place.plate->sType;
        if (isHidden || IsWanted(board, place.plate->id, type)) cell.clear += kGoal;
    }
    if (place.bCloud) cell.beside += IsWanted(board, TOKEN_CLOUD) ? kGoal : kObstacle;
    const M3Token* token = place.token;
    if (!token) return;

    const M3Token* cover = token->holder.get();
    const bool isClosed = cover && cover->bBlockerCollapse;
    const bool isBlocker = token->bBlocker || token->bEmitter;
    cell.isFixed = place.bCloud || place.mobj || (token->bNoSwap && isBlocker) ||
                   (cover && (cover->bStatic || cover->bNoSwap));
    cell.match = isBlocker || token->bCollectable || token->bBonus || isClosed ? 0 : token->match_id;
    if (token->bBonus && !cover) cell.bonus = token;
    if (cover) {
        const int worth = IsWanted(board, cover->id) ? kGoal : cover->parent_id ? kLayer : kObstacle;
        (isClosed ? cell.beside : cell.clear) += worth;
    } else if (isBlocker) {
        const bool isThrower = token->bEmitter && !token->bAutoEmit;  // throws when it is hit
        const bool isGoal = IsWanted(board, token->id) || (isThrower && IsWanted(board, token->lEmitToken));
        if (!token->bNoCollapse || isThrower)
            cell.beside += isGoal ? kGoal : token->parent_id ? kLayer : kObstacle;
        // RateMatch takes clear from cells of the run alone, and a blocker, whose match is 0, is
        // never in one.
        if (token->bBlastCollapse) cell.clear += cell.beside, cell.beside = 0;  // a match doesn't reach it
    } else {
        // Kept apart from clear because RateSwap moves it along with the token: 21 for a wanted
        // one, 1 for another.
        cell.token = (IsWanted(board, token->id) ? kGoal : 0) + kToken;
    }
}

// What lies under a thing to bring down, most of all the cell right below it.
void MoveFinder::MarkWayDown(const M3Board& board, int node) {
    // The first used cell below gets 16, those further down 8 each. Unused ones are skipped
    // without using up the 16.
    int worth = kUnderChest * 2;
    for (int below = node + width; board.IsInside(below); below += width) {
        if (!board.map_config[below].bUsed) continue;
        cells[below].clear += worth;
        cells[below].beside += cells[below].beside > 0 ? worth : 0;
        worth = kUnderChest;
    }
}

// Down is free, through a teleport as well; sideways costs a swap.
void MoveFinder::MeasureWaysOut(const M3Board& board) {
    constexpr int kPasses = 2;  // the second one for ways that lead through a teleport
    for (int pass = 0; pass < kPasses; ++pass)
        for (int node = int(cells.size()) - 1; node >= 0; --node) {
            const M3Node& place = board.map_config[node];
            if (!place.bUsed) continue;
            int& way = cells[node].wayOut;
            if (place.bExit) way = 0;
            if (node + width < int(cells.size()) && !board.map_config[node + width].bTopBar)
                way = std::min(way, cells[node + width].wayOut);
            // Hands the way back to where the teleport is entered. If the loop has already passed
            // that node, the cells above it learn of it in the second pass.
            if (place.bTeleport && place.lTeleportWay == 1)
                cells[place.lTeleportEnterNode].wayOut =
                    std::min(cells[place.lTeleportEnterNode].wayOut, way);
            // Column 0 comes last in its row, so the ways down are known before they spread
            // sideways. Ways of 5, 0, 9 become 5, 0, 1 going right, then 1, 0, 1 going left.
            if (node % width != 0) continue;
            for (int x = 1; x < width; ++x)
                cells[node + x].wayOut = std::min(cells[node + x].wayOut, cells[node + x - 1].wayOut + 1);
            for (int x = width - 2; x >= 0; --x)
                cells[node + x].wayOut = std::min(cells[node + x].wayOut, cells[node + x + 1].wayOut + 1);
        }
}

// Falls off by one with each cell from what is wanted.
void MoveFinder::SpreadNearness(const M3Board& board) {
    constexpr int kNearest = 6;
    // An obstacle with a beside of 3 doesn't attract by itself, but right below a chest it has 3 +
    // 16 = 19 and does.
    for (size_t node = 0; node < cells.size(); ++node)
        if (cells[node].clear >= kGoal || cells[node].beside >= kLayer) cells[node].near = kNearest;
    const auto spread = [&](int node, int from) {
        if (board.IsInside(from)) cells[node].near = std::max(cells[node].near, cells[from].near - 1);
    };
    const int count = int(cells.size());
    // This sweep brings nearness from above and left, the next from below and right. At the edge
    // of a row -1 stands for no neighbour, so nothing wraps round.
    for (int node = 0; node < count; ++node)
        spread(node, node - width), spread(node, node % width ? node - 1 : -1);
    for (int node = count - 1; node >= 0; --node)
        spread(node, node + width), spread(node, (node + 1) % width ? node + 1 : -1);
}

// Only the right and the lower neighbour are considered, so no pair comes twice. Swaps are passed
// on only with a worth above 0, taps whatever their worth, as a move from a node to itself.
template <class Visit>
void MoveFinder::ForMoves(const M3Board& board, Visit visit) {
    Look(board);
    const auto consider = [&](int from, int to) {
        if (!board.IsInside(to) || cells[from].isFixed || cells[to].isFixed) return;
        if (tapsBombs && (IsBomb(from) || IsBomb(to))) return;
        if (!board.TestNodesSwapBar(from, to)) return;
        if (const int worth = RateSwap(board, from, to); worth > 0) visit(Move{from, to}, worth);
    };
    for (int node = 0; node < int(cells.size()); ++node) {
        if (tapsBombs && IsBomb(node)) visit(Move{node, node}, RateBonus(board, node, node));
        if ((node + 1) % width != 0) consider(node, node + 1);
        consider(node, node + width);
    }
}

MoveFinder::Move MoveFinder::FindBest(const M3Board& board) {
    Move best;
    int bestWorth = 0;
    ForMoves(board, [&](const Move& move, int worth) {
        if (worth > bestWorth) best = move, bestWorth = worth;
    });
    return best;
}

// Chooses evenly without storing the moves, if Below is even: the k-th replaces the chosen one
// with a chance of 1 in k. Of three, the first stays with 1/2 * 2/3 = 1/3.
MoveFinder::Move MoveFinder::FindAny(const M3Board& board, Random& random) {
    Move chosen;
    int count = 0;
    ForMoves(board, [&](const Move& move, int) {
        if (random.Below(++count) == 0) chosen = move;
    });
    return chosen;
}

int MoveFinder::RateSwap(const M3Board& board, int from, int to) {
    Cell &a = cells[from], &b = cells[to];
    const auto trade = [&] {
        std::swap(a.match, b.match);
        std::swap(a.token, b.token);
        std::swap(a.bonus, b.bonus);
    };
    // Until the second trade the cells show the board after the swap: a bonus from `from` now lies
    // in b, and its partner is what came to `from`. Without trading back, the next pairs would be
    // rated on a changed board.
    trade();
    int worth = RateMatch(from) + RateMatch(to);
    if (b.bonus)
        worth += RateBonus(board, to, from);
    else if (a.bonus)
        worth += RateBonus(board, from, to);
    trade();
    worth += RatePush(from, to) + RatePush(to, from);
    // isChest isn't traded, so it still marks the old place. A step from wayOut 3 to 2 adds 20;
    // one back takes 20 off, which can rule the swap out.
    if (worth > 0 && a.isChest) worth += (a.wayOut - b.wayOut) * kGoal;
    if (worth > 0 && b.isChest) worth += (b.wayOut - a.wayOut) * kGoal;
    return worth;
}

// Some things can be pushed on their way without a match.
int MoveFinder::RatePush(int from, int to) const {
    if (!cells[from].isPushed || cells[to].isChest) return 0;
    const int nearer = cells[from].wayOut - cells[to].wayOut;
    // Straight down gives 16 whatever wayOut says, another direction 8 for each step nearer to the
    // exit.
    return to - from == width ? kUnderChest * 2 : std::max(nearer, 0) * kUnderChest;
}

// The row and the column through node count only from three alike on. Node is in both but is taken
// once, after the loop: two crossing runs of three have a length of 1 + 2 + 2 = 5, which adds (5 -
// 3) * 6 = 12.
int MoveFinder::RateMatch(int node) {
    const int match = cells[node].match;
    if (match == 0) return 0;
    const int x = node % width, y = node / width;
    int worth = 0, length = 1;
    const auto take = [&](int cell) { worth += cells[cell].clear + cells[cell].token; };
    const auto hitBeside = [&](int cell) {
        const int column = cell % width;
        if (cell >= width) worth += cells[cell - width].beside;
        if (cell + width < int(cells.size())) worth += cells[cell + width].beside;
        if (column > 0) worth += cells[cell - 1].beside;
        if (column + 1 < width) worth += cells[cell + 1].beside;
    };
    for (const bool isRow : {true, false}) {
        const int step = isRow ? 1 : width, along = isRow ? x : y, size = isRow ? width : height;
        int before = 0, after = 0;
        while (before < along && cells[node - (before + 1) * step].match == match) ++before;
        while (along + after + 1 < size && cells[node + (after + 1) * step].match == match) ++after;
        if (before + after < 2) continue;
        length += before + after;
        for (int i = -before; i <= after; ++i)
            if (i != 0) take(node + i * step), hitBeside(node + i * step);
    }
    if (length == 1) return 0;
    take(node);
    hitBeside(node);
    return worth + cells[node].near + (length - 3) * kBonusMade;
}

int MoveFinder::RateBonus(const M3Board& board, int node, int partner) {
    const M3Token& bonus = *cells[node].bonus;
    int worth = 0;
    if (bonus.bPrism) {
        if (cells[partner].match == 0) return cells[partner].bonus ? 60 : 0;
        for (const Cell& cell : cells)
            if (cell.match == cells[partner].match) worth += cell.clear + cell.token;
        // A prism has to earn more than five plain tokens: eight leave 3, four come to -1.
        return worth - 5 * kToken;
    }
    if (bonus.lLineBlast > 0) {
        for (int cell = 0; cell < int(cells.size()); ++cell)
            if (bonus.lLineBlast == 1 ? cell / width == node / width : cell % width == node % width)
                worth += Hit(cell);
        return worth;
    }
    return RateBlast(board, node, M3Board::BlastRadius(bonus.lBlast));
}

// With a radius of 1.5 the diagonal neighbours are hit, as 2 <= 2.25; with 1 they aren't. Negative
// results of NodeIndex are skipped before Hit can use them as a cell.
int MoveFinder::RateBlast(const M3Board& board, int node, double radius) {
    const int reach = int(radius), x = node % width, y = node / width;
    int worth = 0;
    for (int dy = -reach; dy <= reach; ++dy)
        for (int dx = -reach; dx <= reach; ++dx)
            if (const int cell = board.NodeIndex(x + dx, y + dy);
                cell >= 0 && dx * dx + dy * dy <= radius * radius)
                worth += Hit(cell);
    return worth;
}
