// A level record of the item database with its lists taken apart. Lists that don't come out even keep what is
// whole; `broken` then names them.
#pragma once

#include <string>
#include <vector>

#include "base/ItemDesc.h"
#include "levels/ColourGrid.h"

struct LevelRecord {
    explicit LevelRecord(const ItemDesc& record);

    struct Thing {  // something on a cell
        int cell, value;
    };

    const ItemDesc& fields;
    int id, width, height;
    std::string map;
    std::vector<std::string> broken;
    std::vector<int> tokens;
    std::vector<Thing> plates, holders, clouds, cards, objects;
    std::vector<int> exits, dropNodes, transformNodes;
    struct Teleport {
        int number, exit, entrance;
    };
    std::vector<Teleport> teleports;
    struct Bar {
        int cell;
        bool isLeft, isUpper;
    };
    std::vector<Bar> bars;

    int Size() const { return width * height; }
    bool IsUsed(int cell) const { return cell >= 0 && cell < int(map.size()) && map[cell] == '1'; }

    // What makes a level: its board, what lies there whatever the colours, and its
    // goals. No two have the same.
    std::string Idea() const;

    ColourGrid MakeColours() const;  // as the game compares them when the level opens
};
