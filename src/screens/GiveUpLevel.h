// The player leaves a level that is not won: it counts as lost, and the tank comes back.
#pragma once

class WinM3Map;

void GiveUpLevel(WinM3Map* winmap);  // null: the board has gone already
