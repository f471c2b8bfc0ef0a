// Looks through all levels for those who make them.
#include <algorithm>

#include "engine/GeoS.h"
#include "match3/M3Board.h"
#include "platform/Log.h"
#include "screens/LevelRoad.h"

// Loads each level of DBLevelsList into a scratch board and traces the id of those whose
// TokensList holds one of the three ids. The board gets a plain listener and a copy of the
// player's state.
void LevelRoad::TestLevelsToken(int id0, int id1, int id2) {
    M3BoardListener unseen;
    PlayerState player = geo;
    M3Board board(unseen, GetTokenDescs(), geo.platform.random, player);
    for (const ItemDesc& level : DBLevelsList) {
        board.SetLevel(level.Int("id"), &level);
        if (std::ranges::any_of(board.TokensList, [&](const auto& token) {
                return token->id == id0 || token->id == id1 || token->id == id2;
            }))
            Trace("lv: " + level.Text("id"));
    }
}
