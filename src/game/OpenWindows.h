// Every window that can be open, one of each kind: its field is set exactly while it is. They are opened and
// closed by the open operations of Game; anybody may look whether one is there.
#pragma once

#include <memory>

class AquaShop;
class WinG;
class WinM3Achievements;
class WinM3Aquariums;
class WinM3AreaShade;
class WinM3BuyBonus;
class WinM3BuyLives;
class WinM3DailyGift2;
class WinM3EditDecor;
class WinM3EditFish;
class WinM3Editor;
class WinM3Event;
class WinM3ItemEditor;
class WinM3LastLevel;
class WinM3Leaderboard;
class WinM3LevelBuyBonus;
class WinM3LevelResult;
class WinM3LevelTask;
class WinM3Loader;
class WinM3Map;
class WinM3Message;
class WinM3Message2B;
class WinM3News;
class WinM3NoTurns;
class WinM3OptionsFB;
class WinM3OptionsGS;
class WinM3OptionsLang;
class WinM3OptionsLevelExit;
class WinM3OptionsX;
class WinM3PlayPanel;
class WinM3PlayerProfile;
class WinM3ProfileIconSelector;
class WinM3Sell;
class WinM3ServerSync;
class WinM3ShopBuy;
class WinM3Social;
class WinM3TeamInfo;
class WinM3TeamMailbox;
class WinM3Teams;
class WinM3Tutorial;
class WinM3TutorialArrow;

struct OpenWindows {
    std::shared_ptr<WinM3Loader> winLoader;
    std::shared_ptr<WinM3Message> winMessage;
    std::shared_ptr<WinM3Message2B> winMessage2B;
    std::shared_ptr<WinG> winModalBlocker;  // under every modal dialog
    std::shared_ptr<WinG> winDialog;        // of any class that has no field of its own

    // A level
    std::shared_ptr<WinM3Map> winmap;  // its board
    std::shared_ptr<WinM3PlayPanel> winpanel;
    std::shared_ptr<WinM3LevelTask> winLevelTask;
    std::shared_ptr<WinM3LevelBuyBonus> winLevelBuyBonus;
    std::shared_ptr<WinM3LastLevel> winLastLevel;
    std::shared_ptr<WinM3LevelResult> winLevelResult;
    std::shared_ptr<WinM3NoTurns> winNoTurns;
    std::shared_ptr<WinM3BuyLives> winBuyLives;
    std::shared_ptr<WinM3BuyBonus> winBuyBonus;
    std::shared_ptr<WinM3OptionsLevelExit> winOptionsLevelExit;

    // The tank
    std::shared_ptr<AquaShop> winShop;
    std::shared_ptr<WinM3ShopBuy> winShopBuy;
    std::shared_ptr<WinM3Sell> winSell;
    std::shared_ptr<WinM3Aquariums> winAquariums;
    std::shared_ptr<WinM3EditDecor> winEditDecor;
    std::shared_ptr<WinM3EditFish> winEditFish;

    // The player among others
    std::shared_ptr<WinM3Achievements> winAchiev;
    std::shared_ptr<WinM3Leaderboard> winLeaderboard;
    std::shared_ptr<WinM3PlayerProfile> winPlayerProfile;
    std::shared_ptr<WinM3ProfileIconSelector> winProfileIconSelector;
    std::shared_ptr<WinM3Social> winSocial;
    std::shared_ptr<WinM3DailyGift2> winDailyGift;
    std::shared_ptr<WinM3Teams> winTeams;
    std::shared_ptr<WinM3TeamInfo> winTeamInfo;
    std::shared_ptr<WinM3TeamMailbox> winTeamMailbox;

    // News, options, signing in
    std::shared_ptr<WinM3News> winNews;
    std::shared_ptr<WinM3Event> winEvent;
    std::shared_ptr<WinM3OptionsLang> winOptionsLang;
    std::shared_ptr<WinM3OptionsX> winOptionsX;
    std::shared_ptr<WinM3OptionsGS> winOptionsGS;
    std::shared_ptr<WinM3OptionsFB> winOptionsFB;
    std::shared_ptr<WinM3ServerSync> winServerSync;

    // Tutorial and editors
    std::shared_ptr<WinM3Tutorial> winTutorial;
    std::shared_ptr<WinM3AreaShade> winAreaShade;
    std::shared_ptr<WinM3TutorialArrow> winTutorialArrow;
    std::shared_ptr<WinM3Editor> winEditor;
    std::shared_ptr<WinM3ItemEditor> winItemEditor;
};
