// A board for tests: drawn as rows of ids, played without a window, with everything it says written down.
#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "match3/M3BoardEditor.h"

// The game's own tokens, and a few kinds that levels may use one day.
const TokenDescs& TestTokens();

class TestBoard : private M3BoardListener {
public:
    using Keys = std::vector<ItemDesc::Field>;

    // Rows of ids; "." is a hole, "0" an empty cell. Keys of the level record go before the usual ones.
    explicit TestBoard(const std::string& picture, const Keys& keys = {}, uint64_t seed = 1);
    ~TestBoard();

    static ItemDesc Draw(const std::string& picture);

    void Run(double seconds);
    // Until nothing has moved for a few frames. False when that takes longer than a minute.
    bool Settle();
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
    std::string Picture() const;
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
