/*
 * Collects sprites as finished screen corners and draws them together. Add turns each sprite into
 * four vertices and either lengthens the last run or opens a new one; Draw uploads all vertices at
 * once, issues one draw for each run and empties both lists. Runs keep bare texture pointers, so
 * the textures must live until Draw.
 */
#include "match3_view/M3Sprites.h"

#include <algorithm>
#include <cmath>

#include "engine/GeoS.h"

namespace {

constexpr int kVertexWords = 7;  // x, y, z, u, v, and the place in the mask
constexpr int kSpriteWords = 4 * kVertexWords;

}  // namespace

M3Sprites::M3Sprites(GeoS& geo)
    : geo(geo),
      TechAdd(geo.NewTech("m3particles_add")),
      TechSprite(geo.NewTech("m3particles_sprite")),
      Shader(geo.NewShader("aqua_particles")),
      MaskShader(geo.NewShader("aqua_particles_shards")) {}

void M3Sprites::Add(const M3Sprite& sprite) {
    if (geo.lRenderMode != RENDER_MODE_DEFAULT) return;
    if (!sprite.texture || !sprite.texture->bValid || (sprite.mask && !sprite.mask->bValid)) return;
    const int index = int(vertices.size() / kSpriteWords);
    // The shared index buffer reaches for no more squares than this, so further sprites are
    // dropped until the next Draw.
    if (index == Shapes::kQuads) return;

    const double sine = std::sin(sprite.angle), cosine = std::cos(sprite.angle);
    // The offset is added before the turn and doesn't turn with the picture. Both directions count
    // in heights: 0.5 at height 170 moves it by 85 pixels, whatever the ratio.
    const double centreX = sprite.x + sprite.offset_x * sprite.height;
    const double centreY = sprite.y + sprite.offset_y * sprite.height;
    const auto corner = [&](double right, double up, double u, double v, double mask_u, double mask_v) {
        const double dx = right * sprite.height * sprite.ratio, dy = up * sprite.height;
        const double px = centreX + dx * cosine - dy * sine, py = centreY - dx * sine - dy * cosine;
        for (const double word :
             {2 * px / geo.lWidth - 1, 1 - 2 * py / geo.lHeight, 0.0, u, v, mask_u, mask_v})
            vertices.push_back(float(word));
    };
    const Shapes::RectUV &uv = sprite.uv, &mask = sprite.mask_uv;
    corner(-0.5, 0.5, uv.u0, uv.v0, mask.u0, mask.v0);
    corner(-0.5, -0.5, uv.u0, uv.v1, mask.u0, mask.v1);
    corner(0.5, -0.5, uv.u1, uv.v1, mask.u1, mask.v1);
    corner(0.5, 0.5, uv.u1, uv.v0, mask.u1, mask.v0);

    // Only the last run is compared, which keeps the order of drawing: pictures A, A, B, A make
    // three runs, not two. Alpha has to match because DrawRun sets it once for the whole run.
    if (!runs.empty()) {
        Run& last = runs.back();
        if (last.texture == sprite.texture && last.mask == sprite.mask && last.bAdd == sprite.bAdd &&
            last.alpha == sprite.alpha) {
            ++last.count;
            return;
        }
    }
    runs.push_back({sprite.texture, sprite.mask, sprite.bAdd, sprite.alpha, index, 1});
}

void M3Sprites::Draw() {
    if (runs.empty()) return;
    const int count = int(vertices.size() / kSpriteWords);
    if (count > capacity) {
        Release();
        // Must follow Release, which sets the capacity to 0. Doubling leaves room to grow: 5
        // sprites make a buffer for 10.
        capacity = std::max(2 * count, 8);
        buffer = geo.CreateVertexBuffer(4 * capacity, kVertexWords);
    }
    // The runs end at the last sprite added, so the padding is uploaded but not drawn.
    vertices.resize(size_t(capacity) * kSpriteWords);  // written whole, the buffer never waits for the GPU
    geo.context3D->UploadVertices(buffer, 0, vertices);
    geo.SetVertexMatrix(0, CMatrix());
    for (const Run& run : runs) DrawRun(run);
    geo.SetTech(TechSprite);  // windows that come later set no blending
    vertices.clear();
    runs.clear();
}

void M3Sprites::DrawRun(const Run& run) {
    geo.SetTech(run.bAdd ? TechAdd : TechSprite);
    geo.SetShader(run.mask ? MaskShader : Shader);
    geo.SetTextures(run.texture->HWTexture, run.mask ? run.mask->HWTexture : GpuTexture());
    if (run.mask)
        geo.SetStreams(buffer, {{0, 3}, {3, 2}, {5, 2}});
    else
        geo.SetStreams(buffer, {{0, 3}, {3, 2}});
    const float fade[] = {0, 0, float(run.alpha), 1.f / 255};
    geo.context3D->SetFragmentConstants(1, fade);
    // A sprite has six indices and two triangles, so a run that starts at sprite 3 starts at index
    // 18.
    geo.context3D->DrawTriangles(geo.RectIndexBuffer, 6 * run.first, 2 * run.count);
    geo.dwTrianglesRendered += 2 * run.count;
    ++geo.dwObjectsRendered;
}

void M3Sprites::Release() {
    if (buffer) geo.context3D->Release(buffer);
    OnInit3D();
}

// Only forgets the handle, as a lost context leaves nothing to release. With capacity 0, the next
// Draw that has sprites makes a new buffer; sprites already added stay in the lists.
void M3Sprites::OnInit3D() {
    buffer = {};
    capacity = 0;
}
