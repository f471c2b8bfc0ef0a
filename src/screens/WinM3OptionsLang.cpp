/*
 * Makes one button per entry of kLanguages, with the language id as its command, and turns a tap
 * into a change of language. OnButtonClick hands the id to GeoS and to the server client; the
 * game's own reaction is in OnDictLoaded, which runs as the callback of the load or by a direct
 * call.
 */
#include "screens/WinM3OptionsLang.h"

#include "engine/GeoS.h"
#include "game/Game.h"
#include "server/IServer.h"

namespace {
constexpr struct {
    const char *label, *id;
} kLanguages[] = {
    {"English", "en"},   {"Deutsch", "de"}, {"Français", "fr"}, {"Español", "es"},
    {"Português", "pt"}, {"Italian", "it"}, {"Русский", "ru"},  {"Polski", "pl"},
};

// The texts are there. The dialog may have been closed meanwhile.
void OnDictLoaded() {
    Game& game = *Game::me;
    game.Update();
    if (game.winmap) {
        game.OnMessageClosed();   // the tutorial of a level goes on in the new language
    } else if (game.bTutorial) {  // that of the tank starts again
        game.SetTutorialState();
        game.MessageBox();
        game.ClosePopups();
        game.SetTutorialState("start");
    }
    game.TutorialEvent("event_lang_selected");
}
}  // namespace

WinM3OptionsLang::WinM3OptionsLang(GeoS& geo) : WinM3Dialog(geo, Frame::Message, 800, 1020) {
    if (Game::me->bTutorial) Move(Px(16), (geo.lHeight - lHeight) / 2.);
    for (const auto& language : kLanguages) MakeButton(language.label, language.id);
    AddCloseButton();
    Update();
}

void WinM3OptionsLang::MakeButton(const char* label, const char* lang_id) {
    auto button = AddButton(ButtonColor::Grey, lang_id, 0, 100);
    button->SetSize(lWidth - Px(300), button->lHeight);
    button->SetText(label, 0.6 * button->lHeight);
    button->SetTextColor(0xEBF2F4);
    // The list's size before push_back is the row: the first button goes to 64, the eighth to 64 +
    // 112 * 7 = 848.
    button->Move(CenterX(*button), Px(64 + 112 * ButtonsList.size()));
    ButtonsList.push_back(button);
}

void WinM3OptionsLang::Update() {
    for (const auto& button : ButtonsList) {
        button->winText->bSizeChanged = true;  // the same text, in another font
        // A copy is passed, so that the argument can't alias the text that SetText works on.
        button->SetText(std::string(button->winText->sText), 0.6 * button->lHeight);
        SetButtonFill(*button, IsCurrent(*button) ? ButtonColor::Green : ButtonColor::Grey);
    }
}

// Without an id the game speaks Russian.
bool WinM3OptionsLang::IsCurrent(const WinButton& button) const {
    return button.sCommand == (geo.sLanguageID.empty() ? "ru" : geo.sLanguageID);
}

void WinM3OptionsLang::OnButtonClick(WinG* win) {
    Game& game = *Game::me;
    if (win == winCloseButton.get()) {
        game.OpenOptionsLang(false);
        game.TutorialEvent("event_lang_selected");
        return;
    }
    const std::string lang_id = win->sCommand;
    // OnDictLoaded is then called by hand below, once the server client has the id, so that the
    // tutorial moves on all the same. While the id is empty, Russian doesn't match and is loaded
    // like a new choice.
    const bool bAlreadyThere = lang_id == geo.sLanguageID;  // then nothing will load
    if (!bAlreadyThere) geo.SetLang(lang_id, OnDictLoaded);
    if (game.DataServer) game.DataServer->SetLang(lang_id);
    if (bAlreadyThere) OnDictLoaded();
}
