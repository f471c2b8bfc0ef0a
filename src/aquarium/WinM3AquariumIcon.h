// A tank on the tank map: with its stars, or a lock.
#pragma once

#include <functional>
#include <vector>

#include "ui/WinG.h"

class WinM3StarIcon;

class WinM3AquariumIcon : public WinG {
public:
    explicit WinM3AquariumIcon(GeoS& geo);

    void Set(int tank);
    void SetActive(bool v);  // a ring around it

    void ProcessClick(int x, int y) override;
    void onMouseMove(int x, int y) override;

    std::function<void(int tank)> pMouseMoveNotify;
    std::shared_ptr<WinG> winLock, winSelect;
    std::vector<std::shared_ptr<WinM3StarIcon>> StartList;
};
