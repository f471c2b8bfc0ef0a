/*
 * Turns a board and one move into bytes and back. Both functions walk the cells in the same order
 * and must agree on each field; Load also skips 4 bytes in front that BuildSampleFileData doesn't
 * write.
 */
#include "editor/DevSample.h"

#include "editor/MoveLearner.h"
#include "match3/M3BoardState.h"
#include "models/ByteReader.h"

std::vector<uint8_t> BuildSampleFileData(const M3BoardState& board, int node0, int node1) {
    constexpr uint8_t kVersion = 1;
    std::vector<uint8_t> bytes = {kVersion,
                                  uint8_t(node0),
                                  uint8_t(node1),
                                  uint8_t(board.map_nodes_x),
                                  uint8_t(board.map_nodes_y),
                                  MoveLearner::max_nodes_x,
                                  MoveLearner::max_nodes_y};
    for (const M3Node& cell : board.map_config) {
        bytes.push_back(cell.bUsed);
        // Shifted by one so that 0 can mean no token: id 3 is stored as 4, and Load takes the 1
        // off again.
        if (cell.bUsed) bytes.push_back(uint8_t(cell.token ? cell.token->id + 1 : 0));
    }
    return bytes;
}

bool DevSample::Load(std::span<const uint8_t> file) {
    ByteReader reader(file);
    reader.Skip(4);
    reader.U8();  // version
    swap_node0 = reader.U8(), swap_node1 = reader.U8();
    map_nodes_x = reader.U8(), map_nodes_y = reader.U8();
    reader.Skip(2);
    map.assign(size_t(map_nodes_x) * map_nodes_y, 0);
    tokens.assign(map.size(), 0);
    for (size_t i = 0; i < map.size(); ++i) {
        map[i] = int8_t(reader.U8());
        if (map[i] != 0) tokens[i] = int8_t(reader.U8()) - 1;
    }
    // The fields are filled even when the file is cut, so on false they must not be used.
    return !reader.IsCut();
}
