/*
 * Switches two tool panels on and off, both equally wide and as high as the screen: one beside a
 * board, one for shop items. The level editor needs a board: asked to open without one, it closes.
 * The item editor can't be opened while the level editor is there.
 */
#include "editor/LevelEditor.h"

#include "editor/WinM3Editor.h"
#include "editor/WinM3ItemEditor.h"
#include "engine/GeoS.h"
#include "match3_view/WinM3Map.h"
#include "screens/WinM3PlayPanel.h"

void LevelEditor::ToggleLevelEditor() {
    geo.bPlayMode = !geo.bPlayMode;
    OpenLevel(!winmap, true);
    OpenLevelEditor(winmap != nullptr);
    UpdateInterfaceOnPlayMode();
}

void LevelEditor::CloseLevelEditor() {
    OpenShop(false);
    OpenMainInterface(true);  // closes the board, and the editor with it
}

// The panel beside the board makes room for the column of buttons.
void LevelEditor::OpenLevelEditor(bool v) {
    if (!v) geo.pOnMouseWheel = nullptr;
    if (!v || !winmap) return CloseWin(winEditor);
    if (!OpenPlain(winEditor, v, *winmap)) return;
    winpanel->Move(lPanelWidth, winpanel->y);
    winmap->PlaceBeside();
    winEditor->SetSize(lPanelWidth, geo.lHeight);
    winEditor->Init();
    winEditor->pOnButtonClick = Commands();
}

void LevelEditor::OpenItemEditor(bool v) {
    if (v && winEditor) return;
    // Only an open item editor lets go of the mouse wheel; else closing nothing would take the
    // handler away from another window.
    if (!v && winItemEditor) geo.pOnMouseWheel = nullptr;
    if (!OpenPlain(winItemEditor, v)) return;
    winItemEditor->SetBackColor(0x7FCC7F);
    winItemEditor->SetSize(lPanelWidth, geo.lHeight);
    winItemEditor->Init();
}
