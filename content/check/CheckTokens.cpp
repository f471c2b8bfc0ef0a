/*
 * Checks the token records, the links between them and the cells of the atlas that they show. The
 * constructor of TokenCheck loads the atlas once. Run tests the tokens with fixed numbers, then
 * works out which tokens can turn up on a board, and with that result goes through the token
 * records one by one; at the end come the cells that the program shows by itself. If there is no
 * atlas file, cells are judged by their numbers alone. All findings go into one list, and a broken
 * record doesn't keep the others from being checked.
 */
#include <cairo.h>

#include <algorithm>
#include <memory>
#include <set>

#include "check/Check.h"
#include "levels/LevelRecord.h"
#include "match3_view/AtlasCells.h"

namespace {

constexpr const char* kAtlas = "interface/tiles35_s.png";
// Side of a cell in pixels. CheckCell allows 16 by 8 cells, so an atlas that fills them all
// measures 1024 x 512.
constexpr int kCell = 64;
// The token itself counts as the first layer.
constexpr int kLayersMax = 5;

// Tokens that the program knows by their number.
constexpr struct {
    int id;
    const char* type;
} kFixedTokens[] = {
    {1, "play"},     {2, "play"},     {3, "play"},     {4, "play"},     {5, "play"},
    {6, "play"},     {8, "bonus"},    {9, "bonus"},    {10, "bonus"},   {11, "bonus"},
    {12, "bonus"},   {15, "blocker"}, {19, "blocker"}, {20, "plate"},   {21, "plate"},
    {33, "blocker"}, {36, "blocker"}, {52, "blocker"}, {53, "blocker"}, {58, "sign"},
    {54, "blocker"}, {55, "blocker"}, {67, "bonus"},   {68, "bonus"},   {101, "sign"},
};

// Cells of the atlas that the program shows without a token record
constexpr AtlasCell kProgramCells[] = {kSelectionCell,  kWayOutCell,      kWayInCell,
                                       kExitCell,       kTransformerCell, kCloudCell,
                                       kThickCloudCell, kLoneGroundCell,  kLoneGroundOverlayCell};

const char* const kTypes[] = {"play",    "bonus",   "blocker", "holder", "plate",
                              "collect", "emitter", "object",  "sign",   "composite"};

// Fields of a token that hold the id of another.
const char* const kTokenLinks[] = {"parent",  "color_id", "combo_4", "combo_5",
                                   "combo_6", "combo_7",  "child",   "emit_token"};

// Lets unique_ptr release the surface through cairo, which counts references to it; a plain delete
// would be wrong.
struct CloseSurface {
    void operator()(cairo_surface_t* surface) const { cairo_surface_destroy(surface); }
};

class TokenCheck {
public:
    explicit TokenCheck(const DataFolder& data) : data(data) {
        // Without the file atlas stays null, and each call of IsEmpty is guarded by a test for
        // that.
        if (data.Exists(kAtlas))
            atlas.reset(cairo_image_surface_create_from_png((data.data / kAtlas).c_str()));
    }

    Problems Run() {
        for (const auto& fixed : kFixedTokens) {
            const ItemDesc* token = data.FindToken(fixed.id);
            if (!token)
                problems.push_back("db/k7db.xml: token " + std::to_string(fixed.id) + ": is missing");
            else if (token->Text("type") != fixed.type)
                Report(*token, std::string("the program expects type ") + fixed.type);
        }
        // Found once before the loop, since it takes a walk through every level.
        const std::set<int> seen = SeenTokens();
        for (const ItemDesc* token : data.OfClass("token")) {
            if (std::ranges::count(kTypes, token->Text("type")) == 0) Report(*token, "there is no such type");
            if (!seen.contains(token->Int("id")))
                Report(*token, "no level has it: levels/LevelThings.h tells what lies on boards");
            CheckLinks(*token);
            CheckLayers(*token);
            CheckCollapse(*token);
            CheckCells(*token);
        }
        for (const auto& [u, v] : kProgramCells)
            if (atlas && IsEmpty(u, v)) ReportEmpty(u, v, "the program");
        return problems;
    }

private:
    void Report(const ItemDesc& token, const std::string& rule) {
        problems.push_back("db/k7db.xml: token " + token.Text("id") + ": " + rule);
    }

    // What lies on a board, and what can come out of that
    std::set<int> SeenTokens() const {
        // The fixed tokens are seen from the start, because the program can bring them up without
        // any level naming them.
        std::set<int> seen;
        for (const auto& fixed : kFixedTokens) seen.insert(fixed.id);
        for (const ItemDesc* record : data.OfClass("level")) {
            const LevelRecord level(*record);
            seen.insert(level.tokens.begin(), level.tokens.end());
            for (const auto* things : {&level.plates, &level.holders, &level.objects})
                for (const LevelRecord::Thing& thing : *things) seen.insert(thing.value);
            seen.insert(record->Int("extra_token_id"));
        }
        std::vector<int> found(seen.begin(), seen.end());
        // The list grows while it is walked, so this goes by index: push_back would spoil
        // iterators. If a level has token A, whose parent is B, whose child is C, all three are
        // found. An id enters the list only when it is new to seen, which ends the walk even if
        // tokens link back to each other. Ids without a record lead no further.
        for (size_t i = 0; i < found.size(); ++i)
            if (const ItemDesc* token = data.FindToken(found[i]))
                for (const int id : LinksOf(*token))
                    if (seen.insert(id).second) found.push_back(id);
        return seen;
    }

    static std::vector<int> LinksOf(const ItemDesc& token) {
        std::vector<int> ids;
        for (const char* link : kTokenLinks) ids.push_back(token.Int(link));
        // Components are numbered from 0: with components_num 2 these are comp0 and comp1.
        for (int i = 0; i < token.Int("components_num"); ++i)
            ids.push_back(token.Int("comp" + std::to_string(i)));
        return ids;
    }

    void CheckLinks(const ItemDesc& token) {
        // An id of 0 means that there is no link.
        for (const char* link : kTokenLinks)
            if (const int id = token.Int(link); id != 0 && !data.FindToken(id))
                Report(token, std::string(link) + " names " + std::to_string(id) + ", which has no record");
        for (int i = 0; i < token.Int("components_num"); ++i) {
            // A component must have a record and must not be a composite itself, so composites
            // don't nest.
            const ItemDesc* part = data.FindToken(token.Int("comp" + std::to_string(i)));
            if (!part || part->Text("type") == "composite") Report(token, "a component is no token");
        }
    }

    void CheckLayers(const ItemDesc& token) {
        int layers = 1;
        // Follows parent from layer to layer. Four steps make five layers and pass; a fifth step
        // is reported. The limit also ends the walk when parents form a ring.
        for (const ItemDesc* layer = &token; layer && layer->Int("parent") != 0; ++layers) {
            layer = data.FindToken(layer->Int("parent"));
            if (layers == kLayersMax) return Report(token, "has more than five layers");
        }
        // Only this layer and the next are compared; as Run comes by with every token, a long
        // chain is covered pair by pair. A flag that changes between the two must be written in
        // both records: static on here and left out there is reported, static written there as off
        // is fine.
        const ItemDesc* next = data.FindToken(token.Int("parent"));
        if (!next) return;
        // A layer keeps what the next one doesn't name.
        for (const char* field : {"static", "noswap", "ground", "no_draw"})
            if (token.Flag(field) != next->Flag(field) && !(token.Has(field) && next->Has(field)))
                Report(token, std::string("this layer and the next must both name ") + field);
        if (next->Text("type") == "emitter") Report(token, "a layer never becomes an emitter");
        if (next->Text("type") == "play")
            Report(token,
                   "a layer never becomes a colour, which would match nothing: leave parent out, write "
                   "collapse_random_token and name the colour in random_tokens_list of the level");
        // Applies only to tokens that have a next layer, since the others have returned above.
        // Blockers and holders may break into pieces all the same.
        const std::string& type = token.Text("type");
        if (type != "blocker" && type != "holder" && token.Has("break_texture"))
            Report(token, "pieces would hide the next layer");
    }

    void CheckCollapse(const ItemDesc& token) {
        const bool isTimed = token.Real("auto_collapse_time") > 0;
        if (token.Flag("collectable") &&
            (token.Flag("no_collapse") || token.Flag("blast_collapse") || isTimed))
            Report(token, "what is collected must be able to leave");
        if (isTimed && token.Flag("blast_collapse"))
            Report(token, "auto_collapse_time never with blast_collapse");
        // The reverse is allowed: a static token may well collapse.
        if (token.Flag("no_collapse") && !token.Flag("static")) Report(token, "no_collapse only with static");
        if (token.Flag("collapse_random_token") && token.Has("break_texture"))
            Report(token, "pieces would hide what it turns into");
        if (token.Text("type") == "collect" && !token.Flag("collectable")) Report(token, "needs collectable");
        // Ids up to 7 are treated as colours. For them the mere presence of such a field is
        // reported, whatever its value.
        if (token.Int("id") <= 7)
            for (const char* field : {"parent", "static", "color_id"})
                if (token.Has(field)) Report(token, std::string("a colour has no ") + field);
    }

    void CheckCells(const ItemDesc& token) {
        const std::string& type = token.Text("type");
        if (type != "object" && type != "composite") CheckCell(token, token.Int("pos_u"), token.Int("pos_v"));
        // Asks with Has first, because a missing number can't be told from 0 by its value, and 0
        // is a valid column.
        if (token.Has("ov_u")) CheckCell(token, token.Int("ov_u"), token.Int("ov_v"));
        if (token.Has("drop_shock_u")) CheckCell(token, token.Int("drop_shock_u"), token.Int("drop_shock_v"));
        // The first variant is pos_u and pos_v without a number, so counting starts at 1: variants
        // 3 adds pos_u1 and pos_u2. Phases below start at 0.
        for (int i = 1; i < token.Int("variants"); ++i)
            CheckCell(token, token.Int("pos_u" + std::to_string(i)), token.Int("pos_v" + std::to_string(i)));
        for (int i = 0; i < token.Int("phases_num"); ++i)
            CheckCell(token, token.Int("u" + std::to_string(i)), token.Int("v" + std::to_string(i)));
    }

    void CheckCell(const ItemDesc& token, int u, int v) {
        const std::string cell = "cell (" + std::to_string(u) + ", " + std::to_string(v) + ")";
        // The range comes first and ends the check, so the pixels are looked up only for cells
        // that the atlas can have.
        if (u < 0 || u > 15 || v < 0 || v > 7) return Report(token, cell + " is outside of the atlas");
        // Columns 8 to 11 of the two top rows are reserved, even if there is something drawn in
        // them.
        if (u >= 8 && u <= 11 && v <= 1) return Report(token, cell + " belongs to the ground pieces");
        if (atlas && IsEmpty(u, v)) ReportEmpty(u, v, "token " + token.Text("id"));
    }

    void ReportEmpty(int u, int v, const std::string& user) {
        problems.push_back(std::string(kAtlas) + ": cell (" + std::to_string(u) + ", " + std::to_string(v) +
                           ") is empty, " + user + " shows it");
    }

    bool IsEmpty(int u, int v) const {
        const unsigned char* bytes = cairo_image_surface_get_data(atlas.get());
        const int stride = cairo_image_surface_get_stride(atlas.get());
        // For a PNG that it can't read cairo returns a surface in an error state, not null. That
        // one has no data, so its cells count as empty, as do cells beyond the edge of a smaller
        // picture.
        if (!bytes || cairo_image_surface_get_width(atlas.get()) < (u + 1) * kCell ||
            cairo_image_surface_get_height(atlas.get()) < (v + 1) * kCell)
            return true;
        // Cell (2, 1) covers x from 128 to 191 and y from 64 to 127. A pixel takes four bytes, the
        // last of them its opacity on little-endian machines, and one pixel that isn't fully
        // transparent is enough. Rows are stride bytes apart, which may be more than the width
        // needs.
        for (int y = v * kCell; y < (v + 1) * kCell; ++y)
            for (int x = u * kCell; x < (u + 1) * kCell; ++x)
                if (bytes[y * stride + x * 4 + 3] != 0) return false;
        return true;
    }

    const DataFolder& data;
    std::unique_ptr<cairo_surface_t, CloseSurface> atlas;
    Problems problems;
};

}  // namespace

Problems CheckTokens(const DataFolder& data) {
    return TokenCheck(data).Run();
}
