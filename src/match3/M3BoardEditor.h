// A board that the level editor can change while it runs: a tap does what lEditMode says.
#pragma once

#include <cstdint>
#include <functional>

#include "match3/M3Board.h"

class M3BoardEditor : public M3Board {
public:
    using M3Board::M3Board;

    // --- The whole level ---
    bool MakeDefaultLevel();  // random colours on every cell
    // A fresh grid of map_nodes_x times map_nodes_y cells: all are used, or those for which this is true.
    void BuildMap(const std::function<bool(int node)>& is_used = nullptr);
    using M3Board::kMaxEdge;
    void SetPlayTokensNum(int count);
    void RebuildPlayTokens();  // new colours everywhere
    void SetPlayToken(int id, int index);
    void SetRandomTokensNum(int count);
    void SetRandomToken(int id, int index);

    // --- Brushes: a second touch takes away what the first has brought ---
    enum EditMode {
        EDIT_PLAY = 0,
        EDIT_MAP = 1,
        EDIT_PLATES = 2,
        EDIT_TOKENS = 3,
        EDIT_HOLDERS = 4,
        EDIT_EXITS = 5,
        EDIT_TELEPORTS = 6,
        EDIT_DROP_NODES = 7,
        EDIT_TRANSFORMERS = 8,
        EDIT_CARDS = 9,
        EDIT_BARS = 10,
        EDIT_OBJECTS = 13,
        EDIT_CLOUDS = 14,
    };
    int32_t lEditMode = EDIT_PLAY;
    int32_t lBrushID = 0;  // of plates, tokens, holders and objects
    int32_t lCloudBrushID = 1;
    int32_t lCardSizeBrushID = 23;                        // width x 10 + height
    int32_t lTeleportBrushID = 0, lTeleportBrushWay = 0;  // way 0: entrance, 1: exit

    void ToggleNode(int node);
    void ToggleExit(int node);
    void ToggleDropNode(int node);
    void ToggleTransformNode(int node);
    void ToggleCloudNode(int node);
    void ToggleTeleport(int node, int index = 0, int way = 0);
    void ToggleBar(int node, bool bNearLeftEdge);
    void ProcessPlateBrush(int node);
    void ProcessTokenBrush(int node);
    void ProcessHolderBrush(int node);
    void ProcessCardBrush(int node);
    void ProcessObjectBrush(int node);

private:
    bool ApplyBrush(int node, bool bNearLeftEdge) override;
    static bool IsTeleportEnd(const M3Node& cell, int index, int way);
    int FindTeleport(int index, int way) const;
    void RemoveTeleport(int index, int way);
};
