/*
 * Plays the short effects of the board and the interface from a table of plans, each with up to
 * four stages of size, alpha, angle and way. Set picks a plan by its id, fixes scale, angle and
 * texture, and starts the first stage from the place already stored in x and y. ProcessFrame then
 * moves the values between the stage's two ends and goes on to the next stage, until it marks the
 * effect with bNeedDelete. Sprite hands out a copy of the present state for drawing. Plans are
 * constants, so an effect keeps only a pointer to its own.
 */
#include "match3_view/WinM3Particles.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <string>

#include "engine/GeoS.h"

namespace {

constexpr double kPi = std::numbers::pi;
constexpr double kLate = -1;  // as the first alpha: full until half time, then down to nothing

}  // namespace

// The table fills the fields by position, so their order here must not change. A stage of 0
// seconds marks the end of a plan.
struct M3EffectStage {
    double seconds = 0;
    double height0 = 0, height1 = 0;  // reference pixels, or cells
    double alpha0 = kLate, alpha1 = 0;
    double down = 0;                // way, in reference pixels
    double angle0 = 0, angle1 = 0;  // not with FREE
    double swing = 0;               // two swings that die away
};

struct M3EffectPlan {
    std::string_view id = "";
    std::string_view image = "";
    std::string_view image_ru = "";  // in the Russian web builds and the development build
    enum Turn { FREE, BY_STAGE, BY_PARAM0 } turn = FREE;  // BY_PARAM0: and by so many quarters of a circle
    bool bAdd = true;
    double ratio = 1;       // width to height
    double grow = 0;        // param0 adds so much to the last height
    bool bInCells = false;  // heights
    bool bEase = false;     // starts slowly
    double flight = 0;      // it comes from so far to the upper left, in reference pixels
    double tip = 0;         // of its lower edge, which touches the place: from the middle, in heights
    M3EffectStage stages[4] = {};
};

namespace {

using Plan = M3EffectPlan;

constexpr std::string_view kRing = "interface/particle_ring.jpg";
constexpr double kLetteringRatio = 5.65234375;

// Stages that give only seconds and heights take kLate as first alpha. Fields after a gap need the
// earlier ones written out, as in the turn of prism_ray.
constexpr Plan kPlans[] = {
    // The board
    {.id = "token_collapse", .image = "interface/particle_mstar.jpg", .stages = {{0.4, 170, 170}}},
    {.id = "bonus_explode", .image = kRing, .grow = 320, .stages = {{0.5, 35, 35}}},
    {.id = "combo_bonus", .image = kRing, .stages = {{0.3, 310, 100}}},
    {.id = "node_glow",
     .image = "interface/fx_node_glow_2.jpg",
     .turn = Plan::BY_STAGE,
     .bInCells = true,
     .stages = {{0.5, 1, 1, 0, 0.5}, {2, 1, 1, 0.5, 0}}},
    {.id = "line_blast",
     .image = "interface/fx_line_blast_ray.jpg",
     .turn = Plan::BY_PARAM0,
     .ratio = 50,
     .stages = {{0.5, 60, 60, 0, 1.5}, {0.5, 60, 60, 1.5, 0}}},
    {.id = "level_complete",
     .image = "interface/fx_level_complete_en_3.png",
     .image_ru = "interface/fx_level_complete_ru_3.png",
     .turn = Plan::BY_STAGE,
     .bAdd = false,
     .ratio = kLetteringRatio,
     .stages = {{0.5, 200, 200, 0, 1, 0, -kPi / 2, 0},
                {2, 200, 200, 1, 1, 0, 0, 0, kPi / 12},
                {0.25, 200, 200, 1, 1},
                {0.25, 200, 200, 1, 0, -200}}},

    // One of four pieces each: param1 tells which
    {.id = "blocker_collapse", .bAdd = false, .bInCells = true, .stages = {{0.35, 1, 1.5}}},
    {.id = "blocker_collapse_g", .bAdd = false, .bInCells = true, .stages = {{0.4, 1, 1.5}}},
    {.id = "blocker_collapse_mask", .bAdd = false, .bInCells = true, .stages = {{0.35, 1, 1.5}}},

    // The interface
    {.id = "prism_ray",
     .image = "interface/fx_prism_ray.jpg",
     .turn = Plan::BY_PARAM0,
     .ratio = 50,
     .stages = {{0.5, 60, 60, 0, 1.5}, {2, 60, 60, 1.5, 0, 0, 0, kPi}}},
    {.id = "harpoon",
     .image = "interface/fx_harpoon.png",
     .turn = Plan::BY_STAGE,
     .bAdd = false,
     .flight = 500,
     .tip = 0.34,
     .stages = {{0.2, 1800, 500, 0, 1}}},
    {.id = "trident",
     .image = "interface/fx_trident.png",
     .turn = Plan::BY_STAGE,
     .bAdd = false,
     .flight = 500,
     .tip = 0.31,
     .stages = {{0.2, 1800, 500, 0, 1}}},
    {.id = "coin_income",
     .image = "interface/coin.png",
     .turn = Plan::BY_STAGE,
     .bAdd = false,
     .bEase = true,
     .stages = {{0.25, 50, 75, 0, 1, 50}, {1, 75, 100, 1, 1}}},
    {.id = "gem_income",
     .image = "interface/prem_shop_item_gem_2.png",
     .turn = Plan::BY_STAGE,
     .bAdd = false,
     .bEase = true,
     .stages = {{0.25, 50, 75, 0, 1, 50}, {1, 75, 100, 1, 1}}},
    {.id = "glass_knock", .image = kRing, .grow = 250, .stages = {{0.45, 35, 35, 1, 0}}},
};

// For an id that is not in the table: both heights are 0, so nothing shows, and the effect ends
// after 0.4 seconds like any other.
constexpr Plan kUnknown = {.stages = {{0.4}}};

const Plan& FindPlan(std::string_view id) {
    const auto found =
        std::find_if(std::begin(kPlans), std::end(kPlans), [&](const Plan& plan) { return plan.id == id; });
    return found == std::end(kPlans) ? kUnknown : *found;
}

GTexture* LoadImage(GeoS& geo, const Plan& plan) {
    // Builds that take the Russian picture, if the plan has one.
    constexpr int kRussianBuilds[] = {0, 1, 3, 4};
    const bool bRussian = !plan.image_ru.empty() && std::ranges::count(kRussianBuilds, geo.net_code);
    return geo.KeepTexture(std::string(bRussian ? plan.image_ru : plan.image));
}

double Between(double from, double to, double part) {
    return from + (to - from) * part;
}

}  // namespace

// Goes through the same LoadImage as Set, so it fetches the language variant that Set will ask
// for.
void WinM3Particles::LoadTextures(GeoS& geo) {
    for (const Plan& plan : kPlans) LoadImage(geo, plan);
}

// x and y have to hold the target beforehand. param0 has a meaning per plan: growth, quarter
// turns, or the number of an atlas tile.
void WinM3Particles::Set(GeoS& geo, Random& random, std::string_view id, const Parameters& parameters) {
    plan = &FindPlan(id);
    scale = geo.fScreenScale;
    // Pixels for a height of 1. A cell of 64 at a screen scale of 1.5 gives 96. The caller's own
    // scale counts only for plans measured in cells.
    unit = plan->bInCells ? parameters.cell * parameters.scale * scale : scale;
    // With param0 = 2 the ring of bonus_explode grows from 35 to 675.
    grow = plan->grow * parameters.param0;
    if (plan->turn == Plan::FREE) {
        // Any starting angle, then 1 to 3 radians a second.
        fAngle = 2 * kPi * random.Next();
        fRotationSpeed = 1 + 2 * random.Next();
    } else if (plan->turn == Plan::BY_PARAM0) {
        fFirstAngle = parameters.param0 * kPi / 2;
    }

    sprite = {.bAdd = plan->bAdd, .ratio = plan->ratio, .offset_x = -plan->tip};
    // Together with offset_x this brings the tip of the picture, not its middle, to the place.
    if (plan->tip != 0) sprite.offset_y = -0.5;
    // The start is moved back by the same way that StartStage adds again, so the flight ends on
    // the place the caller gave.
    wayX = wayY = plan->flight * scale;
    x -= wayX, y -= wayY;
    if (id.starts_with("blocker_collapse")) {
        // Pieces replace the random angle: they start unturned and spin at 0.5 to 1 radian a
        // second in either direction.
        fAngle = 0;
        fRotationSpeed = (0.5 + 0.5 * random.Next()) * (random.Next() < 0.5 ? 1 : -1);
        SetPiece(geo, id, parameters);
    } else {
        sprite.texture = LoadImage(geo, *plan);
    }
    // SetPiece may still change the way, so the stage starts after it. The frame of 0 seconds
    // fills in height, alpha and angle, so that Sprite can be drawn before the first real frame.
    StartStage();
    ProcessFrame(0);
}

// A piece shows a quarter of a picture made for it, or of the broken thing itself cut by a mask.
void WinM3Particles::SetPiece(GeoS& geo, std::string_view id, const Parameters& parameters) {
    const int quarter = std::clamp(parameters.param1, 0, 3);
    const double texel = geo.fM3TextureTexelOffsetU, row = geo.fM3TextureTexelOffsetV;
    // Quarter 2 covers 0.5 to 0.75 of the width. The texel on the left keeps the neighbouring
    // quarter out of the edge.
    const Shapes::RectUV strip = {quarter * 0.25 + texel, 0, quarter * 0.25 + 0.25, 1};
    if (id == "blocker_collapse_mask") {
        const double width = 1.0 / geo.lM3TextureTilesU, height = 1.0 / geo.lM3TextureTilesV;
        // param0 counts tiles row by row: with 16 in a row, 35 is column 3 of row 2. The row needs
        // the division in whole numbers before the cast.
        const double u = parameters.param0 % geo.lM3TextureTilesU * width;
        const double v = double(parameters.param0 / geo.lM3TextureTilesU) * height;
        sprite.texture = geo.KeepTexture(geo.sM3TilesTexture);
        // One texel less on every side, so that filtering does not pick up neighbouring tiles.
        sprite.uv = {u + texel, v + row, u + width - texel, v + height - row};
        sprite.mask = geo.KeepTexture("interface/fx_shard_mask_2.png");
        sprite.mask_uv = {quarter * 0.25 + 1.0 / 512, 1.0 / 128, quarter * 0.25 + 0.25, 1 - 1.0 / 128};
    } else {
        sprite.texture = geo.KeepTexture(std::string(parameters.file));
        sprite.uv = strip;
    }

    // Quarters 0 to 3 fly left, down, right and up by 30 reference pixels. The falling kind drops
    // its sideways way and adds 300 down, so its quarters end 300, 330, 300 or 270 lower.
    constexpr int kAside[] = {-30, 0, 30, 0}, kDown[] = {0, 30, 0, -30};
    const bool bFalls = id == "blocker_collapse_g";
    wayX = bFalls ? 0 : kAside[quarter] * scale;
    wayY = (kDown[quarter] + (bFalls ? 300 : 0)) * scale;
}

// Each stage starts where the last one ended. The common way is added in every stage, which does
// no harm to the plans here, as those with a way have just one.
void WinM3Particles::StartStage() {
    fromX = x, fromY = y;
    toX = x + wayX, toY = y + wayY + plan->stages[lStage].down * scale;
}

void WinM3Particles::Move(double new_x, double new_y) {
    x = fromX = toX = new_x;
    y = fromY = toY = new_y;
}

// Changes only the end of the present stage. The start and the time already passed stay, and x and
// y follow with the next ProcessFrame.
void WinM3Particles::FlyTo(double new_x, double new_y) {
    toX = new_x, toY = new_y;
}

void WinM3Particles::ProcessFrame(double dt) {
    const M3EffectStage& stage = plan->stages[lStage];
    fTime += dt;
    // Capped at 1, so a long frame ends exactly on the stage's last values.
    double part = std::min(fTime / stage.seconds, 1.0);
    // Slow at first: half of the time gives about 0.29 of the way.
    if (plan->bEase) part = 1 - std::cos(kPi / 2 * part);
    x = Between(fromX, toX, part);
    y = Between(fromY, toY, part);
    sprite.height = Between(stage.height0, stage.height1 + grow, part) * unit;
    // With kLate alpha is 1 up to half time and 0.5 at three quarters. Otherwise it may pass 1, as
    // in line_blast.
    sprite.alpha =
        stage.alpha0 == kLate ? std::min(2 - 2 * part, 1.0) : Between(stage.alpha0, stage.alpha1, part);
    // A free turn adds up from frame to frame and carries on through the stages. The others are
    // worked out anew from the stage, with a swing that shrinks to nothing at its end.
    if (plan->turn == Plan::FREE)
        fAngle += fRotationSpeed * dt;
    else
        fAngle = fFirstAngle + Between(stage.angle0, stage.angle1, part) +
                 (1 - part) * stage.swing * std::sin(4 * kPi * part);

    if (fTime < stage.seconds) return;
    // Time beyond the stage's end is dropped, and a call passes one stage at most.
    fTime = 0;
    // The array's end is tested first, so the look at the next stage stays within the four.
    const bool bLast = lStage + 1 == int(std::size(plan->stages)) || plan->stages[lStage + 1].seconds == 0;
    if (bLast) {
        // Only a mark: the object does not remove itself and keeps its last look.
        bNeedDelete = true;
        return;
    }
    // Before StartStage, which reads the way down of the stage that lStage names.
    ++lStage;
    StartStage();
}

M3Sprite WinM3Particles::Sprite() const {
    M3Sprite result = sprite;
    result.x = x, result.y = y;
    result.angle = fAngle;
    return result;
}
