/*
 * Lays out a centred row of buttons for the selected fish or decoration and sorts their commands.
 * The two derived bars add their buttons first and call Arrange last, since it sizes the bar by
 * the number of buttons.
 */
#include "aquarium/WinM3EditBar.h"

#include "aquarium/Tanks.h"
#include "engine/GeoS.h"
#include "ui/WinButton.h"

WinM3EditBar::WinM3EditBar(GeoS& geo) : WinG(geo) {
    bMouse = true;
    lRoundRect = int(Px(30));
    SetBackColor(0x000000, 0.5);
}

void WinM3EditBar::AddButton(const std::string& command, const std::string& image) {
    auto button = NewChild<WinButton>();
    button->sCommand = command;
    button->SetImage(image);
    button->pOnButtonClick = Bind(this, &WinM3EditBar::OnButtonClick);
    ButtonsList.push_back(button);
}

void WinM3EditBar::Arrange(int ref_size, int ref_gap) {
    for (size_t i = 0; i < ButtonsList.size(); ++i) {
        ButtonsList[i]->SetSize(Px(ref_size), Px(ref_size));
        ButtonsList[i]->SetClickAnimation(true, 0, Px(4));
        ButtonsList[i]->Move(double(i) * Px(ref_size + ref_gap) + Px(1), Px(4));
    }
    // The last button has no gap after it: five of 110 with gaps of 16 give 5 * 126 - 16 = 614.
    SetSize(double(ButtonsList.size()) * Px(ref_size + ref_gap) - Px(ref_gap), Px(ref_size));
    Move((geo.lWidth - lWidth) / 2., Px(16));
}

void WinM3EditBar::OnButtonClick(WinG* win) {
    // Matching the ending lets fish and decorations share these two branches. Neither passes on an
    // item, because the game core knows what is selected; resizing and flipping go on to it
    // unchanged.
    if (win->sCommand.ends_with("_store")) return Game::As<Tanks>().StoreSelected();
    if (win->sCommand.ends_with("_sell")) return Game::me->OpenSell(true);
    Game::me->OnButtonClick(win);
}

WinM3EditFish::WinM3EditFish(GeoS& geo) : WinM3EditBar(geo) {
    AddButton("fish_store", "interface/edit_store.png");
    AddButton("fish_sell", "interface/edit_sell2.png");
    Arrange(128, 0);
}

WinM3EditDecor::WinM3EditDecor(GeoS& geo) : WinM3EditBar(geo) {
    AddButton("decor_minus", "interface/edit_minus.png");
    AddButton("decor_plus", "interface/edit_plus.png");
    AddButton("decor_flip", "interface/edit_flip.png");
    AddButton("decor_store", "interface/edit_store.png");
    AddButton("decor_sell", "interface/edit_sell2.png");
    Arrange(110, 16);
}
