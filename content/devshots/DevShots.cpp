/*
 * Makes the detector's pictures in two passes with one camera. First a board is rebuilt with one
 * known thing in each cell, photographed once and cut into cells; then a level is opened and taken
 * whole. The index ties the steps together: picture i shows entry i of LevelDetector::TokensDesc
 * and is saved under that entry's name.
 */
#include "devshots/DevShots.h"

#include <cstdio>
#include <filesystem>
#include <numbers>
#include <stdexcept>
#include <string>

#include "editor/LevelDetector.h"
#include "platform/Log.h"

namespace {

// A bonus breathes. Where it has several pictures, they show it at rest, small and large.
double PhaseOf(std::string_view picture) {
    constexpr double kQuarter = std::numbers::pi / 2;
    return picture == "token_rocket_v.png" ? -kQuarter : picture == "token_rocket_v_var1.png" ? kQuarter : 0;
}

}  // namespace

std::vector<Bitmap> TakeTokenPictures(BoardCamera& camera) {
    constexpr int kLevel = 1, kColumns = 8, kCell = BoardCamera::kCell;
    const auto& descs = LevelDetector::TokensDesc;
    camera.OpenLevel(kLevel);
    M3BoardEditor& board = camera.Board();
    board.map_nodes_x = kColumns;
    // Rounded up, so that a last row that isn't full still counts: 17 things in 8 columns need (17
    // + 7) / 8 = 3 rows.
    board.map_nodes_y = int(descs.size() + kColumns - 1) / kColumns;
    board.BuildMap();
    for (int node = 0; node < int(descs.size()); ++node) {
        // MakeToken may return null; then there is no phase to set, and only plate and holder are
        // asked for.
        if (M3Token* token = board.MakeToken(descs[node].dest_id, node))
            token->fBonusAnimTime = PhaseOf(descs[node].picture);
        board.MakePlate(descs[node].plate_id, node);
        board.MakeHolder(descs[node].holder_id, node);
    }
    // No time passes here, so each bonus is still in the phase set above.
    const Bitmap all = camera.TakePicture();
    std::vector<Bitmap> pictures;
    // The minus binds before the %, so both offsets are zero or negative and move the wanted cell
    // to the corner: node 11 gives -11 % 8 * 64 = -192 and -64.
    for (int node = 0; node < int(descs.size()); ++node)
        pictures.emplace_back(kCell, kCell).Copy(all, -node % kColumns * kCell, -(node / kColumns) * kCell);
    return pictures;
}

std::map<std::string, Bitmap> NameDevShots(const std::vector<Bitmap>& tokens, const Bitmap& level) {
    std::map<std::string, Bitmap> pictures = {{"devshots/lvl_1467.png", level}};
    // An entry that shares its picture name with an earlier one replaces it in the map.
    for (size_t i = 0; i < tokens.size(); ++i)
        pictures["devshots/tokens/" + std::string(LevelDetector::TokensDesc[i].picture)] = tokens[i];
    return pictures;
}

void MakeDevShots(const DataFolder& data) {
    constexpr int kLevel = 27;
    TraceInto(std::filesystem::temp_directory_path() / "makedata-trace.txt");  // not for the terminal
    BoardCamera camera(data);
    const std::vector<Bitmap> tokens = TakeTokenPictures(camera);
    // The token pictures are copies by now, so the board they came from can go.
    camera.OpenLevel(kLevel);
    const auto pictures = NameDevShots(tokens, camera.TakePicture());
    for (const auto& [name, picture] : pictures) {
        const std::filesystem::path file = data.data / name;
        std::filesystem::create_directories(file.parent_path());
        if (!picture.SavePng(file)) throw std::runtime_error("can't write " + file.string());
    }
    std::printf("%s: %zu pictures\n", (data.data / "devshots").c_str(), pictures.size());
}
