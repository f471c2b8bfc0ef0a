// Pictures over several cells, and what flies over the board. Sparks, thrown tools and prism rays are records
// of the board: they are drawn from its times, and nothing here ends or moves them.
#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

#include "base/Numbers.h"
#include "engine/GeoS.h"
#include "match3_view/WinM3Map.h"

namespace {

constexpr double kPi = std::numbers::pi;

// False both for a null pointer and for a texture that is there but not valid, so callers may
// dereference the picture after a true.
bool IsLoaded(const std::shared_ptr<GTexture>& picture) {
    return picture && picture->bValid;
}

}  // namespace

// Draws at once, not through the sprite batch. The box is relative to the panel. Brightness fills
// red, green and blue alike and may exceed 1, as for a flashing front or a swelling card.
void WinM3Map::DrawPicture(const GTexture& picture, double brightness, double alpha, const Box& box,
                           bool bTurned) {
    const std::array color = {float(brightness), float(brightness), float(brightness), float(alpha)};
    geo.SetTech(Tech);
    geo.SetTextures(picture.HWTexture);
    geo.context3D->SetFragmentConstants(0, color);
    geo.DisplayRect(screen_pos.x + box.x, screen_pos.y + box.y, box.width, box.height, CardShader, true,
                    {.rotate90 = bTurned});
}

// --- Objects and cards

// A rectangle of cells, a little smaller than they are.
WinM3Map::Box WinM3Map::AreaBox(int column, int row, int columns, int rows) const {
    // The inset is cut to whole pixels: a node size of 64 gives 1, so an area of 2 by 1 cells at
    // column 3 starts at 193 and is 126 by 62. Below a node size of 50 the inset is 0 and the box
    // fills its cells.
    const double size = board.node_size, inset = std::trunc(size * 0.02);
    return {column * size + inset, row * size + inset, columns * size - 2 * inset, rows * size - 2 * inset};
}

void WinM3Map::RenderObjects() {
    for (const auto& entry : board.ObjectsList) {
        const M3Object& object = *entry;
        if (!IsDrawn(object)) continue;
        const Box box = AreaBox(object.node_x, object.node_y, object.size_x, object.size_y);
        DrawPicture(*object.BackTexture, 1, object.fObjAlphaOnStart, box);
        // The front comes after the back to lie over it. It gets its own copy of the box, so its
        // bobbing and growing leave the back where it is.
        if (object.bFrontImage) RenderObjectFront(object, box);
    }
}

// An object with a front waits until both pictures are loaded instead of showing a bare back.
// RenderObjects and RenderObjectFront dereference the textures on the strength of this test.
bool WinM3Map::IsDrawn(const M3Object& object) const {
    return !object.bCollapseMode && IsLoaded(object.BackTexture) &&
           (!object.bFrontImage || IsLoaded(object.FrontTexture));
}

// The front bobs, and flashes when the object throws something.
void WinM3Map::RenderObjectFront(const M3Object& object, Box box) {
    if (object.bOvFloat) {
        // The two directions run at different speeds and with phases of the object's own, so the
        // path is no plain circle and objects do not bob in step.
        const double reach = 4 * geo.fScreenScale;
        box.x += reach * std::sin(board.fTime + object.fRandomPhase);
        box.y += reach * std::cos(1.5 * board.fTime + object.fRandomPhase2);
    }
    double flash = 0;
    if (object.fEmitFlashTime < object.fEmitFlashTimeMax) {
        // Half a sine wave: 0 at the start, 1 at half time, 0 at the end. At the peak the front
        // has brightness 1.3 and, with a node size of 64, is 3.2 pixels larger per cell.
        flash = std::abs(std::sin(kPi * object.fEmitFlashTime / object.fEmitFlashTimeMax));
        const double grow = 0.05 * flash * board.node_size;
        box = {box.x - grow / 2, box.y - grow / 2, box.width + object.size_x * grow,
               box.height + object.size_y * grow};
    }
    DrawPicture(*object.FrontTexture, 1 + 0.3 * flash, object.fObjAlphaOnStart, box);
}

// Whole cards share one batch. Those being uncovered are left out here, since
// RenderCollapsingCards draws them one by one with their own brightness and size.
void WinM3Map::RenderCards() {
    if (!IsLoaded(CardTexture)) return;
    for (const auto& card : board.CardsList)
        if (!card->bCollapseMode) AddCard(*card);
    sprites.Draw();
}

// A sprite is given by its centre, its height and its ratio of width to height, and the picture is
// upright. A wide card is therefore described as a tall one turned by a quarter: a box of 126 by
// 62 becomes height 126 with ratio 62 / 126.
void WinM3Map::AddCard(const M3Card& card) {
    const Box box = AreaBox(card.node_x, card.node_y, card.size_x, card.size_y);
    const bool bTurned = card.size_x > card.size_y;
    sprites.Add({.texture = CardTexture.get(),
                 .bAdd = false,
                 .x = screen_pos.x + box.x + box.width / 2,
                 .y = screen_pos.y + box.y + box.height / 2,
                 .height = bTurned ? box.width : box.height,
                 .ratio = bTurned ? box.height / box.width : box.width / box.height,
                 .angle = bTurned ? kPi / 2 : 0,
                 .alpha = fCardAlphaOnStart});
}

// An uncovered card swells, shines and fades.
void WinM3Map::RenderCollapsingCards() {
    if (!IsLoaded(CardTexture)) return;
    for (const auto& card : board.CardsList) {
        if (!card->bCollapseMode) continue;
        // Runs from 0 to 1. The swell reaches 1.2 at half time and serves as the brightness too.
        // Alpha stays 1 until then and falls along a cosine: at 0.75 it is 0.5.
        const double part = card->fCollapseTime / M3Card::fCollapseTimeMax;
        const double swell = 1 + 0.2 * std::sin(kPi * part);
        const double alpha = part < 0.5 ? 1 : (std::cos((part - 0.5) * 2 * kPi) + 1) / 2;
        const double width = card->size_x * board.node_size, height = card->size_y * board.node_size;
        Box box = AreaBox(card->node_x, card->node_y, card->size_x, card->size_y);
        // The growth is measured on the full cells and shared by both sides, so the card swells
        // around its own middle.
        box = {box.x - (swell - 1) * width / 2, box.y - (swell - 1) * height / 2,
               box.width + (swell - 1) * width, box.height + (swell - 1) * height};
        DrawPicture(*CardTexture, swell, alpha, box, card->size_x > card->size_y);
    }
}

// --- Bars between cells

// A bar lies on the edge and reaches a little over both ends.
void WinM3Map::AddBar(const M3Node& cell, bool bLeft, double thickness) {
    // Length of the picture, how far it starts before the cell's corner along the edge, and how
    // far it starts before the edge across it.
    constexpr double kLength = 320.0 / 255, kOver = 0.109375, kAcross = 0.125;  // cells
    const double size = board.node_size;
    // Middle of the bar, in cells from the cell's upper left corner. Along the edge it is about
    // 0.518. Across, a thickness of 1/6 gives about -0.02, almost on the edge itself, and 0.25
    // gives about 0.03.
    const double along = -kOver + kLength / 2, across = -kAcross + kLength * thickness / 2;
    // The picture lies flat, so a bar on a left edge is turned by a quarter, and along and across
    // change places. Ratio 1 / thickness brings the width back to kLength cells.
    sprites.Add({.texture = BarTexture.get(),
                 .bAdd = false,
                 .x = screen_pos.x + (cell.node_x + (bLeft ? across : along)) * size,
                 .y = screen_pos.y + (cell.node_y + (bLeft ? along : across)) * size,
                 .height = kLength * thickness * size,
                 .ratio = 1 / thickness,
                 .angle = bLeft ? kPi / 2 : 0});
}

void WinM3Map::RenderBars() {
    // A cell holds bars for its top and left edges only, so a bar on its right or lower edge has
    // to come from the neighbour there.
    for (const M3Node& cell : board.map_config) {
        if (cell.bUsed && cell.bTopBar) AddBar(cell, false, 1.0 / 6);
        if (cell.bUsed && cell.bLeftBar) AddBar(cell, true, 1.0 / 6);
    }
    sprites.Draw();
}

// What the editor's brush would put under the pointer.
void WinM3Map::RenderCardBrush() {
    if (board.lEditMode != M3BoardEditor::EDIT_CARDS || !IsLoaded(CardTexture)) return;
    const int node = NodeUnder(geo.lCursorX, geo.lCursorY);
    // A negative node means that the pointer is over no cell.
    if (node < 0) return;
    const M3Node& cell = board.map_config[node];
    // The brush packs its size into two digits: 21 is a card of 2 columns and 1 row.
    const int columns = board.lCardSizeBrushID / 10, rows = board.lCardSizeBrushID % 10;
    DrawPicture(*CardTexture, 1, 1, AreaBox(cell.node_x, cell.node_y, columns, rows), columns > rows);
}

void WinM3Map::RenderBarBrush() {
    if (board.lEditMode != M3BoardEditor::EDIT_BARS) return;
    const int node = NodeUnder(geo.lCursorX, geo.lCursorY);
    if (node < 0) return;
    // The test takes a place relative to the panel, while the cursor is in screen coordinates.
    const bool bLeft = board.IsNearLeftEdge(geo.lCursorX - screen_pos.x, geo.lCursorY - screen_pos.y);
    // Thicker than the 1/6 of a placed bar, so the brush stays visible over a bar already there.
    AddBar(board.map_config[node], bLeft, 0.25);
    sprites.Draw();
}

// --- Effects and what flies

void WinM3Map::RenderEffects() {
    for (const WinM3Particles& effect : ParticlesList) sprites.Add(effect.Sprite());
    for (const M3PrismRay& ray : board.PrismRays) AddPrismRay(ray);
    for (const M3Spark& spark : board.Sparks) AddSpark(spark);
    for (const M3ToolFlight& tool : board.ToolsInFlight) AddTool(tool);
    sprites.Draw();
}

// vPos is the upper left corner relative to the panel. Halving by 2.0 keeps the half pixel of an
// odd node size.
WinG::Point WinM3Map::CentreOf(int node) const {
    const CVector& corner = board.map_config[node].vPos;
    const double half = board.node_size / 2.0;
    return {screen_pos.x + corner.x + half, screen_pos.y + corner.y + half};
}

// A cross of two rays that comes up, then turns and fades.
void WinM3Map::AddPrismRay(const M3PrismRay& ray) {
    const Point centre = CentreOf(ray.node);
    // Above 1 until the last fTurnTimeMax seconds, then it falls to 0 at fTimeMax.
    const double rest = (M3PrismRay::fTimeMax - ray.fTime) / M3PrismRay::fTurnTimeMax;
    // The smaller of rise and rest wins, and the clamp holds the result at 0 outside the ray's
    // time. The peak is 1.5, not 1.
    const double alpha = 1.5 * std::clamp(std::min(ray.fTime / M3PrismRay::fStillTimeMax, rest), 0.0, 1.0);
    for (int arm = 0; arm < 2; ++arm)
        sprites.Add({.texture = PrismRayTexture.get(),
                     .x = centre.x,
                     .y = centre.y,
                     .height = Px(60),
                     .ratio = 50,
                     .angle = ray.Angle() + arm * kPi / 2,
                     .alpha = alpha});
}

// Flies in a bow and leaves a trail of fading copies.
void WinM3Map::AddSpark(const M3Spark& spark) {
    constexpr int kTrail = 4;
    constexpr double kTrailTime = 1.0 / 60;  // between two copies, which are at least 10 pixels apart
    const Point from = CentreOf(spark.node0), to = CentreOf(spark.node1);
    const double dx = to.x - from.x, dy = to.y - from.y, distance = std::hypot(dx, dy);
    // Divided by the distance because it is later multiplied by dx and dy, which are that long
    // together. The bow thus reaches 100 reference pixels at half way, however far the flight.
    // With both ends on one cell there is no direction and no bow.
    const double bow = distance > 0 ? Px(100) * spark.lApexSign / distance : 0;
    // Time between two copies. A flight of 0.5 seconds over 200 reference pixels needs 0.025
    // seconds for 10 of them, which is more than 1/60 and is taken. Faster sparks keep 1/60, and
    // their copies lie further apart.
    const double step =
        std::max(kTrailTime, distance > 0 ? spark.fFlightTime * Px(10) / distance : spark.fFlightTime);
    // Held at the flight time, so a spark that has arrived stays on its target while it fades.
    const double flown = std::min(spark.fTime, spark.fFlightTime);
    // During the flight the bracket is above 1 and is clamped to full strength. The fading begins
    // on arrival.
    const double fade = std::clamp(1 - (spark.fTime - spark.fFlightTime) / M3Spark::fFadeTimeMax, 0.0, 1.0);
    // From the tail to the head, so the spark itself is added last. The last copy has 0.9 to the
    // third power, about 0.73, of its height and 0.8 to the third power, about 0.51, of its alpha.
    for (int copy = kTrail - 1; copy >= 0; --copy) {
        const double part = (flown - copy * step) / spark.fFlightTime;
        // This copy has not set off yet.
        if (part < 0) continue;
        // The pair (dy, -dx) is at right angles to the flight, so this moves the spark sideways
        // only, and by nothing at either end.
        const double aside = bow * std::sin(kPi * part);
        sprites.Add({.texture = SparkTexture.get(),
                     .x = from.x + dx * part + dy * aside,
                     .y = from.y + dy * part - dx * aside,
                     .height = Px(100) * std::pow(0.9, copy),
                     .angle = 2 * spark.fTime,
                     .alpha = fade * std::pow(0.8, copy)});
    }
}

// Comes from the upper left, out of the player's hand, touches its target with its tip, stays and leaves.
void WinM3Map::AddTool(const M3ToolFlight& tool) {
    const double in = std::min(tool.fTime / M3ToolFlight::fInTimeMax, 1.0);
    const double out = (M3ToolFlight::fTimeMax - tool.fTime) / M3ToolFlight::fOutTimeMax;
    // 0 far away, 1 on the target. Place, size and alpha depend on this value alone, so the tool
    // leaves by the way it came. At 0.5 it is 250 reference pixels off on both axes and 1150 high.
    const double near = std::clamp(std::min(in, out), 0.0, 1.0);
    const Point target = CentreOf(tool.node);
    const bool bTrident = tool.bonus_code == M3_BONUS_2;
    // The offsets put the tip on the target. They match the tips of the harpoon and trident plans
    // in WinM3Particles.cpp, so a new picture needs both places changed.
    sprites.Add({.texture = (bTrident ? TridentTexture : HarpoonTexture).get(),
                 .bAdd = false,
                 .x = target.x - Px(500) * (1 - near),
                 .y = target.y - Px(500) * (1 - near),
                 .height = Px(1800 - 1300 * near),
                 .alpha = near,
                 .offset_x = bTrident ? -0.31 : -0.34,
                 .offset_y = -0.5});
}

// The hand of the glove stands on the pointer, and fades where it was let go.
void WinM3Map::RenderGlove() {
    if (fGloveFXTime <= 0 || !IsLoaded(GloveTexture)) return;
    // With a cell of 64 pixels the hand is 128 high and 87 wide, in the proportions 87 to 128.
    const double height = 2 * std::trunc(Cells(1)), width = std::trunc(height * 87 / 128);
    // The pointer is at the hand's lower edge, a fifth of the width from the left. The remaining
    // time is the alpha, so the hand fades as it runs out.
    DrawPicture(*GloveTexture, 1, fGloveFXTime / fGloveFXTimeMax,
                {fGloveFX_X - 0.2 * width, fGloveFX_Y - height, width, height});
}
