/*
 * Settles a level left without a win and returns to the main interface; a board in edit mode costs
 * nothing.
 */
#include "screens/GiveUpLevel.h"

#include "engine/GeoS.h"
#include "game/Game.h"
#include "match3_view/WinM3Map.h"
#include "server/IServer.h"

void GiveUpLevel(WinM3Map* winmap) {
    Game& game = *Game::me;
    GeoS& geo = game.geo;
    if (winmap && winmap->board.bEditMode) return game.OpenMainInterface(true);  // nobody has lost anything
    if (winmap) winmap->board.BonusUseCounter[5] = 0;  // gold counts only in a level that is won
    // Without a board or a server client the life is taken here, but not while unlimited lives run
    // and not below 0.
    if (winmap && game.DataServer)
        game.DataServer->UpdateLevelResult(false, winmap->board.lLevelID, 0, winmap->GetLevelReport());
    else if (geo.lLivesNum > 0 && geo.lUnlimLivesTimeSeconds <= 0)
        --geo.lLivesNum;
    game.OpenMainInterface(true);
    geo.FadeMusic(nullptr, 0.5);
    game.SetMusicTimer(true);
}
