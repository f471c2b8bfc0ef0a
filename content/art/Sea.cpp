/*
 * Paints an underwater scene in layers onto a picture that the caller owns. Water sets the place
 * of the sun and covers the ground; Haze then gives the colour of the water at a point, which
 * Stand and Hang mix into things by their distance. Since each call paints over what is there,
 * calls go from far to near. Stand also keeps a second picture, lit, in step with the first, as a
 * grey map of where moving light may fall. The painting calls return the Sea itself, so they can
 * be chained.
 */
#include "art/Sea.h"

#include <algorithm>
#include <cmath>

#include "art/Growing.h"

static Color Grey(float light) {
    return {light, light, light};
}

// The picture is held by reference and must outlive the Sea. The map of light has its size and
// starts black, which means that no light falls anywhere yet.
Sea::Sea(Picture& picture, const WaterColors& colors)
    : picture(picture), colors(colors), lit(picture.Layer()) {
    lit.Fill(Color(0x000000));
}

// ---- Water and light

Color Sea::Haze(float x, float y) const {
    // Under the sun the light reaches deeper, and the sides are darker.
    const float aside = x / picture.Width() - sun;
    const float depth = std::max(0.f, y / picture.Height() + 0.5f * aside * aside);
    // Both mixes are at or very near the middle colour where they change over at 0.45, so no line
    // shows in the water.
    const Color color = depth < 0.45f ? Mix(colors.light, colors.middle, Smooth(-0.08f, 0.45f, depth))
                                      : Mix(colors.middle, colors.deep, Smooth(0.4f, 1.05f, depth));
    const float halo = std::exp(-6 * (aside * aside * 2.2f + depth * depth));
    return Mix(color, Mix(colors.light, Color(0xFFFFFF), 0.6f), halo * 0.6f);
}

Sea& Sea::Water(float sunX) {
    // Stored before the fill, because Haze reads it for each point. Rays uses it too, so Water has
    // to come first unless the sun stays in the middle.
    sun = sunX;
    const float width = picture.Width(), height = picture.Height();
    const float seen = Smooth(0.15f, 0.6f, colors.light.r);  // not from the deep
    picture.Fill(Paint([=, this](float x, float y) {
        const Color color = Haze(x, y + 26 * (Noise(x, y * 1.6f, 420, 3, 4) - 0.5f));
        // The waves have faded out at 15% of the height, so leaving them out from 20% on saves
        // work and shows no edge.
        if (y > height * 0.2f) return color;
        // The surface from below: a ceiling of waves that comes closer towards the upper edge
        const float away = 1 / (y / height + 0.045f);
        const float across = (x / width - sunX) * away * 0.8f;
        const float bend = Noise(across * 60 + 5000, away * 90, 70, 2, 11);
        const float wave = std::pow(0.5f + 0.5f * std::sin(away * 3.2f + bend * 11 + across * 2), 3.f);
        return Mix(color, Color(0xFFFFFF), wave * Smooth(0.15f, 0, y / height) * 0.45f * seen);
    }));
    return *this;
}

Sea& Sea::Rays(int seed, float strength) {
    const float sunX = picture.Width() * sun, above = picture.Height() * 0.5f, height = picture.Height();
    constexpr int kSteps = 2000;  // over half a turn
    const std::vector<float> broad = NoiseLine(kSteps + 1, 314.f / kSteps, 11, 2, seed),
                             fine = NoiseLine(kSteps + 1, 314.f / kSteps, 2.6f, 2, seed + 1);
    const Color beam = Mix(colors.light, Color(0xFFFFFF), 0.55f);
    picture.Fill(Paint([&](float x, float y) {
        const float angle = std::atan2(x - sunX, y + above);
        // Straight down from the source, half a height above the picture, is step 1000. The upper
        // limit of kSteps - 1 keeps step + 1 inside the lines, which for this reason have kSteps +
        // 1 values.
        const float place = std::clamp((angle / 3.1416f + 0.5f) * kSteps, 0.f, kSteps - 1.f);
        const int step = int(place);
        const auto at = [&](const std::vector<float>& line) {
            return std::lerp(line[step], line[step + 1], place - step);
        };
        const float bright = Smooth(0.4f, 0.85f, at(broad)) * (0.35f + 0.9f * at(fine));
        const float reach = Smooth(height * 0.98f, -height * 0.1f, y) * Smooth(1.1f, 0.2f, std::abs(angle));
        return beam.Alpha(std::min(1.f, bright * reach * 0.62f * strength));
    }));
    return *this;
}

Sea& Sea::Glow(float x, float y, float radius, const Color& color) {
    picture.Light(Paint([=](float px, float py) {
        const float away = std::hypot(px - x, py - y) / radius;
        // The test is needed for more than speed: beyond the radius 1 - away is negative, and such
        // a number has no real power of 2.6.
        return away >= 1 ? Color(0, 0, 0, 0) : color.Alpha(std::pow(1 - away, 2.6f));
    }));
    return *this;
}

Sea& Sea::Specks(int count, int seed, const Color& color) {
    for (int i = 0; i < count; ++i) {
        // Each value depends only on the speck, the seed and k, so a higher count adds specks
        // without moving the earlier ones.
        const auto chance = [=](int k) { return Noise(i * 37.f + k * 911, seed * 11.f, 1, 1, seed + k); };
        // The fifth power keeps most specks tiny: a chance of 0.5 gives a radius of 1.36, and only
        // values near 1 come close to 6.2.
        const float radius = 1.2f + 5 * std::pow(chance(2), 5.f);
        Picture speck(radius * 4, radius * 4, picture.Scale() * 2);
        speck.Fill(Radial(radius * 2, radius * 2, radius * 2, {{0.2f, color}, {1, color.Alpha(0)}}));
        picture.Put(speck, chance(0) * picture.Width(), chance(1) * picture.Height(), speck.Width(), 0,
                    0.2f + 0.6f * chance(3));
    }
    return *this;
}

Sea& Sea::Bubbles(float x, float y, int count, int seed) {
    for (int i = 0; i < count; ++i) {
        const float aside = Noise(i * 37.f, seed * 11.f, 1, 1, seed) - 0.5f, up = float(i) / count;
        // Bubbles grow as they rise: for noise of 0.5 the radius goes from 7.75 at the bottom to
        // about 15 at the top.
        const float radius = 4 + 15 * Noise(i * 53.f, seed * 7.f, 1, 1, seed + 1) * (0.5f + up);
        Picture bubble(radius * 2 + 2, radius * 2 + 2, picture.Scale() * 2);
        const float c = radius + 1;
        bubble.Fill(Circle(c, c, radius), Radial(c, c, radius,
                                                 {{0, Color(0xFFFFFF, 0.05f)},
                                                  {0.7f, Color(0xC0F4FF, 0.14f)},
                                                  {0.93f, Color(0xE8FCFF, 0.7f)},
                                                  {1, Color(0xFFFFFF, 0.2f)}}));
        bubble.Fill(Ellipse(c - radius * 0.4f, c - radius * 0.45f, radius * 0.24f, radius * 0.16f)
                        .Turned(-40, c - radius * 0.4f, c - radius * 0.45f),
                    Color(0xFFFFFF, 0.9f));
        picture.Put(bubble, x + aside * 90, y - up * count * 42, bubble.Width());
    }
    return *this;
}

Sea& Sea::Corners(float strength) {
    const float width = picture.Width(), height = picture.Height();
    const Color dark = Mix(colors.deep, Color(0x02081E), 0.5f);
    picture.Fill(Paint([=](float x, float y) {
        const float dx = x / width * 2 - 1, dy = y / height * 2 - 1;
        // The sum is 1 at the middle of the left and right edges and 1.8 in the corners, so the
        // darkening gathers there and the centre stays untouched.
        return dark.Alpha(strength * Smooth(0.75f, 1.9f, dx * dx + dy * dy * 0.8f));
    }));
    return *this;
}

// ---- Things

Sea& Sea::Stand(const Picture& thing, float x, float y, float distance, bool isMirrored) {
    // All changes go to a copy, so the caller can stand the same thing in several places.
    Picture far = thing;
    const float wide = thing.Width(), height = thing.Height(), sink = std::min(wide, height) * 0.05f;
    // It stands in the sand, which lies a little higher at its sides, and its foot is in the shade.
    far.Keep(far.Of(Paint([=](float px, float py) {
        const float aside = (px / wide - 0.5f) * 2;
        const float edge =
            height - sink * (0.15f + aside * aside * 1.4f + 0.7f * Noise(px + 999, x, wide * 0.09f, 2, 3));
        return Color(1, 1, 1, Smooth(edge, edge - sink * 0.6f, py));
    })));
    far.Over(
        far.Of(Paint([=](float, float py) { return Color(1, 1, 1, Smooth(height * 0.6f, height, py)); })),
        Mix(colors.deep, Haze(x, y), 0.2f).Alpha(0.55f));
    if (distance > 0.45f) far.Blur(distance * 2);
    far.Tint(Haze(x, y - height * 0.4f), distance);
    const float width = wide * (isMirrored ? -1 : 1);
    Picture shadow(wide * 1.16f, sink * 2.4f, 0.5f);
    shadow.Fill(Paint([&](float px, float py) {
        return Mix(colors.deep, Color(0x06163A), 0.4f)
            .Alpha(0.55f * (1 - distance) *
                   Smooth(1, 0, std::hypot(px / shadow.Width() * 2 - 1, py / shadow.Height() * 2 - 1)));
    }));
    picture.Put(shadow, x, y - sink * 0.3f, shadow.Width());
    picture.Put(far, x, y - height / 2, width);
    // Comes after the picture has received the thing, since this tint turns the copy grey for
    // good. A thing close by gets 0.7, one at distance 0.5 only 0.175; as it covers what is behind
    // it, it also hides the light there.
    lit.Put(far.Tint(Grey(0.7f * (1 - distance) * (1 - distance)), 1), x, y - height / 2, width);
    // floorTop starts far below any usual picture, so until it is lowered no sand is painted here.
    if (y < floorTop) return *this;
    // A little sand has gathered in front of its foot.
    Picture drift(wide, sink * 3, 1);
    drift.Fill(Paint([&](float px, float py) {
        const float aside = px / drift.Width() * 2 - 1, down = py / drift.Height();
        const float top = 0.3f + 0.3f * aside * aside + 0.25f * (Noise(px + x, 7, wide * 0.12f, 3, 5) - 0.5f);
        return Sand(x, y).Alpha(Smooth(top - 0.08f, top + 0.12f, down) * Smooth(1, 0.6f, down) *
                                Smooth(1, 0.7f, std::abs(aside)));
    }));
    picture.Put(drift, x, y + sink * 0.45f, drift.Width());
    return *this;
}

Sea& Sea::Hang(const Picture& thing, float x, float y, float distance) {
    Picture far = thing;
    far.Tint(Haze(x, y + thing.Height() * 0.4f), distance);
    // Turned by half a circle around its centre, the thing has its foot at y and reaches down from
    // there.
    picture.Put(far, x, y + thing.Height() / 2, thing.Width(), 180);
    return *this;
}

Sea& Sea::Garden(const std::vector<Plant>& plants, const Point& from, const Point& to, float distance,
                 int count, int seed) {
    const auto chance = [=](int i, int k) { return Noise(i * 37.f + k * 911, seed * 11.f, 1, 1, seed + k); };
    // Spread evenly, in an order that mixes both ends; what stands lower is nearer.
    std::vector<std::pair<float, int>> order;
    // Steps of 0.618, taken modulo 1, fall into the gaps left before: with seed 0 they give 0,
    // 0.618, 0.236, 0.854. Any count is thus spread over the whole line.
    const auto place = [&](int i) { return std::fmod(i * 0.618f + seed * 0.37f, 1.f); };
    for (int i = 0; i < count; ++i)
        order.emplace_back(std::lerp(from.y, to.y, place(i)) + 26.f * i / count, i);
    // Sorting by height paints the upper, farther plants first, so that the lower ones cover them.
    std::sort(order.begin(), order.end());
    for (const auto& [y, i] : order) {
        // The factor 0.999 keeps the index below the size even for a chance of 1. The list must
        // not be empty if count is above 0.
        const Plant& plant = plants[size_t(chance(i, 0) * 0.999f * plants.size())];
        Stand(plant.grow(Grown(plant.size * (0.55f + 0.8f * chance(i, 1)), seed * 100 + i), *plant.clay),
              std::lerp(from.x, to.x, place(i)), y, distance * (1.08f - 0.16f * i / count),
              chance(i, 2) < 0.5f);
    }
    return *this;
}
