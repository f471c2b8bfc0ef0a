// The banner before a level: what the level asks for, and the boosters that the player may take along.
#pragma once

#include <memory>
#include <vector>

#include "screens/WinM3Banner.h"

class WinM3LevelBonusIcon;
class WinM3PlayButton;
class WinText;

class WinM3LevelTask : public WinM3Banner {
public:
    explicit WinM3LevelTask(GeoS& geo);

    // Once. An id is that of a token; turns are seconds on a timed level.
    void SetTask(int turns, int id0, int num0, int id1 = -1, int num1 = 0, bool bTimeLevel = false);
    void Update();  // the numbers of boosters owned
    void OnButtonClick(WinG* win) override;

    std::shared_ptr<WinText> winHeader, winDesc;
    std::shared_ptr<WinM3PlayButton> winPlay;
    std::vector<std::shared_ptr<WinM3LevelBonusIcon>> BonusList;  // mine, dynamite, prism

private:
    void AddBonusIcon(int code, const std::string& image);
    std::shared_ptr<WinG> AddTaskRow(int number);

    int lTaskBlockWidth;  // the left part, which lists turns and goals
    int lTaskRows = 0;
};
