// The square windows of the teams: a light panel, as large as the screen allows, and a button to close it.
#pragma once

#include "screens/WinM3Dialog.h"

class WinM3TeamWindow : public WinM3Dialog {
protected:
    explicit WinM3TeamWindow(GeoS& geo);
};
