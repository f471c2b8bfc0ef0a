// The sea floor behind the tank map, 2048 x 1024 units, with a place for each tank.
#pragma once

class Picture;

void PaintTankMap(Picture& p);
