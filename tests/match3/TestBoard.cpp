/*
 * Turns a drawn picture into a level record, loads it into a board and moves that board on in
 * fixed steps. The token kinds are read from the game's table once and shared by the test boards.
 * After that a test steps for a set time or until the board rests, and can read the ids back as
 * text, where a cell without a token is 0.
 */
#include "match3/TestBoard.h"

#include <sstream>

#include "SourceDir.h"
#include "db/Records.h"

const TokenDescs& TestTokens() {
    static const TokenDescs tokens = [] {
        TokenDescs descs;
        for (const ItemDesc& record : ReadTable(SourceDir() / "content/db/token.tsv")) descs.Add(record);
        const std::vector<ItemDesc::Field> kinds[] = {
            {{"id", "200"}, {"type", "blocker"}, {"static", "1"}, {"noswap", "1"}, {"parent", "9"}},
            {{"id", "201"}, {"type", "blocker"}, {"collapse_random_token", "1"}, {"break_texture", "a.png"}},
            {{"id", "202"}, {"type", "emitter"}, {"static", "1"}, {"autoemit", "1"}, {"emit_token", "37"}},
        };
        for (const auto& fields : kinds) {
            ItemDesc record;
            for (const auto& [key, value] : fields) record.Set(key, value);
            descs.Add(record);
        }
        return descs;
    }();
    return tokens;
}

TestBoard::TestBoard(const std::string& picture, const Keys& keys, uint64_t seed)
    : random(seed), board(*this, TestTokens(), random, player) {
    record = Draw(picture);
    record.Set("turns", "20");
    record.Set("play_tokens", "5");
    record.Set("task1", "1000");
    record.Set("task1_id", "1");
    for (const auto& [key, value] : keys) record.Set(key, value);
    board.SetLevel(12, &record);
    // Loading may report effects and sounds of its own; a test sees just those that come later.
    effects.clear();
    sounds.clear();
}

TestBoard::~TestBoard() = default;

ItemDesc TestBoard::Draw(const std::string& picture) {
    ItemDesc level;
    std::string map, tokens;
    int columns = 0, rows = 0;
    std::istringstream lines(picture);
    for (std::string line; std::getline(lines, line);) {
        std::istringstream cells(line);
        int count = 0;
        for (std::string cell; cells >> cell; ++count) {
            map += cell == "." ? '0' : '1';
            tokens += (cell == "." ? "0" : cell) + ",";
        }
        // Blank lines are not rows. The last row sets the width, so rows have to be equally long.
        if (count == 0) continue;
        columns = count;
        ++rows;
    }
    level.Set("nodes_x", std::to_string(columns));
    level.Set("nodes_y", std::to_string(rows));
    level.Set("map", map);
    level.Set("tokens", tokens);
    return level;
}

void TestBoard::Run(double seconds) {
    // Half a step absorbs rounding: 0.5 seconds give 30 ticks, even if the sum ends a hair below
    // 0.5.
    for (double time = 0; time < seconds - kStep / 2; time += kStep) board.Tick(kStep);
}

bool TestBoard::Settle() {
    int quiet = 0;
    // One moving frame sets the count of quiet frames back to 0. A frozen board, as OpenNoTurns
    // leaves it, ends the wait and counts as settled.
    for (int frames = 0; frames < 60 * 60 && quiet < 3 && !board.bFrozen; ++frames) {
        board.Tick(kStep);
        quiet = board.IsAtRest() && !board.bJumpAnim && board.Sparks.empty() ? quiet + 1 : 0;
    }
    return quiet == 3 || board.bFrozen;
}

std::string TestBoard::Picture() const {
    std::string text;
    for (size_t i = 0; i < board.map_config.size(); ++i)
        text += std::to_string(Id(int(i))) + (int(i + 1) % board.map_nodes_x ? " " : "\n");
    return text;
}
