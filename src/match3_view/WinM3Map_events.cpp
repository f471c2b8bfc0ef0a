// What the board tells becomes effects, sounds and figures on the panel.
#include <algorithm>
#include <string>

#include "engine/GeoS.h"
#include "match3_view/M3Ground.h"
#include "match3_view/WinM3Map.h"

// Returns a number for MoveParticles to find the effect by later. The place is given relative to
// the panel and has to be set before Set, which takes the start and the end of the way from it.
// The cell size goes in as reference pixels, because Set multiplies it by the screen scale itself.
int WinM3Map::NewParticles(std::string_view id, double x, double y, int param0, int param1,
                           std::string_view file, double scale) {
    WinM3Particles& effect = ParticlesList.emplace_back();
    effect.number = ++lLastParticles;
    effect.x = screen_pos.x + x, effect.y = screen_pos.y + y;
    effect.Set(
        geo, looks, id,
        {.param0 = param0, .param1 = param1, .file = file, .cell = double(lNodeRefSize), .scale = scale});
    return effect.number;
}

// False when no effect in the list has this number. Otherwise Move puts both ends of the way on
// the new place, so the effect no longer travels in its present stage.
bool WinM3Map::MoveParticles(int number, double x, double y) {
    const auto found = std::ranges::find(ParticlesList, number, &WinM3Particles::number);
    if (found == ParticlesList.end()) return false;
    found->Move(screen_pos.x + x, screen_pos.y + y);
    return true;
}

void WinM3Map::PlaySound(std::string_view file, double volume) {
    geo.PlaySound(file, 0, volume);
}

void WinM3Map::FadeMusic(double seconds) {
    geo.FadeMusic(nullptr, seconds);
}

void WinM3Map::LoadTexture(std::string_view file) {
    geo.KeepTexture(std::string(file));
}

void WinM3Map::OnMapChanged() {
    FitNodeSize();
    background.BuildMapBuffers(board);
    // In pixels: 9 columns with a node size of 64 make the panel 576 wide.
    SetSize(board.map_nodes_x * board.node_size, board.map_nodes_y * board.node_size);
}

void WinM3Map::OnObjectMade(M3Object& object) {
    object.BackTexture = geo.LoadTexture(std::string(object.sBackImage), true);
    object.FrontTexture = geo.LoadTexture(std::string(object.sFrontImage), true);
}

void WinM3Map::DetGroundCodes() {
    // Without the leading colons the name would find the member of the same name, which takes a
    // token alone, and the call would not compile.
    for (const auto& token : board.TokensList) ::DetGroundUV(board, *token);
}

void WinM3Map::DetGroundUV(M3Token& token) {
    ::DetGroundUV(board, token);
}

void WinM3Map::OpenLevelResult() {
    // The handler gets nothing but the panel, so the command has to stand in it before the call.
    sCommand = "open_level_result";
    pOnButtonClick(this);
}

// --- The panel

void WinM3Map::SetTurns(int turns, bool bTimeLevel) {
    // The board may run without a panel: here and in the methods below the call is then dropped.
    if (winpanel) winpanel->SetTurns(turns, bTimeLevel);
}

void WinM3Map::SetTaskIcon(int goal, int token_id) {
    if (!winpanel) return;
    // Every goal other than 1 goes to the second place.
    goal == 1 ? winpanel->SetTaskIcon1(token_id) : winpanel->SetTaskIcon2(token_id);
}

void WinM3Map::SetTaskProgress(int goal, int progress, int total) {
    if (!winpanel) return;
    goal == 1 ? winpanel->SetTaskProgress1(progress, total) : winpanel->SetTaskProgress2(progress, total);
}

void WinM3Map::ClearChecks() {
    if (winpanel) winpanel->ClearChecks();
}

void WinM3Map::SetCharge(double part) {
    if (winpanel) winpanel->SetCharge(part);
}

void WinM3Map::SetChargeGlow() {
    if (winpanel) winpanel->SetChargeGlow();
}

void WinM3Map::SelectBonus(int code) {
    if (winpanel) winpanel->SelectBonus(code);
}

void WinM3Map::UpdateBonusState(int code) {
    if (winpanel) winpanel->UpdateBonusState(code);
}
