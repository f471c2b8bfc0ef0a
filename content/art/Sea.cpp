#include "art/Sea.h"

#include <algorithm>
#include <cmath>

static Color Grey(float light) {
    return {light, light, light};
}

Sea::Sea(Picture& picture, const WaterColors& colors)
    : picture(picture), colors(colors), lit(picture.Layer()) {
    lit.Fill(Color(0x000000));
}

Color Sea::Haze(float y) const {
    const float t = std::clamp(y / picture.Height(), 0.f, 1.f);
    return t < 0.45f ? Mix(colors.light, colors.middle, Smooth(0, 0.45f, t))
                     : Mix(colors.middle, colors.deep, Smooth(0.45f, 1.05f, t));
}

Sea& Sea::Water(float sunX) {
    const float width = picture.Width(), height = picture.Height();
    picture.Fill(Paint([=, this](float x, float y) {
        // Under the sun the light reaches deeper, and the sides are darker.
        const float aside = (x / width - sunX) * 1.25f;
        const float depth = y + height * (0.42f * aside * aside - 0.02f);
        const Color color = Haze(depth);
        // The surface from below: bright flat waves
        const float wave = Noise(x * 0.35f, y * 2.4f, 60, 3, 11);
        const float near = Smooth(height * 0.14f, 0, y + height * 0.2f * std::abs(aside));
        return Mix(color, Color(0xFFFFFF), near * Smooth(0.45f, 0.85f, wave) * 0.4f);
    }));
    return *this;
}

// A line of chance, drawn once and not for every pixel that follows it.
static std::vector<float> NoiseLine(int count, float step, float size, int octaves, int seed) {
    std::vector<float> line(count);
    for (int i = 0; i < count; ++i) line[i] = Noise(i * step + 500, 0, size, octaves, seed);
    return line;
}

Sea& Sea::Rays(int seed, float strength, float sunX) {
    const float sun = picture.Width() * sunX, above = picture.Height() * 0.55f, height = picture.Height();
    constexpr int kSteps = 2000;  // over half a turn
    const std::vector<float> broad = NoiseLine(kSteps + 1, 314.f / kSteps, 13, 2, seed),
                             fine = NoiseLine(kSteps + 1, 314.f / kSteps, 3.2f, 2, seed + 1);
    picture.Light(Paint([&, this](float x, float y) {
        const float angle = std::atan2(x - sun, y + above);
        const int step = std::clamp(int((angle / 3.1416f + 0.5f) * kSteps), 0, kSteps);
        const float beam = Smooth(0.44f, 0.85f, broad[step]) * (0.55f + 0.75f * fine[step]);
        const float reach = Smooth(height * 0.95f, height * 0.05f, y) * Smooth(1.15f, 0.3f, std::abs(angle));
        return Mix(colors.light, Color(0xFFFFFF), 0.35f)
            .Alpha(std::min(beam, 0.9f) * reach * 0.38f * strength);
    }));
    return *this;
}

Sea& Sea::Stone(const Mask& body, float distance, int seed) {
    const Color dark = Mix(colors.deep, Color(0x06163A), 0.35f),
                bright = Mix(colors.middle, colors.light, 0.35f);
    const float shallow = picture.Height() * 0.3f;
    picture.Fill(body, Paint([=, this](float x, float y) {
                     // Light from above picks out the ledges.
                     const auto rise = [&](float row) { return Noise(x, row, 170, 4, seed + 7); };
                     const float ledge = (rise(y + 9) - rise(y - 9)) * 3.6f;
                     const Color stone = Mix(dark, bright, std::clamp(0.3f + ledge, 0.f, 0.9f));
                     return Mix(stone, Haze(std::max(y, shallow)), distance);
                 }));
    lit.Fill(body, Grey(0.25f * (1 - distance)));
    return *this;
}

Sea& Sea::Hills(float height, float distance, int seed, float open) {
    const float width = picture.Width(), all = picture.Height(), scale = picture.Scale();
    std::vector<float> tops = NoiseLine(int(width * scale) + 1, 1 / scale, width * 0.16f, 5, seed);
    for (size_t i = 0; i < tops.size(); ++i) {
        const float aside = std::abs(i / scale / width - 0.5f) * 2;
        tops[i] = all * 0.86f - height * (1 - open * Smooth(0.95f, 0.15f, aside)) * (0.35f + 0.9f * tops[i]);
    }
    const Mask ridge = picture.Of(Paint(
        [&](float x, float y) { return Color(1, 1, 1, Smooth(-1.5f, 1.5f, y - tops[int(x * scale)])); }));
    return Stone(ridge.Soft(1 + distance * 4), distance, seed);
}

Sea& Sea::Cliffs(float reach, float distance, int seed) {
    const float width = picture.Width(), height = picture.Height(), scale = picture.Scale();
    const int rows = int(height * scale) + 1;
    const std::vector<float> left = NoiseLine(rows, 1 / scale, height * 0.22f, 5, seed),
                             right = NoiseLine(rows, 1 / scale, height * 0.22f, 5, seed + 1);
    const Mask walls = picture.Of(Paint([&](float x, float y) {
        const int row = int(y * scale);
        const float fromSide = std::min(x, width - x), edge = (x < width / 2 ? left : right)[row];
        // Overhanging at the top, and spreading out towards the floor
        const float lean = 0.75f + 0.5f * std::abs(y / height - 0.35f);
        return Color(1, 1, 1, Smooth(-1.5f, 1.5f, reach * lean * (0.35f + 1.3f * edge) - fromSide));
    }));
    return Stone(walls.Soft(1 + distance * 4), distance, seed);
}

// The sand in flat light at this height of the picture; far away it turns blue.
Color Sea::Sand(float y) const {
    const float near = std::clamp((y - floorTop) / (picture.Height() - floorTop), 0.f, 1.f);
    return Mix(sand, Mix(colors.middle, Color(0xE8F0FF), 0.45f), std::lerp(0.7f, 0.03f, std::sqrt(near)));
}

Sea& Sea::Floor(float top, const Color& sandColor, int seed, float ripples) {
    const float height = picture.Height();
    sand = sandColor, floorTop = top;
    const Mask ground = picture.Of(Paint([=](float x, float y) {
        const float edge = top + 14 * (Noise(x + seed * 500, 0, 300, 3, seed) - 0.5f);
        return Color(1, 1, 1, Smooth(-2.5f, 2.5f, y - edge));
    }));
    picture.Fill(ground, Paint([=, this](float x, float y) {
                     // Ripples come closer together with distance.
                     const float near = std::clamp((y - top) / (height - top), 0.f, 1.f);
                     const float away = 1 / (near + 0.22f);
                     const float across = (x - picture.Width() / 2) * away;
                     const float bend = Noise(across + 9000, away * 300, 330, 3, seed + 3);
                     const float ripple = std::sin(away * 26 + bend * 13 + across * 0.004f);
                     const float grain = Noise(across * 1.6f + 9000, away * 900, 22, 3, seed + 5) - 0.5f;
                     const Color color = Mix(Sand(y), Color(0x8A6A4A), 0.1f),
                                 shade(color.r * 0.72f, color.g * 0.64f, color.b * 0.66f);
                     return Mix(
                         Mix(color, shade,
                             Smooth(0.2f, 1.1f, -ripple) * 0.24f * ripples + std::max(0.f, grain) * 0.3f),
                         Color(0xFFFFFF), Smooth(0.3f, 1, ripple) * 0.16f * ripples);
                 }));
    lit.Fill(ground, Paint([=](float, float y) {
                 return Grey(0.3f + 0.3f * Smooth(top, top + (height - top) / 2, y));
             }));
    return *this;
}

Sea& Sea::Stand(const Picture& thing, float x, float y, float distance, bool isMirrored) {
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
        far.Of(Paint([=](float, float py) { return Color(1, 1, 1, Smooth(height * 0.7f, height, py)); })),
        Mix(colors.deep, Haze(y), 0.2f).Alpha(0.5f));
    if (distance > 0.45f) far.Blur(distance * 2);
    far.Tint(Haze(y - height * 0.4f), distance);
    const float width = wide * (isMirrored ? -1 : 1);
    Picture shadow(wide * 1.16f, sink * 2.4f, 0.5f);
    shadow.Fill(Paint([&](float px, float py) {
        return Mix(colors.deep, Color(0x06163A), 0.4f)
            .Alpha(0.55f * (1 - distance) *
                   Smooth(1, 0, std::hypot(px / shadow.Width() * 2 - 1, py / shadow.Height() * 2 - 1)));
    }));
    picture.Put(shadow, x, y - sink * 0.3f, shadow.Width());
    picture.Put(far, x, y - height / 2, width);
    lit.Put(far.Tint(Grey(0.75f * (1 - distance)), 1), x, y - height / 2, width);
    if (y < floorTop) return *this;
    // A little sand has gathered in front of its foot.
    Picture drift(wide, sink * 3, 1);
    drift.Fill(Paint([&](float px, float py) {
        const float aside = px / drift.Width() * 2 - 1, down = py / drift.Height();
        const float top = 0.3f + 0.3f * aside * aside + 0.25f * (Noise(px + x, 7, wide * 0.12f, 3, 5) - 0.5f);
        return Sand(y).Alpha(Smooth(top - 0.08f, top + 0.12f, down) * Smooth(1, 0.6f, down) *
                             Smooth(1, 0.7f, std::abs(aside)));
    }));
    picture.Put(drift, x, y + sink * 0.45f, drift.Width());
    return *this;
}

Sea& Sea::Bubbles(float x, float y, int count, int seed) {
    for (int i = 0; i < count; ++i) {
        const float aside = Noise(i * 37.f, seed * 11.f, 1, 1, seed) - 0.5f, up = float(i) / count;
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
