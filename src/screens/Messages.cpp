/*
 * Shows the loading screen, messages and the choice of language. MessageBox keeps one window for
 * its texts: a new text replaces the old one, and an empty text closes the window. MessageBox2B
 * has a window of its own and goes by its flag instead.
 */
#include "screens/Messages.h"

#include "engine/GeoS.h"
#include "screens/WinM3Loader.h"
#include "screens/WinM3Message.h"
#include "screens/WinM3Message2B.h"
#include "screens/WinM3OptionsLang.h"

void Messages::OpenLoader(bool v) {
    if (!v) {
        // Marks the loading as completed only if there was a loader to close.
        if (winLoader) bLoaderCompleted = true;
        return CloseWin(winLoader);
    }
    if (winLoader) return;
    winLoader = std::make_shared<WinM3Loader>(geo);
    winLoader->bEndOfList = true;
    geo.ui->Link(winLoader);
    winLoader->Init();
}

void Messages::MessageBox(const std::string& text, const std::string& ok_button_command, int pos_code) {
    if (text.empty()) {
        // OnMessageClosed must run only when a message really goes, not for each empty call.
        if (!winMessage) return;
        CloseWin(winMessage);
        return OnMessageClosed();
    }
    if (OpenPlain(winMessage, true, winmap.get()))
        winMessage->Init();
    else if (!bTutorial)
        winMessage->Top();  // a dialog may have opened over it
    // The window may still carry the flag and buttons of the message before, so they are reset
    // each time.
    winMessage->bGamesService = false;
    winMessage->ClearExtraButton();
    winMessage->SetText(text, ok_button_command.empty());
    // Without a command there is no OK button, and SetText above is told so too.
    if (ok_button_command.empty())
        winMessage->ClearButton();
    else
        winMessage->SetButton("OK", ok_button_command);
    winMessage->Align(pos_code);
}

void Messages::MessageBox2B(bool v, const std::string& text, const std::string& label0,
                            const std::string& command0, const std::string& label1,
                            const std::string& command1) {
    if (OpenPlain(winMessage2B, v)) winMessage2B->Set(text, label0, command0, label1, command1);
}

void Messages::OpenOptionsLang(bool v) {
    if (OpenModal(winOptionsLang, v)) winOptionsLang->Init();
}
