// Which colour comes next. The generator keeps the colours even by counting what it has handed out, and lets
// chance alone decide for a player who keeps losing.
#include <algorithm>

#include "match3/M3Board.h"

// A level's own count may lie outside what can be told apart.
int M3Board::ColoursNum() const {
    return std::clamp(lUsedTokensNum, 1, int(TokensDist.size()) - 1);
}

int M3Board::ColourID(int number) const {
    const bool bListed = bUsePlayTokensList && number <= int(PlayTokensList.size());
    return bListed ? PlayTokensList[number - 1] : number;
}

void M3Board::DetTokensDist() {
    TokensDist.fill(0);
    lExtraTokenDist = 0;
    for (const auto& token : TokensList) {
        if (token->bDelete || token->bCollapseMode || !token->bPlay) continue;
        if (lExtraTokenID > 0 && token->id == lExtraTokenID) {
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

int M3Board::GetRandomToken() {
    int number = 1 + random.Below(ColoursNum());
    if (lExtraTokenID <= 0 && IsPlayerStruggling()) return ColourID(number);

    const auto first = TokensDist.begin() + 1;
    const int rarest = int(std::min_element(first, first + ColoursNum()) - TokensDist.begin());
    if (lExtraTokenID > 0) {
        const int quota = int(int64_t(TokensDist[rarest]) * lExtraTokenVal / 100);
        if (lExtraTokenDist < quota && Chance((quota - lExtraTokenDist) * 20)) {
            ++lExtraTokenDist;
            return lExtraTokenID;
        }
    }
    if (number != rarest && Chance((TokensDist[number] - TokensDist[rarest]) * 20)) number = rarest;
    ++TokensDist[number];
    return ColourID(number);
}

bool M3Board::IsPlayerStruggling() {
    if (player.lLivesNum <= 1 && player.lLooseRow >= 4) return true;
    if (lTurnsBuyNum >= 2 && random.Next() >= 0.5) return true;
    return player.lLooseRow >= 20;
}

int M3Board::GetRandomListTokenID() {
    if (RandomTokensList.empty()) return 0;
    auto& drawn = RandomTokensList[random.Below(int(RandomTokensList.size()))];
    auto& rarest = *std::min_element(RandomTokensList.begin(), RandomTokensList.end(),
                                     [](const auto& a, const auto& b) { return a.count < b.count; });
    auto& chosen = &drawn != &rarest && Chance((drawn.count - rarest.count) * 20) ? rarest : drawn;
    ++chosen.count;
    return chosen.id;
}
