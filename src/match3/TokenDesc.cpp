/*
 * Turns item records into token descriptions and lays them over live tokens. The constructor reads
 * a record into kind and notes in present which keys the record really had. Overlay uses those
 * bits to change just what a new layer names, so that the rest of the token lives on; OverlayLook
 * does so for the four look flags alone. TokenDescs owns the descriptions by id and hands out
 * pointers to them.
 */
#include "match3/TokenDesc.h"

#include <algorithm>

#include "base/Numbers.h"

namespace {

// Keys that fill one field each. A key's place in its table is its bit in TokenDesc::present.
struct FlagKey {
    std::string_view key;
    bool M3TokenKind::*field;
};
// Bits follow from the places in the table, so a new flag may go anywhere behind the first four.
constexpr FlagKey kFlags[] = {
    {"static", &M3TokenKind::bStatic},  // the first four are the look that a new layer may change
    {"noswap", &M3TokenKind::bNoSwap},
    {"ground", &M3TokenKind::bGround},
    {"no_draw", &M3TokenKind::bDontDraw},
    {"grass", &M3TokenKind::bGrass},
    {"autoemit", &M3TokenKind::bAutoEmit},
    {"prism", &M3TokenKind::bPrism},
    {"alwaysswap", &M3TokenKind::bAlwaysSwap},
    {"stray", &M3TokenKind::bStray},
    {"floatup", &M3TokenKind::bFloatup},
    {"no_collapse", &M3TokenKind::bNoCollapse},
    {"blast_collapse", &M3TokenKind::bBlastCollapse},
    {"keep_plate", &M3TokenKind::bKeepPlate},
    {"collectable", &M3TokenKind::bCollectable},
    {"break_gravity", &M3TokenKind::bBreakGravity},
    {"convert_anim", &M3TokenKind::bConvertAnim},
    {"no_break_anim", &M3TokenKind::bNoBreakAnim},
    {"show_token", &M3TokenKind::bShowHolderToken},
    {"noprism", &M3TokenKind::bNoPrism},
    {"blocker_collapse", &M3TokenKind::bBlockerCollapse},
    {"ground_ov", &M3TokenKind::bGroundOverlay},
    {"corall", &M3TokenKind::bCorall},
};
// OverlayLook walks bits 0 to 3, so these four must stay in front.
constexpr int kLookFlags = 4;

// Fields of the base M3TokenLayer fit here as well: a pointer to a member of a base converts to
// one of the derived struct.
struct IntKey {
    std::string_view key;
    int32_t M3TokenKind::*field;
};
constexpr IntKey kInts[] = {
    {"emit_token", &M3TokenKind::lEmitToken},
    {"emitrange", &M3TokenKind::lEmitRange},
    {"phases_num", &M3TokenKind::lEmitterPhasesNum},
    {"combo_4", &M3TokenKind::combo_4},
    {"combo_5", &M3TokenKind::combo_5},
    {"combo_6", &M3TokenKind::combo_6},
    {"combo_7", &M3TokenKind::combo_7},
    {"blast", &M3TokenKind::lBlast},
    {"line_blast", &M3TokenKind::lLineBlast},
    {"prism_charge", &M3TokenKind::lPrismCharge},
    {"swap_line", &M3TokenKind::swap_line},
    {"extra_turn", &M3TokenKind::lExtraTurnOnCollapse},
    {"parent", &M3TokenKind::parent_id},
    {"child", &M3TokenKind::child_id},
    {"turnchild", &M3TokenKind::turnchild},
};
// The 22 flags take bits 0 to 21, so the numbers start at 22.
constexpr int kFirstInt = std::size(kFlags);

enum Group : int {  // keys that fill several fields, or none that is a number or flag
    // 22 flags and 15 numbers put this at bit 37.
    kIniScale = kFirstInt + std::size(kInts),
    kWave,
    kDropShock,
    kAutoCollapse,
    kSparks,
    kBreakTexture,
    kBreakSound,
    kKeysNum,
};
// Each key needs a bit of its own in the 64-bit mask.
static_assert(kKeysNum <= 64);

constexpr uint64_t Bit(int key) {
    // Widened before the shift, because shifting a plain int by 32 or more is undefined.
    return uint64_t(1) << key;
}

constexpr int kMaxParts = 256;  // phases or components; no picture has more cells
constexpr int kMaxSparks = 100;

int AtlasCode(const ItemDesc& record, const std::string& u, const std::string& v) {
    // Worked out in double, so that a huge row can't overflow an int on the way. Column 3 in row 2
    // gives 35.
    return ToInt(record.Int(u) + double(record.Int(v)) * TokenDesc::kAtlasColumns);
}

}  // namespace

// The way back from AtlasCode: 35 is column 3 and row 2, so u = 3 x 64 / 1024 = 0.1875 and v = 2 x
// 64 / 512 = 0.25.
void TokenDesc::SetCode(M3TokenLayer& token, int code) {
    constexpr double kCellU = 64.0 / 1024, kCellV = 64.0 / 512;
    token.code = code;
    token.u = code % kAtlasColumns * kCellU;
    token.v = code / kAtlasColumns * kCellV;
}

TokenDesc::TokenDesc(const ItemDesc& record)
    : sType(record.Text("type")),
      sBreakTexture(record.Text("break_texture")),
      sBreakSound(record.Text("break_sound")),
      bTypeTask(record.Flag("type_task")) {
    // ReadKeys must run before ReadParts, which needs bGrass and lEmitterPhasesNum.
    ReadKeys(record);
    ReadGroups(record);
    ReadLook(record);
    ReadType();
    ReadParts(record);
    ReadObject(record);
}

void TokenDesc::ReadKeys(const ItemDesc& record) {
    for (size_t i = 0; i < std::size(kFlags); ++i) {
        kind.*kFlags[i].field = record.Flag(kFlags[i].key);
        // Kept apart from the value, so that a key set to 0 can switch a flag off in Overlay while
        // a missing key leaves it alone.
        if (record.Has(kFlags[i].key)) present |= Bit(int(i));
    }
    for (size_t i = 0; i < std::size(kInts); ++i) {
        kind.*kInts[i].field = record.Int(kInts[i].key);
        if (record.Has(kInts[i].key)) present |= Bit(kFirstInt + int(i));
    }
    kind.id = record.Int("id");
    kind.color_id = record.Int("color_id");
    // An item with id 40 and color_id 3 matches as 3; without a colour it matches as 40.
    kind.match_id = kind.color_id > 0 ? kind.color_id : kind.id;
    kind.bRandomTokenOnCollapse = record.Int("collapse_random_token") == 1;
}

void TokenDesc::ReadGroups(const ItemDesc& record) {
    if (record.Has("iniscale")) {
        present |= Bit(kIniScale);
        kind.fIniScale = record.Real("iniscale");
    }
    if (record.Has("waveanim")) {
        present |= Bit(kWave);
        // One key serves as switch and as speed: "0.5" switches the sway on with a multiplier of
        // 0.5, "0" switches it off.
        kind.bWaveAnim = record.Text("waveanim") != "0";
        kind.fWaveAnimTimeMult = record.Real("waveanim");
    }
    // Needs all three keys; a picture without "stray" is passed over.
    if (record.Has("stray") && record.Has("drop_shock_u") && record.Has("drop_shock_v")) {
        present |= Bit(kDropShock);
        kind.lDropShockCode = AtlasCode(record, "drop_shock_u", "drop_shock_v");
    }
    // Zero or less counts as no timer, and the bit stays clear.
    if (record.Real("auto_collapse_time") > 0) {
        present |= Bit(kAutoCollapse);
        kind.bAutoCollapseByTime = true;
        kind.fAutoCollapseTime = record.Real("auto_collapse_time");
    }
    if (record.Has("spark_on_convert")) {
        present |= Bit(kSparks);
        kind.bSparkOnConvert = record.Text("spark_on_convert") != "0";
        kind.lSparksNum = std::min(record.Int("spark_on_convert"), kMaxSparks);
    }
    // An empty name sets no bit, so a token keeps the texture or sound of its earlier layer.
    if (!sBreakTexture.empty()) present |= Bit(kBreakTexture);
    if (!sBreakSound.empty()) present |= Bit(kBreakSound);
    kind.sBreakTexture = sBreakTexture;
    kind.sBreakSound = sBreakSound;
}

void TokenDesc::ReadLook(const ItemDesc& record) {
    SetCode(kind, AtlasCode(record, "pos_u", "pos_v"));
    kind.bTechAdd = record.Text("tech") == "add";
    if (record.Has("ov_u") && record.Has("ov_v")) {
        // Serves only to let SetCode work out the cell; the result moves into the ov_ fields.
        M3TokenLayer overlay;
        SetCode(overlay, AtlasCode(record, "ov_u", "ov_v"));
        kind.bShowOverlay = true;
        kind.ov_code = overlay.code, kind.ov_u = overlay.u, kind.ov_v = overlay.v;
    }
}

void TokenDesc::ReadType() {
    kind.sType = sType;
    kind.bPlay = sType == "play";
    kind.bBonus = sType == "bonus";
    kind.bEmitter = sType == "emitter";
    kind.bBlocker = sType == "blocker" || kind.bEmitter;
    // Points into this very object, so a description has to stay at its address as long as tokens
    // use it.
    if (kind.bEmitter) kind.desc = this;
}

void TokenDesc::ReadParts(const ItemDesc& record) {
    const int variantsNum = std::min(record.Int("variants"), kMaxParts);
    for (int i = 0; kind.bGrass && variantsNum > 1 && i < variantsNum; ++i) {
        // Only 1 and 2 have keys of their own; the others repeat the plain picture. Four variants
        // give plain, 1, 2, plain, so plain has two of the four places.
        const std::string number = i == 1 || i == 2 ? std::to_string(i) : "";
        variants.push_back(AtlasCode(record, "pos_u" + number, "pos_v" + number));
    }
    // A count of zero or less makes no phases.
    for (int i = 0; i < std::min(kind.lEmitterPhasesNum, kMaxParts); ++i)
        phases.push_back(AtlasCode(record, "u" + std::to_string(i), "v" + std::to_string(i)));

    const int componentsNum = sType == "composite" ? std::min(record.Int("components_num"), kMaxParts) : 0;
    // Gaps in the numbering are skipped, so a component's place in the list may differ from its
    // number.
    for (int i = 0; i < componentsNum; ++i)
        if (const std::string key = "comp" + std::to_string(i); record.Has(key))
            components.push_back(record.Int(key));
    if (components.size() < 2) components.clear();  // nothing to choose: the composite itself is made
}

void TokenDesc::ReadObject(const ItemDesc& record) {
    // Without the key the size keeps its default.
    if (record.Has("size_x")) size_x = std::min(record.Int("size_x"), kMaxParts);
    if (record.Has("size_y")) size_y = std::min(record.Int("size_y"), kMaxParts);
    sImage = record.Text("image");
    sOvImage = record.Text("ov_image");
    bOvFloat = !sOvImage.empty() && record.Int("ov_float") != 0;
    // "emit" without a token to throw doesn't count.
    bOnTurnEmit = record.Text("on_turn") == "emit" && record.Has("emit_token");
}

// Id, colour, picture and type are replaced in any case, since they make the token what it now is.
// All that follows the tables depends on present: a layer with "noswap" set to 0 frees the token,
// one without the key leaves it as it was.
void TokenDesc::Overlay(M3TokenKind& token) const {
    token.id = kind.id;
    token.color_id = kind.color_id;
    token.match_id = kind.match_id;
    token.code = kind.code, token.u = kind.u, token.v = kind.v;
    token.sType = kind.sType;
    token.bPlay = kind.bPlay;
    token.bBonus = kind.bBonus;
    token.bBlocker = kind.bBlocker;
    token.bRandomTokenOnCollapse = kind.bRandomTokenOnCollapse;
    // Set but not cleared here: a later layer of another type leaves bEmitter and desc standing.
    if (kind.bEmitter) token.bEmitter = true, token.desc = kind.desc;

    for (size_t i = 0; i < std::size(kFlags); ++i)
        if (present & Bit(int(i))) token.*kFlags[i].field = kind.*kFlags[i].field;
    for (size_t i = 0; i < std::size(kInts); ++i)
        if (present & Bit(kFirstInt + int(i))) token.*kInts[i].field = kind.*kInts[i].field;
    if (present & Bit(kIniScale)) token.fIniScale = kind.fIniScale;
    if (present & Bit(kDropShock)) token.lDropShockCode = kind.lDropShockCode;
    if (present & Bit(kBreakTexture)) token.sBreakTexture = kind.sBreakTexture;
    if (present & Bit(kBreakSound)) token.sBreakSound = kind.sBreakSound;
    if (present & Bit(kWave)) {
        token.bWaveAnim = kind.bWaveAnim;
        token.fWaveAnimTimeMult = kind.fWaveAnimTimeMult;
    }
    if (present & Bit(kAutoCollapse)) {
        token.bAutoCollapseByTime = true;
        // The countdown starts again from the full time of the new layer.
        token.fAutoCollapseTime = kind.fAutoCollapseTime;
    }
    if (present & Bit(kSparks)) {
        token.bSparkOnConvert = kind.bSparkOnConvert;
        token.lSparksNum = kind.lSparksNum;
    }
}

// Leaves id, type and atlas cell alone, and touches a flag only if the record names it.
void TokenDesc::OverlayLook(M3TokenKind& token) const {
    for (int i = 0; i < kLookFlags; ++i)
        if (present & Bit(i)) token.*kFlags[i].field = kind.*kFlags[i].field;
}

TokenDescs::TokenDescs(const std::deque<ItemDesc>& records) {
    // Order matters: of several records with the same id the first one stays.
    for (const ItemDesc& record : records) Add(record);
}

void TokenDescs::Add(const ItemDesc& record) {
    const int id = record.Int("id");
    if (record.Text("id") != std::to_string(id)) return;  // ids are compared as texts: "07" is no 7
    // Held by pointer, so a description keeps its address while the map grows; kind.desc and the
    // results of Find rely on that.
    if (!descs.contains(id)) descs.emplace(id, std::make_unique<TokenDesc>(record));
}

// Null for an unknown id. The description still belongs to this object, so the pointer must not
// outlive it.
const TokenDesc* TokenDescs::Find(int id) const {
    const auto found = descs.find(id);
    return found == descs.end() ? nullptr : found->second.get();
}
