/*
 * Turns the name of a render state set into the values that a GTech carries. The sets are rows of
 * one constant table; FindRow picks a row by name, or the separate default row, and Set copies its
 * columns into the object. Nothing here talks to the GPU: the copied group bits travel with the
 * values and say which of them count. A new set therefore needs only a new row.
 */
#include "shaders/GTech.h"

#include <algorithm>
#include <iterator>

namespace {

// Filled by position: {1, "notEqual"} gives the reference value and the test and leaves the three
// actions at "keep", so such a row tests the stencil without writing to it.
struct StencilRow {
    uint32_t reference = 0;
    GpuCompare compare = "always";
    GpuStencil onBothPass = "keep";
    GpuStencil onDepthFail = "keep";
    GpuStencil onDepthPassStencilFail = "keep";
};

// What a row leaves out is the state of the set "default".
struct TechRow {
    std::string_view name;
    // The groups that count. A column outside them is still copied by Set, but has no effect when
    // the set is applied.
    uint32_t groups;
    // From here on the columns go by position, so a row that needs a later one must spell out all
    // before it. "noz" gives "back" only to reach its depth columns: its groups leave culling out.
    GpuFace culling = "back";
    bool depthWrite = true;
    GpuCompare depthCompare = "less";
    GpuBlend source = "one";
    GpuBlend destination = "zero";
    StencilRow stencil = {};
};

constexpr uint32_t kCull = GTech::SET_CULL;
constexpr uint32_t kDepth = GTech::SET_ZMODE;
constexpr uint32_t kBlend = GTech::SET_BLEND_FACTORS;
constexpr uint32_t kStencil = GTech::SET_STENCIL;
// 1 | 2 | 4 = 7. Rows with these groups keep whatever stencil test is in force, so after a set
// that uses the stencil, "stencil_reset" or a row with kAll has to come before they draw without
// it.
constexpr uint32_t kDraw = kCull | kDepth | kBlend;
constexpr uint32_t kAll = GTech::SET_ALL;

constexpr GpuBlend kSourceAlpha = "sourceAlpha";
// Paired with kSourceAlpha, alpha 0.25 gives 0.25 of the new colour and 0.75 of the one below.
// Paired with "one", the new colour is added in full, which suits colours already multiplied by
// their alpha.
constexpr GpuBlend kRest = "oneMinusSourceAlpha";

// Names must differ, since the first match wins. Some blend pairs are less plain than they look:
// "zero", "one" leaves the colour below as it is, so "selected_1" changes only depth;
// "destinationColor", "zero" and "zero", "sourceColor" both multiply, 0.5 over 0.8 giving 0.4.
constexpr TechRow kTechs[] = {
    // Board and effects
    {"m3tile", kDraw, "none", false, "always", "one", kRest},
    {"m3tile_a", kDraw, "none", false, "always", kSourceAlpha, kRest},
    {"m3tile_add", kDraw, "none", false, "always", kSourceAlpha, "one"},
    {"m3particles_add", kDraw, "none", false, "always", "one", "one"},
    {"m3particles_sprite", kDraw, "none", false, "always", "one", kRest},

    // Windows, text, pictures
    {"noz_nocull", kCull | kDepth, "none", false, "always"},
    {"copy", kDraw, "none", false, "always", "one", "zero"},
    {"font", kDraw, "none", false, "always", kSourceAlpha, kRest},
    {"font_sdf", kDraw, "none", false, "always", kSourceAlpha, kRest},
    {"font_pma", kDraw, "none", false, "always", "one", kRest},
    {"alpha_sprite", kDraw, "none", false, "always", "one", kRest},
    {"sprite_add", kDraw, "none", false, "less", "one", "one"},

    // Tank and models
    {"aqua_decor", kDraw, "none", false, "always", kSourceAlpha, kRest},
    {"aqua_fish_shadow", kDraw, "none", false, "always", kSourceAlpha, kRest},
    {"aqua_ground", kDraw, "back", true, "less", "one", "zero"},
    {"aqua_depth", kDraw, "front", true, "greater", kSourceAlpha, kRest},
    {"diffuse_t", kAll, "back", true, "less", "one", kRest},
    {"diffuse_t_no_z", kAll, "back", false, "always", kSourceAlpha, kRest},

    // One group of states each
    {"sprite_old", kCull, "none"},
    {"reflection", kCull, "front"},
    {"shadowmap", kCull, "front"},
    {"noz", kDepth, "back", false, "always"},
    {"nozw", kDepth, "back", false, "less"},
    {"xray_5", kBlend, "back", true, "less", "one", "one"},
    {"stencil_reset", kStencil},

    // Outlines and things seen through others
    {"selected_1", kDepth | kBlend, "back", true, "always", "zero", "one"},
    {"selected_2", kDepth | kBlend, "back", true, "less", "zero", "one"},
    {"selected_3", kDepth | kBlend, "back", true, "equal", "one", "one"},
    {"xray_1", kDepth | kBlend | kStencil, "back", false, "less", "zero", "one", {1, "never", "keep", "set"}},
    {"xray_2", kDepth | kBlend, "back", true, "greater", "zero", "one"},
    {"xray_3", kDepth | kBlend, "back", true, "less", "zero", "one"},
    {"xray_4", kDepth | kBlend | kStencil, "back", false, "equal", "one", "one", {1, "notEqual"}},
    {"xray2", kAll, "back", false, "greater", kSourceAlpha, kRest},
    {"tank", kAll, "back", true, "less", "one", "zero", {1, "always", "set"}},
    {"tank_contour", kAll, "back", true, "greater", "one", "zero", {1, "notEqual"}},

    // Sprites
    {"sprite", kDraw, "none", false, "always", "one", "zero"},
    {"sprite_add_no_z", kDraw, "none", false, "always", "one", "one"},
    {"sprite_alpha", kDraw, "none", false, "less", kSourceAlpha, kRest},
    {"sprite_alpha_noz", kDraw, "none", false, "always", kSourceAlpha, kRest},
    {"noz_nocull_reset_alphablend", kDraw, "none", false, "always", "one", kRest},
    {"tactics3dsprite", kDraw, "none", true, "less", kSourceAlpha, kRest},
    {"tactics3dsprite_backobject", kDraw, "none", false, "less", kSourceAlpha, kRest},
    {"shottrace", kDraw, "none", true, "less", kSourceAlpha, kRest},
    {"shottrace3", kDraw, "none", false, "less", kSourceAlpha, "one"},
    {"shottrace3sm", kDraw, "none", false, "less", kSourceAlpha, "one"},
    {"tank_trace", kDraw, "none", false, "always", "destinationColor", "zero"},
    {"copy_src", kDraw, "none", false, "less", "one", "zero"},
    {"dst_subtract", kDraw, "none", false, "less", "zero", "oneMinusSourceColor"},

    // Maps and their layers
    {"st_map_rel_mode", kDraw, "none", false, "always", "one", "zero"},
    {"st_map_tmask", kDraw, "none", false, "always", kSourceAlpha, kRest},
    {"tacticsmaparea", kDraw, "none", false, "always", kSourceAlpha, kRest},
    {"in_projection", kDraw, "none", false, "always", kSourceAlpha, kRest},
    {"st_obj_shadow", kDraw, "none", false, "always", "zero", "sourceColor"},
    {"test_tech", kDraw, "none", false, "always", "zero", "sourceColor"},
    {"tmap_nodeview", kDraw, "none", false, "less", "one", "one"},
    {"tmap_nodeview_2", kDraw, "none", false, "less", "one", "zero"},
    {"black_fog", kDraw, "none", false, "less", "oneMinusSourceColor", kRest},
    {"infogofwar", kDraw, "none", false, "less", "sourceColor", "one"},
    {"planarshadow_sm", kDraw, "none", false, "less", "destinationColor", "zero"},
    {"fogofwar", kDraw, "back", false, "equal", "oneMinusSourceColor", "sourceColor"},
    {"st_editor_grid", kDraw, "back", false, "equal", "zero", "sourceColor"},
    {"tactics_map_alpha_layer", kDraw, "back", false, "equal", kSourceAlpha, kRest},
    {"tactics_map_sm_layer", kDraw, "back", false, "equal", "destinationColor", "zero"},
    {"tactics_map_sm_layer_only", kDraw, "back", true, "less", "destinationColor", "zero"},

    // Drawing through a mask in the stencil buffer
    {"font_stencil_mask_set", kDraw | kStencil, "none", false, "always", "zero", "one", {1, "always", "set"}},
    {"font_stencil_mask_check",
     kDraw | kStencil,
     "none",
     false,
     "always",
     kSourceAlpha,
     kRest,
     {1, "equal", "set"}},
    {"st_map_tmask_inv",
     kDraw | kStencil,
     "none",
     false,
     "always",
     kRest,
     kSourceAlpha,
     {2, "notEqual", "set"}},

    // Solid drawing, every state reset
    {"alpha_channel", kAll},
    {"alpha_channel_nocull", kAll, "none"},
    {"alpha_channel_nocull_stencil", kAll, "none", false, "always", "one", "one"},
    {"diffuse_no_cull", kAll, "none"},
    {"nozwrite", kAll, "back", false},
};

// Stands apart from the table, so asking for "default" and asking for an unknown name end here in
// the same way. With kAll it also resets the stencil to "always" and "keep".
constexpr TechRow kDefault = {"default", kAll};

// Compares the names one after another. The reference stays good for the whole run, because both
// the table and the default row are static.
const TechRow& FindRow(std::string_view name) {
    const auto row = std::ranges::find(kTechs, name, &TechRow::name);
    return row == std::end(kTechs) ? kDefault : *row;
}

}  // namespace

// Overwrites every state that has a column, so nothing of an earlier Set shows through in those.
// The triangle face, the two stencil masks and Prev have no column and keep their values.
void GTech::Set(std::string_view name) {
    const TechRow& row = FindRow(name);
    // Taken from the row and not from the argument: the view then points to a literal, and the
    // caller's text may go away. It also makes a name that wasn't found read "default".
    sName = row.name;
    dwSetFlags = row.groups;
    sCulling = row.culling;
    bZWrite = row.depthWrite;
    sZCompareMode = row.depthCompare;
    sSrcBlendFactor = row.source;
    sDstBlendFactor = row.destination;
    stencilReferenceValue = row.stencil.reference;
    stencilCompareMode = row.stencil.compare;
    stencilActionOnBothPass = row.stencil.onBothPass;
    stencilActionOnDepthFail = row.stencil.onDepthFail;
    stencilActionOnDepthPassStencilFail = row.stencil.onDepthPassStencilFail;
}
