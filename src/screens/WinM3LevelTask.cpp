/*
 * Shows the goals of a level on the left, three boosters on the right and the play button below.
 * The constructor builds everything that doesn't depend on the goals; SetTask then adds a row for
 * the turns and one for each goal. Boosters handle their own taps, while play and close arrive in
 * OnButtonClick, which closes the banner first in both cases.
 */
#include "screens/WinM3LevelTask.h"

#include "engine/GeoS.h"
#include "game/Game.h"
#include "screens/ScreenLook.h"
#include "screens/WinM3LevelBonusIcon.h"
#include "screens/WinM3PlayButton.h"
#include "ui/WinText.h"

WinM3LevelTask::WinM3LevelTask(GeoS& geo)
    : WinM3Banner(geo, "close_level_task"), lTaskBlockWidth(0.268 * lWidth) {
    const auto add = [&](const std::string& text, double ref_height, double ref_y) {
        auto win = NewChild<WinText>();
        win->bDropShadow = true;
        win->SetText(text, Px(ref_height));
        win->Move((lWidth - win->lWidth) / 2, Px(ref_y));
        return win;
    };
    winHeader = add(Game::me->GetString("sid_level") + " " + std::to_string(geo.lCurrentLevel), 80, 30);
    winDesc = add(Game::me->GetString("sid_select_bonus"), 60, 402);
    // Centred over the boosters' part only, not over the whole banner as add has done.
    winDesc->Move(lTaskBlockWidth + (lWidth - lTaskBlockWidth - winDesc->lWidth) / 2,
                  winDesc->y);  // under them

    winPlay = NewChild<WinM3PlayButton>();
    winPlay->SetCustomScale(1.5);
    // Lies outside the banner, 32 units below its lower edge.
    winPlay->Move((lWidth - winPlay->lWidth) / 2, lHeight + Px(32));
    winPlay->sCommand = "play_start";
    winPlay->pOnButtonClick = Bind(this, &WinM3LevelTask::OnButtonClick);

    AddBonusIcon(M3_BONUS_3, "interface/bonus_mine_s.png");
    AddBonusIcon(M3_BONUS_4, "interface/bonus_dyna_s.png");
    AddBonusIcon(M3_BONUS_5, "interface/bonus_prism_s.png");
    SetImageAlpha(0);
}

// Three equal columns beside the goals
void WinM3LevelTask::AddBonusIcon(int code, const std::string& image) {
    auto icon = NewChild<WinM3LevelBonusIcon>();
    icon->SetSize(Px(280), Px(280));
    icon->Set(code, image);
    const double column = (lWidth - lTaskBlockWidth) / 3.;
    // The list's size is the index of this column, so the icon is added to it only afterwards. If
    // the goals took 400 pixels of 1600, the columns would be 400 wide, with their centres at 600,
    // 1000 and 1400.
    icon->Move(lTaskBlockWidth + column * (BonusList.size() + 0.5) - icon->lWidth / 2., Px(110));
    BonusList.push_back(icon);
}

void WinM3LevelTask::SetTask(int turns, int id0, int num0, int id1, int num1, bool bTimeLevel) {
    // The order of the calls is the order of the rows, as AddTaskRow takes the next free one each
    // time.
    AddTaskRow(turns)->SetImage(bTimeLevel ? "interface/clocks.png" : "interface/fishka_arrows.png", false, 0,
                                true);
    SetGoalPicture(*AddTaskRow(num0), id0);
    // A count of 0, the default, means that the level has no second goal, and id1 isn't looked at.
    if (num1 > 0) SetGoalPicture(*AddTaskRow(num1), id1);
    // Repeated from the constructor, because the rows made here didn't exist when it hid the
    // banner.
    SetImageAlpha(0);
}

std::shared_ptr<WinG> WinM3LevelTask::AddTaskRow(int number) {
    auto picture = NewChild<WinG>();
    picture->SetSize(Px(110), Px(110));
    picture->SetShader("sprite_copy_a");
    picture->SetTech("font");
    // Rows start at 45, 195 and 345 units. The picture begins 130 left of the block's middle, and
    // its width of 110 plus the gap of 20 puts the number's left edge right on that middle.
    picture->Move(0.5 * lTaskBlockWidth - Px(130), Px(45 + 150 * lTaskRows++));

    auto text = NewChild<WinText>();
    text->bDropShadow = true;
    text->SetText(std::to_string(number), Px(90));
    text->Move(picture->x + picture->lWidth + Px(20), picture->y + (picture->lHeight - text->lHeight) / 2);
    return picture;
}

void WinM3LevelTask::Update() {
    // Reads the counts again, so it has to be called when a purchase has changed them while the
    // banner exists.
    for (const auto& icon : BonusList) icon->Update();
}

void WinM3LevelTask::OnButtonClick(WinG* win) {
    Game& game = *Game::me;
    game.OpenLevelTask(false);
    // The game gets the button itself and starts the level by its command; any other button ends
    // play mode and restarts the idle time.
    if (win->sCommand == "play_start") return game.OnButtonClick(win);
    geo.bPlayMode = false;
    game.ResetIdleTime();
}
