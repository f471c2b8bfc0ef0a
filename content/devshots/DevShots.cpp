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
    board.map_nodes_y = int(descs.size() + kColumns - 1) / kColumns;
    board.BuildMap();
    for (int node = 0; node < int(descs.size()); ++node) {
        if (M3Token* token = board.MakeToken(descs[node].dest_id, node))
            token->fBonusAnimTime = PhaseOf(descs[node].picture);
        board.MakePlate(descs[node].plate_id, node);
        board.MakeHolder(descs[node].holder_id, node);
    }
    const Bitmap all = camera.TakePicture();
    std::vector<Bitmap> pictures;
    for (int node = 0; node < int(descs.size()); ++node)
        pictures.emplace_back(kCell, kCell).Copy(all, -node % kColumns * kCell, -(node / kColumns) * kCell);
    return pictures;
}

void MakeDevShots(const DataFolder& data) {
    constexpr int kLevel = 27;
    const std::filesystem::path folder = data.data / "devshots";
    std::filesystem::create_directories(folder / "tokens");
    const auto save = [](const Bitmap& picture, const std::filesystem::path& file) {
        if (!picture.SavePng(file)) throw std::runtime_error("can't write " + file.string());
    };
    TraceInto(std::filesystem::temp_directory_path() / "makedata-trace.txt");  // not for the terminal
    BoardCamera camera(data);
    const std::vector<Bitmap> tokens = TakeTokenPictures(camera);
    for (size_t i = 0; i < tokens.size(); ++i)
        save(tokens[i], folder / "tokens" / LevelDetector::TokensDesc[i].picture);
    camera.OpenLevel(kLevel);
    save(camera.TakePicture(), folder / "lvl_1467.png");
    std::printf("%s: %zu pictures\n", folder.c_str(), tokens.size() + 1);
}
