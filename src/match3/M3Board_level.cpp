// From a level record to a board that is ready to play.
#include <algorithm>

#include "match3/LevelText.h"
#include "match3/M3Board.h"

namespace {

// Turns a level record into a board with its rules, goals and pieces. SetLevel checks the size,
// wipes what the former level left, then reads rules and colours, builds the grid and places
// things on it. The order matters: goal ids and types must be known before LoadPlates and
// LoadCards count toward them, and the grid must exist before anything is placed. SetGoalTotals
// then fits the totals to what was counted. Boosters come last, because they replace tokens that
// are already there.
constexpr int kMaxCount = 1000000;  // turns, coins, goals: keeps broken records from overflowing sums

// Out of range values are pulled to the nearest end: -5 gives 0 and 2000000 gives 1000000.
int ReadCount(const ItemDesc& record, std::string_view key) {
    return std::clamp(record.Int(key), 0, kMaxCount);
}

// "plate" for a goal that every plate counts toward, whatever its id.
std::string GoalType(const TokenDescs& tokens, int total, int id) {
    // A goal without a total gets an empty type, as does an id without a description.
    const TokenDesc* desc = total > 0 ? tokens.Find(id) : nullptr;
    return desc && desc->bTypeTask ? desc->sType : std::string();
}

// Calls read(cell, ...) for each complete group of a list.
template <class Read>
void ForPairs(const ItemDesc& record, std::string_view key, Read read) {
    // Five numbers give two pairs and the fifth is ignored. Adding to i, rather than subtracting
    // from the size, keeps an empty list from wrapping around to a huge unsigned bound.
    const std::vector<int> list = ReadNumbers(record.Text(key));
    for (size_t i = 0; i + 1 < list.size(); i += 2) read(list[i], list[i + 1]);
}

// Works like ForPairs in steps of three: seven numbers give two calls and the last one is dropped.
template <class Read>
void ForTriples(const ItemDesc& record, std::string_view key, Read read) {
    const std::vector<int> list = ReadNumbers(record.Text(key));
    for (size_t i = 0; i + 2 < list.size(); i += 3) read(list[i], list[i + 1], list[i + 2]);
}

}  // namespace

bool M3Board::SetLevel(int id, const ItemDesc* record) {
    lLevelID = id;
    const int nodes_x = record ? record->Int("nodes_x") : 0, nodes_y = record ? record->Int("nodes_y") : 0;
    // A null record has size 0 and ends here too, so the code below can use the pointer freely.
    // The former board is still whole at this point, because nothing has been cleared yet.
    if (nodes_x < 1 || nodes_x > kMaxEdge || nodes_y < 1 || nodes_y > kMaxEdge) return false;
    ClearLists();
    ResetCounters();
    map_nodes_x = nodes_x;
    map_nodes_y = nodes_y;

    LoadRules(*record);
    LoadColours(*record);
    ShowGoals();
    LoadMap(*record);
    const auto plates = LoadPlates(*record);
    ForPairs(*record, "objects", [&](int node, int object) { MakeObject(object, node); });
    const auto cards = LoadCards(*record);
    LoadSigns(*record);
    const int gold = LoadTokens(*record);
    // Has to wait for the tokens, since the amount of gold is known only after LoadTokens.
    SetGoalTotals(plates, cards, gold);
    DetDropLine();
    // MakeHolder needs a token to cover and makes nothing on an empty cell, so covers follow the
    // tokens.
    ForPairs(*record, "holders", [&](int node, int holder) { MakeHolder(holder, node); });
    listener.DetGroundCodes();
    generator.DetTokensDist();

    bLevelLoaded = true;
    if (!bEditMode) ProcessLevelAutoBonuses();
    return true;
}

// Ends everything that was under way, too: it would hit the new board.
void M3Board::ClearLists() {
    ReleaseTokens();
    PlatesList.clear();
    CardsList.clear();
    ObjectsList.clear();
    // The cells hold plain pointers into the lists that were just emptied, and these must not
    // outlive their targets.
    for (M3Node& cell : map_config) {
        cell.plate = nullptr;
        cell.card = nullptr;
        cell.mobj = nullptr;
    }
    BlastList.clear();
    Sparks.clear();
    ToolsInFlight.clear();
    PrismRays.clear();
    prism_ray = 0;
    bSwapInProgress = bBackSwap = false;
    lSelectedNode = lMoveHostNode = lClickNode = -1;
    ResetHelp();
}

void M3Board::ResetCounters() {
    fTime = 0;
    lCurrentFrame = 0;
    lSpecialTimer = 0;
    lTurnsBuyNum = 0;
    lTransformNodesNum = 0;
    lDropLineY = 0;
    fSparkTimeDelay = fUnrestTime = 0;
    lPrismDropNum = lShufflesOnTurn = lNeedGrassGen = lUnsettledTurns = 0;
    bGrassCollapsed = bNeedProcessStray = bNeedProcessFloatup = bNeedProcessAutoemit =
        bNeedProcessChildsOnTurn = false;
    bUsePlayTokensList = false;
    PlayTokensList.clear();
    // LoadColours only appends to this list, so entries of the former level would stay without
    // this.
    RandomTokensList.clear();
    lRandomTokensNum = 0;
    BonusUseCounter.fill(0);
    AchievEventsCounter.fill(0);
    player.lCurrentLevelPremSpent = 0;
}

void M3Board::LoadRules(const ItemDesc& record) {
    // A record without coins keeps the value that was set before.
    if (record.Has("coins")) lLevelDefaultCoinsNum = ReadCount(record, "coins");
    bTimeLevel = record.Int("time_level") == 1;
    bFirstMove = false;
    lLevelDefaultTurnsNum = lTurnsNum = lTransformProcessTurn = ReadCount(record, "turns");

    lLevelDefaultTask1Num = ReadCount(record, "task1");
    lLevelTask1TokenID = record.Int("task1_id");
    // GoalType needs both the total and the id, so they are read first.
    sTypeTask1 = GoalType(tokens, lLevelDefaultTask1Num, lLevelTask1TokenID);
    lLevelDefaultTask2Num = ReadCount(record, "task2");
    lLevelTask2TokenID = record.Int("task2_id");
    sTypeTask2 = GoalType(tokens, lLevelDefaultTask2Num, lLevelTask2TokenID);
    lLevelTask1Num = lLevelTask2Num = 0;

    lItemDropTokenID = record.Int("item_drop_id");
    lItemDropRule = ReadCount(record, "item_drop_rule");
    lItemDropCounter = lItemDropCurentNum = 0;
    bNeedItemDrop = false;
    lExtraTokenID = record.Int("extra_token_id");
    lExtraTokenVal = ReadCount(record, "extra_token_val");
}

void M3Board::LoadColours(const ItemDesc& record) {
    lUsedTokensNum = record.Has("play_tokens") ? record.Int("play_tokens") : lUsedTokensNumMax;
    // The default is 1, 2, 3 and so on, and the list then overwrites it from the front. With five
    // play tokens, a list of 7 and 8 gives 7, 8, 3, 4, 5, while a list of six numbers replaces all
    // five, adds one and raises lUsedTokensNum to 6.
    FillPlayTokensList(lUsedTokensNum);
    bUsePlayTokensList = record.Has("play_tokens_list");
    const std::vector<int> colours = ReadNumbers(record.Text("play_tokens_list"));
    for (size_t i = 0; i < colours.size(); ++i) {
        if (i < PlayTokensList.size()) {
            PlayTokensList[i] = colours[i];
        } else {
            PlayTokensList.push_back(colours[i]);
            lUsedTokensNum = int(PlayTokensList.size());
        }
    }

    lRandomTokensNum = record.Int("random_tokens");
    if (lRandomTokensNum <= 0) return;
    for (const int id : ReadNumbers(record.Text("random_tokens_list")))
        RandomTokensList.push_back({.id = id, .count = 0});
}

void M3Board::FillPlayTokensList(int count) {
    // A negative count gives an empty list, and a huge one stops at kMaxListSize.
    PlayTokensList.resize(std::clamp(count, 0, kMaxListSize));
    for (size_t i = 0; i < PlayTokensList.size(); ++i) PlayTokensList[i] = int(i) + 1;
}

void M3Board::ShowGoals() {
    listener.SetTurns(lTurnsNum, bTimeLevel);
    listener.SetTaskIcon(1, lLevelTask1TokenID);
    listener.SetTaskIcon(2, lLevelTask2TokenID);
    listener.SetTaskProgress(1, 0, lLevelDefaultTask1Num);
    listener.SetTaskProgress(2, 0, lLevelDefaultTask2Num);
}

void M3Board::LoadMap(const ItemDesc& record) {
    const std::string& map = record.Text("map");
    MakeGrid();
    // Any character but '0' makes a cell usable. A map text that is too short leaves the remaining
    // cells as M3Node sets them up, and surplus characters are ignored.
    for (size_t i = 0; i < map_config.size() && i < map.size(); ++i) map_config[i].bUsed = map[i] != '0';
    CountNodes();
    listener.OnMapChanged();
}

void M3Board::MakeGrid() {
    // Assigning new cells drops all signs and links of the old ones, so this must come before
    // anything is placed.
    map_config.assign(size_t(map_nodes_x) * map_nodes_y, M3Node());
    for (size_t i = 0; i < map_config.size(); ++i) {
        // Cells are stored row by row: on a board 8 wide, index 19 is column 3 in row 2.
        map_config[i].node_x = int(i) % map_nodes_x;
        map_config[i].node_y = int(i) / map_nodes_x;
    }
    ScoreNodes.reserve(map_config.size());
    SetNodeSize(node_size);
}

// The loop goes upward, so the last used cell it meets gives max_node_index. Both values stay 0 on
// a map of holes.
void M3Board::CountNodes() {
    map_nodes_num = max_node_index = 0;
    for (size_t i = 0; i < map_config.size(); ++i)
        if (map_config[i].bUsed) ++map_nodes_num, max_node_index = int(i);
}

void M3Board::DetDropLine() {
    const auto first =
        std::find_if(map_config.begin(), map_config.end(), [](const M3Node& cell) { return cell.bUsed; });
    // Thanks to the storage by rows, the first used cell lies in the topmost used row. Without one
    // the line is set to map_nodes_y, just past the last row.
    lDropLineY = first == map_config.end() ? map_nodes_y : first->node_y;
}

M3Board::GoalCounts M3Board::LoadPlates(const ItemDesc& record) {
    GoalCounts counts{};
    ForPairs(record, "plates", [&](int node, int id) {
        // Only the first plate of a cell is taken, so a node listed twice can't raise the goal
        // above what lies there.
        if (!IsInside(node) || map_config[node].plate) return;
        MakePlate(id, node);
        const bool bPlate = id == TOKEN_PLATE || id == TOKEN_DOUBLE_PLATE;
        // A double plate counts once for each layer: three double plates and two single ones make
        // 8 for a goal on all plates.
        const int layers = id == TOKEN_DOUBLE_PLATE ? 2 : 1;
        if (id == lLevelTask1TokenID || (bPlate && sTypeTask1 == "plate")) counts[0] += layers;
        if (id == lLevelTask2TokenID || (bPlate && sTypeTask2 == "plate")) counts[1] += layers;
    });
    return counts;
}

// A card that finds no room counts all the same.
M3Board::GoalCounts M3Board::LoadCards(const ItemDesc& record) {
    GoalCounts counts{};
    if (!record.Has("cards") || record.Text("cards") == ";") return counts;
    lCardID = record.Int("card_id");
    ForPairs(record, "cards", [&](int node, int size_code) {
        // The tens are the width and the units the height: 23 is two wide and three high. Codes
        // such as 20 or 3 have a side of zero and are skipped.
        if (!IsInside(node) || size_code / 10 < 1 || size_code % 10 < 1) return;
        MakeCard(0, node, size_code);
        counts[0] += lLevelTask1TokenID == lCardID;
        counts[1] += lLevelTask2TokenID == lCardID;
    });
    return counts;
}

void M3Board::LoadSigns(const ItemDesc& record) {
    for (const int node : ReadNumbers(record.Text("exits"))) SetExit(node);
    for (const int node : ReadNumbers(record.Text("transform_nodes"))) {
        SetTransformNode(node);
        // Adds one only for a node on the board, so stray numbers don't raise the count.
        lTransformNodesNum += IsInside(node);
    }
    ForPairs(record, "cloud_nodes", [&](int node, int value) { SetCloudNode(node, value); });
    ForTriples(record, "teleports", [&](int index, int exit, int enter) { SetTeleport(index, exit, enter); });
    for (const int node : ReadNumbers(record.Text("drop_nodes"))) SetDropNode(node);
    ForTriples(record, "bars_nodes", [&](int node, int left, int top) { SetBar(node, left == 1, top == 1); });
}

// Returns how many pieces of gold were placed, bare or in a crust.
int M3Board::LoadTokens(const ItemDesc& record) {
    const bool bListed = record.Has("tokens");
    const std::vector<int> list = ReadNumbers(record.Text("tokens"));
    int gold = 0;
    for (size_t i = 0; i < map_config.size(); ++i) {
        if (!map_config[i].IsFillable()) continue;
        // Without a list each fillable cell gets a random colour, counted from 1. With a list, a
        // cell past its end gets 0 and stays empty.
        const int id = !bListed ? 1 + random.Below(generator.ColoursNum()) : i < list.size() ? list[i] : 0;
        if (id <= 0) continue;
        MakeToken(id, int(i));
        gold += bListed && (id == TOKEN_GOLD || id == TOKEN_CRUSTED_GOLD);
    }
    // Counted on the finished tokens and not on the list, because a composite id may have become
    // one of its components.
    if (lItemDropRule > 0 && lItemDropTokenID > 0)
        for (const auto& token : TokensList) lItemDropCurentNum += token->id == lItemDropTokenID;
    return gold;
}

// What lies on the board goes before the totals of the record.
void M3Board::SetGoalTotals(const GoalCounts& plates, const GoalCounts& cards, int gold) {
    const auto set = [&](int goal, int id, int32_t& total) {
        const int before = total;
        // Later lines win: cards replace a count of plates, and gold can only lower the total. A
        // record total of 10 with 6 plate layers becomes 6; a gold goal of 5 with 3 pieces on the
        // board becomes 3.
        if (plates[goal - 1] > 0) total = plates[goal - 1];
        if (cards[goal - 1] > 0) total = cards[goal - 1];
        if (id == TOKEN_GOLD) total = std::min(total, gold);
        // ShowGoals has already announced the totals of the record, so only a change is sent.
        if (total != before) listener.SetTaskProgress(goal, 0, total);
    };
    set(1, lLevelTask1TokenID, lLevelDefaultTask1Num);
    set(2, lLevelTask2TokenID, lLevelDefaultTask2Num);
}

// Boosters chosen before the level. Each choice holds for one level.
void M3Board::ProcessLevelAutoBonuses() {
    constexpr std::pair<M3Bonus, int> kBoosters[] = {
        {M3_BONUS_3, TOKEN_MINE}, {M3_BONUS_4, TOKEN_DYNAMITE}, {M3_BONUS_5, TOKEN_PRISM}};
    for (const auto& [bonus_code, token_id] : kBoosters) {
        if (player.BonusAutoUse[bonus_code]) ProcessLevelAutoBonus(bonus_code, token_id);
        player.BonusAutoUse[bonus_code] = false;
    }
}

void M3Board::ProcessLevelAutoBonus(int bonus_code, int token_id) {
    if (player.BonusNum[bonus_code] <= 0) return;
    // Candidates are playable tokens without a cover that don't turn random on collapse; one of
    // them gives up its cell to the booster.
    TargetTokens.clear();
    for (const auto& token : TokensList)
        if (token->bPlay && !token->holder && !token->bRandomTokenOnCollapse)
            TargetTokens.push_back(token.get());
    int node = -1;
    if (!TargetTokens.empty()) {
        M3Token* token = TargetTokens[random.Below(int(TargetTokens.size()))];
        // The node is noted before the token is deleted, since the token can't be relied on
        // afterwards.
        node = token->node;
        DeleteTokenX(token);
    } else {
        // With no token to replace, the booster goes into an empty cell. If there is none either,
        // it isn't spent.
        std::vector<int> empty;
        for (size_t i = 0; i < map_config.size(); ++i)
            if (map_config[i].IsFillable()) empty.push_back(int(i));
        if (empty.empty()) return;
        node = empty[random.Below(int(empty.size()))];
    }
    // The stock is charged only once the piece really exists.
    if (MakeToken(token_id, node)) SpendBonus(bonus_code);
}

// Starts the goals, turns and prism charge over without reading the record again; the pieces on
// the board are left as they are.
void M3Board::LevelTestRestart() {
    lTurnsNum = lTransformProcessTurn = lLevelDefaultTurnsNum;
    lLevelTask1Num = lLevelTask2Num = 0;
    // The editor may have changed the goals.
    sTypeTask1 = GoalType(tokens, lLevelDefaultTask1Num, lLevelTask1TokenID);
    sTypeTask2 = GoalType(tokens, lLevelDefaultTask2Num, lLevelTask2TokenID);
    lPrismCharge = 0;
    bLevelComplete = bEditModeLevelFailed = false;
    listener.ClearChecks();
    ShowGoals();
    listener.SetCharge(0);
}

bool M3Board::IsLevelWithExtraTurns() const {
    // Tokens that are yet to drop count through their description, but only if both the id and the
    // rule are set.
    const TokenDesc* item =
        lItemDropTokenID > 0 && lItemDropRule > 0 ? tokens.Find(lItemDropTokenID) : nullptr;
    if (item && item->kind.lExtraTurnOnCollapse > 0) return true;
    return std::any_of(TokensList.begin(), TokensList.end(),
                       [](const auto& token) { return token->lExtraTurnOnCollapse > 0; });
}
