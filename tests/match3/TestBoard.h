// A board for tests: drawn as rows of ids, played without a window, with everything it says written down.
#pragma once

#include <algorithm>
#include <sstream>
#include <string>
#include <vector>

#include "SourceDir.h"
#include "db/Records.h"
#include "match3/M3BoardEditor.h"

// The game's own tokens, and a few kinds that levels may use one day.
inline const TokenDescs& TestTokens() {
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

class TestBoard : private M3BoardListener {
public:
    using Keys = std::vector<ItemDesc::Field>;

    // Rows of ids; "." is a hole, "0" an empty cell. Keys of the level record go before the usual ones.
    explicit TestBoard(const std::string& picture, const Keys& keys = {}, uint64_t seed = 1)
        : random(seed), board(*this, TestTokens(), random, player) {
        record = Draw(picture);
        record.Set("turns", "20");
        record.Set("play_tokens", "5");
        record.Set("task1", "1000");
        record.Set("task1_id", "1");
        for (const auto& [key, value] : keys) record.Set(key, value);
        board.SetLevel(12, &record);
        effects.clear();
        sounds.clear();
    }

    static ItemDesc Draw(const std::string& picture) {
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

    void Run(double seconds) {
        for (double time = 0; time < seconds - kStep / 2; time += kStep) board.Tick(kStep);
    }
    // Until nothing has moved for a few frames. False when that takes longer than a minute.
    bool Settle() {
        int quiet = 0;
        for (int frames = 0; frames < 60 * 60 && quiet < 3 && !board.bFrozen; ++frames) {
            board.Tick(kStep);
            quiet = board.IsAtRest() && !board.bJumpAnim && board.Sparks.empty() ? quiet + 1 : 0;
        }
        return quiet == 3 || board.bFrozen;
    }
    bool Swap(int node0, int node1) { return board.SwapTokens(node0, node1) && Settle(); }

    void Put(int node, int id) {
        board.DeleteToken(node, true);
        board.MakeToken(id, node);
    }

    int Id(int node) const {
        const M3Token* token = board.GetToken(node);
        return token ? token->id : 0;
    }
    int HolderId(int node) const {
        const M3Token* token = board.GetToken(node);
        return token && token->holder ? token->holder->id : 0;
    }
    std::string Picture() const {
        std::string text;
        for (size_t i = 0; i < board.map_config.size(); ++i)
            text += std::to_string(Id(int(i))) + (int(i + 1) % board.map_nodes_x ? " " : "\n");
        return text;
    }
    // Every token stands on the cell that knows it, except those in flight and their targets.
    bool IsSound() const {
        size_t linked = 0, loose = 0;
        for (size_t i = 0; i < board.map_config.size(); ++i) {
            const M3Token* token = board.map_config[i].token;
            if (token && (token->node != int(i) || token->bDelete || !board.map_config[i].bUsed))
                return false;
            linked += token != nullptr;
        }
        for (const auto& token : board.TokensList)
            loose += board.map_config[token->node].token != token.get() &&
                     (token->bEmitMode || token->bEmitModeTarget);
        return linked + loose == board.TokensList.size();
    }
    int Count(const std::vector<std::string>& list, const std::string& entry) const {
        return int(std::count(list.begin(), list.end(), entry));
    }

    static constexpr double kStep = 1.0 / 60;

    Tutorial tutorial;
    std::vector<std::string> events, effects, sounds;
    int noTurns = 0, results = 0;
    ItemDesc record;
    Random random;
    PlayerState player;
    M3BoardEditor board;

private:
    Tutorial GetTutorial() const override { return tutorial; }
    void TutorialEvent(std::string_view event) override { events.emplace_back(event); }
    int NewParticles(std::string_view id, double, double, int, int, std::string_view, double) override {
        effects.emplace_back(id);
        return 0;
    }
    void PlaySound(std::string_view file, double) override { sounds.emplace_back(file); }
    void OpenNoTurns() override {
        ++noTurns;
        board.bFrozen = true;
    }
    void OpenLevelResult() override { ++results; }
};
