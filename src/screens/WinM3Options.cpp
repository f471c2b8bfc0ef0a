/*
 * A button that folds out a grid of further ones, driven by the table kGrid. The constructor makes
 * a child for each row meant for the current net_code, Update places the children, and ShowButtons
 * shows or hides them. Taps on this button and on its children arrive in OnButtonClick, which
 * finds the row by sCommand and runs its action. The state of music and sound lives in geo, and
 * ShowButtons brings the two pictures in line with it.
 */
#include "screens/WinM3Options.h"

#include <algorithm>

#include "engine/GeoS.h"
#include "game/Game.h"
#include "server/IServer.h"
#include "ui/Fontmap.h"
#include "ui/WinButton.h"

namespace {
constexpr double fButtonRelSize = 192;

// Single bits, so that a row can name several builds: STORE | DEVELOPMENT is 5, and STORE2 gives 5
// & 2 = 0, so that build gets no such button. A new build needs a bit of its own, and ALL has to
// include it.
enum Build : unsigned { STORE = 1, STORE2 = 2, DEVELOPMENT = 4, OTHER = 8, ALL = 15 };

Build BuildOf(int net_code) {
    switch (net_code) {
        case kNetStore:
            return STORE;
        case kNetStore2:
            return STORE2;
        case kNetDevelopment:
            return DEVELOPMENT;
        default:
            // An unknown code ends here and gets the rows with OTHER: music, sound and fullscreen.
            return OTHER;
    }
}

// A button's picture, the one while it is off, and what it does, in the order of their places. No build shows
// the last ones: this button itself, a shorter sign-in, and exports for developers.
struct GridRow {
    // With 0 the row has no button in the grid, yet OnButtonClick still finds its command.
    unsigned builds;
    const char *command, *image, *image_off;
    // A plain function pointer, so the lambdas below cannot capture; what they need comes from the
    // two parameters or from Game::me.
    void (*action)(WinM3Options&, WinG* button);
};
// OnButtonClick takes the first row with a fitting command, so the two rows for "open_options_gs"
// must have the same action. Rows left out of a build leave no gap, since places are counted among
// the buttons made.
constexpr GridRow kGrid[] = {
    {ALL, "toggle_music", "interface/button_music_on.png", "interface/button_music_off.png",
     [](WinM3Options& options, WinG*) { options.ToggleMusic(); }},
    {ALL, "toggle_sound", "interface/button_sound_on.png", "interface/button_sound_off.png",
     [](WinM3Options& options, WinG*) { options.ToggleSound(); }},
    {DEVELOPMENT | OTHER, "toggle_fullscreen", "interface/button_fullscreen.png", "",
     [](WinM3Options& options, WinG*) {
         options.geo.SetFullScreen(!options.geo.platform.stage.IsFullScreen());
     }},
    {STORE | STORE2 | DEVELOPMENT, "open_options_lang", "interface/button_lang.png", "",
     [](WinM3Options&, WinG*) { Game::me->OpenOptionsLang(!Game::me->winOptionsLang); }},
    {DEVELOPMENT, "edit_level", "interface/button_editor.png", "",
     [](WinM3Options& options, WinG* button) { options.pVudaOnButtonClick(button); }},
    {STORE | DEVELOPMENT, "player_profile", "interface/button_profile.png", "",
     [](WinM3Options&, WinG*) { Game::me->OpenPlayerProfile(!Game::me->winPlayerProfile); }},
    {STORE | DEVELOPMENT, "open_options_gs", "interface/button_gpg_on.png", "",
     [](WinM3Options&, WinG*) { Game::me->OpenOptionsGS(!Game::me->winOptionsGS); }},
    {STORE2, "open_options_gs", "interface/button_agc_on.png", "",
     [](WinM3Options&, WinG*) { Game::me->OpenOptionsGS(!Game::me->winOptionsGS); }},
    {STORE | DEVELOPMENT, "leaderboard_info", "interface/button_info.png", "",
     [](WinM3Options&, WinG*) {
         Game::me->MessageBox(Game::me->GetString("sid_leaderboard_info"), "close_message_box");
     }},
    {0, "open_options", "", "",
     [](WinM3Options& options, WinG*) { options.ShowButtons(!options.bShowButtons); }},
    {0, "toggle_gpg", "", "", [](WinM3Options&, WinG*) { Game::me->ConnectGameServices(true); }},
    {0, "export_db_xml", "", "", [](WinM3Options&, WinG*) { Game::me->SaveDB(Game::me->ExportDB()); }},
    {0, "export_font_image", "", "",
     [](WinM3Options& options, WinG*) {
         if (options.geo.fm) options.geo.fm->ExportImage(options.geo.platform.storage);
     }},
    {0, "export_font_layout", "", "",
     [](WinM3Options& options, WinG*) {
         if (options.geo.fm) options.geo.fm->ExportFontLayout(options.geo.platform.storage);
     }},
};
}  // namespace

WinM3Options::WinM3Options(GeoS& geo) : WinG(geo) {
    bMouse = true;
    sCommand = "open_options";
    // This button uses the same handler as its children: ProcessClick calls it, and the row
    // "open_options" folds the grid in or out.
    pOnButtonClick = Bind(this, &WinM3Options::OnButtonClick);
    SetTech("font");
    SetImage("interface/button_options.png");
    for (const auto& button : kGrid)
        if (button.builds & BuildOf(geo.net_code)) AddButton(button.command, button.image, button.image_off);
    Update();
    // Starts folded, and gives the music and sound buttons the picture that fits the present
    // state.
    ShowButtons(false);
}

void WinM3Options::AddButton(const std::string& command, const std::string& image,
                             const std::string& image_off) {
    auto button = NewChild<WinButton>();
    button->sCommand = command;
    button->pOnButtonClick = Bind(this, &WinM3Options::OnButtonClick);
    button->SetImage(image_off);  // kept in memory, so that a tap shows it at once
    button->SetImage(image);
    ButtonsList.push_back(button);
}

// Two columns that grow upwards, the first one above this button.
void WinM3Options::Update() {
    lButtonSize = int(Px(fButtonRelSize) * 0.5);
    SetSize(lButtonSize, lButtonSize);
    const double step = lButtonSize + Px(8);
    for (int i = 0; i < int(ButtonsList.size()); ++i) {
        ButtonsList[i]->SetSize(lButtonSize, lButtonSize);
        ButtonsList[i]->SetClickAnimation(true, 0, Px(4));
        // With a size of 96 and a step of 104 the first four go to (0, -104), (-104, -104), (0,
        // -208) and (-104, -208). i / 2 is a whole division, so two neighbours share a row.
        ButtonsList[i]->Move(-(i % 2) * step, -(i / 2 + 1) * step);
    }
}

void WinM3Options::ShowButtons(bool v) {
    bShowButtons = v;
    for (const auto& button : ButtonsList) {
        // Both flags change together, so that a hidden button takes no taps.
        button->bVisible = button->bMouse = v;
        if (button->sCommand == "toggle_music") ShowSwitch(*button, geo.bMusic);
        if (button->sCommand == "toggle_sound") ShowSwitch(*button, geo.bSound);
    }
}

void WinM3Options::ShowSwitch(WinButton& button, bool v) {
    // The string is compared with the text of each command, not with its address. The result is
    // used without a check for the end, so call this only for a command that the table has.
    const auto row = std::ranges::find(kGrid, button.sCommand, &GridRow::command);
    button.SetImage(v ? row->image : row->image_off);
}

void WinM3Options::ProcessClick(int, int) {
    pOnButtonClick(this);
}

void WinM3Options::OnButtonClick(WinG* win) {
    // During the tutorial no command from the table runs, not even the one that opens the grid.
    if (Game::me->bTutorial) return;
    for (const GridRow& row : kGrid)
        if (win->sCommand == row.command) return row.action(*this, win);
}

void WinM3Options::ToggleMusic() {
    // Comes first, because the picture, the server's option and the timer below go by geo.bMusic
    // as it is afterwards.
    geo.MusicOn(!geo.bMusic);
    // Called with the present value, so nothing folds; it only renews the pictures of the
    // switches.
    ShowButtons(bShowButtons);
    // The option says that music is off, hence the negation.
    if (Game::me->DataServer) Game::me->DataServer->SetOptions(OPTIONS_MUSIC_OFF, !geo.bMusic);
    if (geo.bMusic) Game::me->SetMusicTimer();
}

void WinM3Options::ToggleSound() {
    // The same order as in ToggleMusic: switch first, then picture and server follow geo.bSound.
    geo.SoundOn(!geo.bSound);
    ShowButtons(bShowButtons);
    if (Game::me->DataServer) Game::me->DataServer->SetOptions(OPTIONS_SOUND_OFF, !geo.bSound);
}
