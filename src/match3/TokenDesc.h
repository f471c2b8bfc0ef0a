// The description of a token, cover, plate or object: its record in the item database, read once, so that
// nothing on a running board looks up a name.
#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "base/ItemDesc.h"
#include "match3/M3Records.h"

struct TokenDesc {
    explicit TokenDesc(const ItemDesc& record);
    TokenDesc(const TokenDesc&) = delete;  // kind points into the texts below

    // Gives a token only what the record names and leaves the rest as it was.
    void Overlay(M3TokenKind& token) const;
    void OverlayLook(M3TokenKind& token) const;  // static, noswap, ground, no_draw alone

    static constexpr int kAtlasColumns = 16;
    static void SetCode(M3TokenLayer& token, int code);  // the atlas cell, with its texture position

    M3TokenKind kind;  // a new token of this description; what the record leaves out has its default
    std::string sType, sBreakTexture, sBreakSound;
    bool bTypeTask = false;  // as a goal it counts every plate of its type

    std::vector<int32_t> variants;    // grass: atlas cell for each drawn number
    std::vector<int32_t> phases;      // emitters: atlas cell of each phase
    std::vector<int32_t> components;  // composites: two or more ids to draw from

    // Objects
    int32_t size_x = 1, size_y = 1;
    std::string sImage, sOvImage;
    bool bOvFloat = false;
    bool bOnTurnEmit = false;

private:
    void ReadKeys(const ItemDesc& record);
    void ReadGroups(const ItemDesc& record);
    void ReadLook(const ItemDesc& record);
    void ReadType();
    void ReadParts(const ItemDesc& record);
    void ReadObject(const ItemDesc& record);

    uint64_t present = 0;  // a bit for each key of the tables in the source
};

// All descriptions of the game, by id. Filled once, and alive as long as any board.
class TokenDescs {
public:
    TokenDescs() = default;
    explicit TokenDescs(const std::deque<ItemDesc>& records);

    void Add(const ItemDesc& record);     // the first one with an id wins
    const TokenDesc* Find(int id) const;  // null when there is none

private:
    std::unordered_map<int, std::unique_ptr<TokenDesc>> descs;
};
