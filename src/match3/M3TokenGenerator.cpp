/*
 * Picks token ids by drawing at random and then leaning towards the rarest. DetTokensDist fills
 * the counts from the board, and GetRandomToken keeps them up to date as it hands out colours. The
 * level's list of random tokens carries its own counts and is balanced in the same way.
 */
#include "match3/M3TokenGenerator.h"

#include <algorithm>

#include "base/Random.h"
#include "engine/PlayerState.h"
#include "match3/M3BoardState.h"

// A level's own count may lie outside what can be told apart.
int M3TokenGenerator::ColoursNum() const {
    // Slot 0 of the eight is unused, so 9 colours become 7 and 0 becomes 1.
    return std::clamp(board.lUsedTokensNum, 1, int(TokensDist.size()) - 1);
}

int M3TokenGenerator::ColourID(int number) const {
    // Numbers beyond the end of the list stand for themselves as ids.
    const bool bListed = board.bUsePlayTokensList && number <= int(board.PlayTokensList.size());
    return bListed ? board.PlayTokensList[number - 1] : number;
}

void M3TokenGenerator::DetTokensDist() {
    TokensDist.fill(0);
    lExtraTokenDist = 0;
    for (const auto& token : board.TokensList) {
        if (token->bDelete || token->bCollapseMode || !token->bPlay) continue;
        if (board.lExtraTokenID > 0 && token->id == board.lExtraTokenID) {
            ++lExtraTokenDist;
            continue;
        }
        for (int number = 1; number < int(TokensDist.size()); ++number)
            if (ColourID(number) == token->id) {
                ++TokensDist[number];
                break;
            }
    }
}

int M3TokenGenerator::GetRandomToken() {
    int number = 1 + random.Below(ColoursNum());
    // This way out leaves TokensDist untouched.
    if (board.lExtraTokenID <= 0 && IsPlayerStruggling()) return ColourID(number);

    const auto first = TokensDist.begin() + 1;
    const int rarest = int(std::min_element(first, first + ColoursNum()) - TokensDist.begin());
    if (board.lExtraTokenID > 0) {
        // With 10 of the rarest and lExtraTokenVal 50 the quota is 5; when 3 are out, the chance
        // is 2 x 20 = 40 percent.
        const int quota = int(int64_t(TokensDist[rarest]) * board.lExtraTokenVal / 100);
        if (lExtraTokenDist < quota && Chance((quota - lExtraTokenDist) * 20)) {
            ++lExtraTokenDist;
            return board.lExtraTokenID;
        }
    }
    // Each token of lead adds 20 percent: 8 against 5 gives way to the rarest at 60.
    if (number != rarest && Chance((TokensDist[number] - TokensDist[rarest]) * 20)) number = rarest;
    ++TokensDist[number];
    return ColourID(number);
}

bool M3TokenGenerator::IsPlayerStruggling() {
    if (player.lLivesNum <= 1 && player.lLooseRow >= 4) return true;
    // Drawn anew at each call, so it may change from token to token.
    if (board.lTurnsBuyNum >= 2 && random.Next() >= 0.5) return true;
    return player.lLooseRow >= 20;
}

int M3TokenGenerator::GetRandomListTokenID() {
    if (board.RandomTokensList.empty()) return 0;
    auto& drawn = board.RandomTokensList[random.Below(int(board.RandomTokensList.size()))];
    auto& rarest = *std::min_element(board.RandomTokensList.begin(), board.RandomTokensList.end(),
                                     [](const auto& a, const auto& b) { return a.count < b.count; });
    // Compares addresses, since the entries are references into the same list.
    auto& chosen = &drawn != &rarest && Chance((drawn.count - rarest.count) * 20) ? rarest : drawn;
    ++chosen.count;
    return chosen.id;
}

bool M3TokenGenerator::Chance(int percent) {
    return random.Next() * 100 < percent;
}
