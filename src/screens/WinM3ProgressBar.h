// How near something is to its goal: an orange line that fills a dark track.
#pragma once

#include "ui/WinG.h"

class WinM3ProgressBar : public WinG {
public:
    explicit WinM3ProgressBar(GeoS& geo);

    void Set(double part);  // 0 to 1, after the size; 0 shows the round start of the line

    std::shared_ptr<WinG> winProgressLine;
};
