#include "match3_view/M3TokenBatch.h"

#include <algorithm>
#include <string>

#include "engine/GeoS.h"

namespace {

constexpr int kUnitWords = 5;     // x, y, z, u, v
constexpr int kControlWords = 9;  // centre, size, alpha, brightness, corner in the atlas, part of a cell
constexpr int kQuadWords = 4 * kControlWords;
constexpr int kFirstCapacity = 128, kSpare = 32;

constexpr double kAtlasWidth = 1024, kAtlasHeight = 512;

// Corners of a square as the programs expect them: upper left, lower left, lower right, upper right.
struct Corner {
    int right, down;
};
constexpr Corner kCorners[] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};

}  // namespace

M3TokenBatch::M3TokenBatch(GeoS& geo)
    : geo(geo),
      Tech(geo.NewTech("m3tile")),
      BatchTokenShader(geo.NewShader("m3tile_batch_ground4")),
      WholeCellShader(geo.NewShader("m3tile_batch")) {
    control.resize(kFirstCapacity * kQuadWords);
}

void M3TokenBatch::AddUnitSquare(std::vector<float>& vertices, double texels) {
    for (const Corner& corner : kCorners) {
        const double u = corner.right ? texels - 1 : 1, v = corner.down ? texels - 1 : 1;
        for (const double word :
             {corner.right - 0.5, corner.down - 0.5, 0.0, u / kAtlasWidth, v / kAtlasHeight})
            vertices.push_back(float(word));
    }
}

void M3TokenBatch::Add(const Quad& quad) {
    if (quad.alpha <= 0) return;  // the program fades only alpha: what isn't there yet would shine
    const size_t at = size_t(quads++) * kQuadWords;
    if (at == control.size()) control.resize(at + (1 + kSpare) * kQuadWords);
    float* word = &control[at];
    // A quarter keeps half a texel from its neighbours in the atlas.
    const double insetU = quad.bQuarter ? 0.5 / kAtlasWidth : 0;
    const double insetV = quad.bQuarter ? 0.5 / kAtlasHeight : 0;
    for (const Corner& corner : kCorners) {
        *word++ = float(2 * quad.x / geo.lWidth);
        *word++ = float(-2 * quad.y / geo.lHeight);
        *word++ = float(2 * quad.side / geo.lWidth);
        *word++ = float(-2 * quad.side / geo.lHeight);
        *word++ = float(quad.alpha);
        *word++ = float(quad.brightness);
        *word++ = float(quad.u + (corner.right ? -insetU : insetU));
        *word++ = float(quad.v + (corner.down ? -insetV : insetV));
        *word++ = quad.bQuarter ? 0.5f : 1.f;
    }
}

// Makes the buffers as large as the list, which never shrinks.
bool M3TokenBatch::VerifyBatchTokenBuffers() {
    const int capacity = int(control.size() / kQuadWords);
    if (capacity == lBatchTokensNum) return false;
    geo.DevLog("BuildBatchTokenBuffers( " + std::to_string(capacity) + " )");
    Release();
    lBatchTokensNum = capacity;
    BatchControlVertexBuffer = geo.CreateVertexBuffer(4 * capacity, kControlWords);

    std::vector<float> units;
    const int squares = std::min(capacity, Shapes::kQuads);
    for (int i = 0; i < squares; ++i) AddUnitSquare(units, kCell);
    BatchTokenVertexBuffer = geo.CreateVertexBuffer(4 * squares, kUnitWords);
    geo.context3D->UploadVertices(BatchTokenVertexBuffer, 0, units);
    return true;
}

void M3TokenBatch::Draw(const GTexture& atlas, bool bWholeCells) {
    if (!quads) return;
    geo.context3D->UploadVertices(BatchControlVertexBuffer, 0, control);
    geo.SetTech(Tech);
    geo.SetShader(bWholeCells ? WholeCellShader : BatchTokenShader);
    geo.SetTextures(atlas.HWTexture);
    const float toCorner[] = {-1, 1, 0, 0};
    geo.context3D->SetVertexConstants(0, toCorner);

    // The shared indices reach for so many squares: more than any level needs, fewer than an editor can make.
    for (int first = 0; first < quads; first += Shapes::kQuads) {
        const int count = std::min(quads - first, Shapes::kQuads);
        const int vertex = 4 * first;
        geo.SetStreams(0, BatchTokenVertexBuffer, {{0, 3}, {3, 2}});
        geo.SetStreams(2, BatchControlVertexBuffer, {{0, 4, vertex}, {4, 4, vertex}, {8, 1, vertex}});
        geo.context3D->DrawTriangles(geo.RectIndexBuffer, 0, 2 * count);
        geo.dwTrianglesRendered += 2 * count;
        ++geo.dwObjectsRendered;
    }
}

void M3TokenBatch::Release() {
    if (BatchTokenVertexBuffer) geo.context3D->Release(BatchTokenVertexBuffer);
    if (BatchControlVertexBuffer) geo.context3D->Release(BatchControlVertexBuffer);
    OnInit3D();
}

void M3TokenBatch::OnInit3D() {
    BatchTokenVertexBuffer = BatchControlVertexBuffer = {};
    lBatchTokensNum = 0;
}
