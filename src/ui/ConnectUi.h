// The engine loads fonts and shows the text strip without knowing the window toolkit. This hands it both; the
// start calls it once, before InitFontmap.
#pragma once

class GeoS;

void ConnectUi(GeoS& geo);
