// The part of the game core that leads through a level: its goals, the board with its panel, what can be
// bought on the way, and the end, won or lost.
#pragma once

#include "game/Game.h"

class LevelRoad : public virtual Game {
public:
    // --- Levels ---
    void SetLevel(int level) override;  // the next one to play
    void OpenLevel(bool v, bool bEditMode = false) override;
    void OnPlayAnswered() override;
    void OnTurnsAnswered() override;
    static bool IsTutorialLevel(int level) { return level <= 11 || level == 41; }
    bool HasLevelRecord(int level) override;
    int PickRandomLevel();
    void ReportWin();  // to the server client, once, as soon as the board has come to rest
    void ShowBoard();  // every frame: the board runs and shows exactly in play mode

    // --- Windows on the way ---
    void OpenLevelTask(bool v) override;
    void OpenLevelBuyBonus(bool v, int code = 0) override;
    void OpenLastLevel(bool v) override;
    void OpenLevelResult(bool v) override;
    void OpenNoTurns(bool v, bool bContinueLevel = false) override;
    void OpenBuyLives(bool v) override;
    void OpenBuyBonus(bool v, int code = 0) override;
    void OpenOptionsLevelExit(bool v) override;

    // --- What the board and the server client ask for ---
    const TokenDescs& GetTokenDescs() override;
    const ItemDesc* GetLevelRecord(int level) override;
    void UseBonus(int code) override;
    void AddLevelTurns(int amount) override;
    bool UpdateBonusState(int code) override;

    // For those who make levels: tells the trace which ones use any of three tokens.
    void TestLevelsToken(int id0, int id1, int id2);

    // --- Quiet music follows a level after some seconds ---
    void SetMusicTimer(bool bForceSet = false) override;
    void ProcessMusicTimer();

    int lNextRandomLevel = 0;  // drawn before a life is taken, 0 for none

private:
    void CloseBoard();
    void CloseLevelDialogs();
    void PreloadNextShopItem();

    std::unique_ptr<TokenDescs> Tokens;  // of the whole game, made for the first board
    std::shared_ptr<GTexture> LevelResultCachedNewItemTexture;
    double fMusicTimer = 0;     // seconds
    bool bWinReported = false;  // for the level on the board
};
