/*
 * Keeps the pointer to the current Game and the half-dark window that holds modal dialogs.
 * ModalBlocker makes that window on first need, and CloseModalBlocker closes it once its List is
 * empty.
 */
#include "game/Game.h"

#include "engine/GeoS.h"
#include "records/CDictionary.h"

Game* Game::me = nullptr;

Game::Game() : geo(*GeoS::me), lNetCode(geo.net_code) {
    me = this;
}

Game::~Game() {
    if (me == this) me = nullptr;
}

std::string Game::GetString(std::string_view sid) const {
    return geo.Dict ? geo.Dict->GetString(sid) : std::string(sid);
}

WinClick Game::Commands() {
    return [](WinG* win) {
        // Reads me at the click, so a handler that outlives the game does nothing.
        if (me) me->OnButtonClick(win);
    };
}

WinG& Game::Root() const {
    return static_cast<WinG&>(*geo.ui);
}

void Game::CloseDialog() {
    OpenModal(winDialog, false);
}

WinG& Game::ModalBlocker() {
    if (!winModalBlocker) {
        winModalBlocker = Root().NewChild<WinG>();
        winModalBlocker->bMouse = true;
        winModalBlocker->SetSize(geo.lWidth, geo.lHeight);
        winModalBlocker->SetBackColor(0x000000, 0.5);
    }
    return *winModalBlocker;
}

void Game::CloseModalBlocker() {
    if (winModalBlocker && winModalBlocker->List.empty()) CloseWin(winModalBlocker);
}
