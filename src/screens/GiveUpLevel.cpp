#include "screens/GiveUpLevel.h"

#include "core/Vuda.h"
#include "engine/GeoS.h"
#include "match3_view/WinM3Map.h"
#include "server/IServer.h"

void GiveUpLevel(WinM3Map* winmap) {
    Vuda& vuda = *Vuda::me;
    GeoS& geo = vuda.geo;
    if (winmap) winmap->board.BonusUseCounter[5] = 0;  // gold counts only in a level that is won
    if (winmap && vuda.DataServer)
        vuda.DataServer->UpdateLevelResult(false, winmap->board.lLevelID, 0, winmap->GetLevelReport());
    else if (geo.lLivesNum > 0 && geo.lUnlimLivesTimeSeconds <= 0)
        --geo.lLivesNum;
    vuda.OpenMainInterface(true);
    geo.FadeMusic(nullptr, 0.5);
    vuda.SetMusicTimer(true);
}
