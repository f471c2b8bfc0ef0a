// Which colour comes next. It keeps the colours of a level even by counting what it has handed out, and lets
// chance alone decide for a player who keeps losing.
#pragma once

#include <array>
#include <cstdint>

class M3BoardState;
class Random;
struct PlayerState;

class M3TokenGenerator {
public:
    M3TokenGenerator(M3BoardState& board, Random& random, const PlayerState& player)
        : board(board), random(random), player(player) {}

    void DetTokensDist();        // counts anew, from what lies on the board
    int GetRandomToken();        // id of the next colour
    int GetRandomListTokenID();  // of the level's list of random tokens; 0 when it has none
    int ColoursNum() const;

private:
    bool IsPlayerStruggling();
    int ColourID(int number) const;
    bool Chance(int percent);

    M3BoardState& board;
    Random& random;
    const PlayerState& player;

    std::array<int32_t, 8> TokensDist{};  // handed out, by colour number from 1
    int32_t lExtraTokenDist = 0;
};
