// The level editor: a column of buttons over a board that keeps running. They change the level's values, load
// other levels, choose what a tap on the board does, and show the level as text. That text is the way out of
// here: saved as content/levels/<number>.txt it becomes a level of the game.
//
// Sources: WinM3Editor_buttons.cpp has the table of the buttons and what they do to the board.
#pragma once

#include <functional>
#include <span>

#include "editor/WinM3EditorPanel.h"
#include "match3/M3BoardEditor.h"

class WinM3EditorIconsList;
class WinM3EditorLevelDetector;
class WinM3EditorLevelTest;
class WinM3Map;

class WinM3Editor : public WinM3EditorPanel {
public:
    WinM3Editor(GeoS& geo, WinM3Map& winmap);  // closes before the board does

    void Init() override;
    void Update();  // the level on the board is another one
    void SetMode(int mode);
    std::string MakeLevelDataString() const;
    void StartLevelTest(bool v);

    void SetSize(double width, double height) override;
    void ProcessFrame(bool bProcessList = true) override;
    void onMouseWheel(int delta) override;

    // A mode stays in force while other buttons are on, until its own is switched off or another mode comes.
    int lEditMode = M3BoardEditor::EDIT_PLAY;
    std::shared_ptr<WinM3EditorIconsList> IconsList;             // the picker, while it is open
    std::shared_ptr<WinM3EditorLevelTest> winLevelTest;          // while the level is tested
    std::shared_ptr<WinTextField> LevelCodeMC;                   // the level's text, while it is shown
    std::shared_ptr<WinM3EditorLevelDetector> winLevelDetector;  // until its button is clicked again

private:
    struct Row;  // of the table of buttons
    static std::span<const Row> Rows();
    static const Row& RowOf(const WinM3EditorButton& button);
    void MakeButtons();
    int ValueOf(const Row& row) const;

    void OnCommand(WinM3EditorButton& button, int part) override;
    void OnNumber(WinM3EditorButton& button) override;
    void CloseBoxes() override;
    void OnIconsListClick(WinG* win);
    void OpenTokensList(bool v, std::string_view type = {});  // "" for all types
    void OpenLevelCode();
    static void EndTutorial();

    // What some buttons do in a way of their own
    void SaveLevel(bool v);
    void TestLevel(bool v);
    void CloseEditor(bool v);
    void OpenLevelDetector(bool v);
    void LoadLevel(int id);
    void SetTimeLevel(int v);
    void SetWidth(int columns);
    void SetHeight(int rows);
    void SetMapSize(int columns, int rows);
    void SetPlayTokensNum(int count);
    void SetRandomTokensNum(int count);
    void SetCloudBrush(int value);
    void PickPlayToken(int id);
    void PickRandomToken(int id);
    void ShowTeleportWay();

    std::shared_ptr<WinG> winBack;
    WinM3Map& winmap;
    M3BoardEditor& board;
    int lCurrentNodeVal = -1;  // the selected cell, as "TEST" shows it
    // Waits for the board to rest: while tokens fall there are empty cells, which a level would keep. The next
    // click takes it back.
    std::function<void()> pAtRest;
};
