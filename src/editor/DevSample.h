// A board together with one move, in a few bytes: how developers collect what players do.
//
//     version 1, first and second cell of the move, columns, rows, 13, 9,
//     then for each cell 0 for a hole, else 1 and the token's id + 1 (0: no token)
//
// Every number is a byte, so it serves boards of up to 256 cells. In a file 4 bytes of any kind go before it.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

class M3BoardState;

std::vector<uint8_t> BuildSampleFileData(const M3BoardState& board, int node0, int node1);

struct DevSample {
    bool Load(std::span<const uint8_t> file);  // false: it is shorter than its board

    int map_nodes_x = 0, map_nodes_y = 0;
    int swap_node0 = 0, swap_node1 = 0;
    std::vector<int32_t> map;     // for each cell: 0 a hole
    std::vector<int32_t> tokens;  // ids; -1 for no token, 0 in a hole
};
