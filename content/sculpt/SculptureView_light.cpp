// The light on a sculpture and on the sand around it
#include <algorithm>

#include "sculpt/SculptureView.h"

// Where Picture's light comes from, a little higher
static const Vec kSun = Unit({-0.3f, 0.8f, 0.55f});

Vec SculptureView::Normal(const Hit& hit, float step) const {
    const Detail detail = bodies[hit.body].isGlass ? Detail::All : Detail::NoGlass;
    Vec normal;
    for (const Vec& way : {Vec{1, -1, -1}, {-1, -1, 1}, {-1, 1, -1}, {1, 1, 1}})
        normal = normal + way * field.Distance(hit.at + way * step, detail);
    return Unit(normal);
}

// How much nearer things are than they would be over open ground, at several heights
float SculptureView::Openness(const Vec& p, const Vec& normal) const {
    float closed = 0, share = 1;
    for (const float part : {0.008f, 0.02f, 0.045f, 0.09f}) {
        const float way = part * size;
        closed += share * std::clamp(1 - field.Distance(p + normal * way, Detail::NoGlass) / way, 0.f, 1.f);
        share *= 0.75f;
    }
    return 1 - std::min(closed / 2.3f, 1.f);
}

// What passes the line to the sun closely takes a part of its light.
float SculptureView::Sun(const Vec& p, const Vec& normal) const {
    float light = 1;
    const Vec from = p + normal * (size * 0.006f);
    for (float way = size * 0.008f; way < size * 0.55f;) {
        const float free = field.Distance(from + kSun * way, Detail::Plain);
        light = std::min(light, 0.5f + 0.5f * free / (way * 0.16f));
        if (light <= 0) return 0;
        way += std::clamp(free * 0.8f, size * 0.006f, size * 0.06f);
    }
    return Smooth(0, 1, light);
}

Color SculptureView::Lit(const Hit& hit, const Vec& normal) const {
    const float open = Openness(hit.at, normal), towards = std::max(0.f, -Dot(normal, forward));
    const Clay clay = bodies[hit.body].clay({hit.at, normal, open});
    if (bodies[hit.body].isGlowing)
        return Mix(clay.base, clay.light, 0.75f * Smooth(0.3f, 1, towards)).Alpha(1);

    // As Picture does it: from the shade over the colour itself to the light
    const float sun = Sun(hit.at, normal), facing = Dot(normal, kSun) * 0.5f + 0.5f;
    const float lit = facing * std::lerp(0.62f, 1.f, sun) * std::lerp(0.45f, 1.05f, open);
    Color color = lit < 0.7f ? Mix(clay.shade, clay.base, Smooth(0.05f, 0.7f, lit))
                             : Mix(clay.base, clay.light, Smooth(0.7f, 1.08f, lit));
    color = Mix(color, Mix(clay.shade, Color(0x081438), 0.5f), Smooth(0.55f, 0, open) * 0.75f);
    // Light that comes back from the sand, and the bright water behind that shines along the rims
    const float low = Smooth(size * 0.35f, 0, hit.at.y);
    color = Mix(color, clay.light, std::max(0.f, -normal.y) * 0.25f * low * open);
    const float rim = std::pow(1 - towards, 3.f);
    color = Mix(color, Color(0xA8F0FF), rim * 0.32f * open * (0.4f + 0.6f * std::max(0.f, normal.y)));
    const float shine = std::max(0.f, Dot(normal, Unit(kSun - forward)));
    const float white = (std::pow(shine, 60.f) * 0.7f + std::pow(shine, 12.f) * 0.2f) * clay.gloss * sun;
    return Mix(color, Color(0xFFFFFF), std::min(white, 1.f)).Alpha(1);
}

// What the thing takes of the light on the sand; further away nothing
Color SculptureView::Shade(const Vec& ground) const {
    const float near = Smooth(size * 0.13f, size * 0.01f, field.Distance(ground));
    if (near <= 0) return {0, 0, 0, 0};
    float closed = 0, share = 1;
    for (const float part : {0.012f, 0.03f, 0.07f, 0.14f}) {
        const float way = part * size;
        closed += share * std::clamp(1 - field.Distance(ground + Vec{0, way, 0}) / way, 0.f, 1.f);
        share *= 0.8f;
    }
    const float shadow = 1 - Sun(ground, {0, 1, 0});
    return Color(0x0A2040, std::min(0.85f, closed * 0.27f + shadow * 0.22f) * near);
}
