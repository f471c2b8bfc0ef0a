// What lies under the tokens: a tile for each cell of the board and a rounded border around them. It comes
// into view with the opening wave, and leaves with the closing one.
#pragma once

#include <memory>

#include "engine/RenderState.h"

class GeoS;
class GTexture;
class M3Board;

class M3Background {
public:
    explicit M3Background(GeoS& geo);

    void BuildMapBuffers(const M3Board& board);  // cells, their size or the screen have changed
    void OnInit3D();                             // a new GPU context: the old buffers are gone
    void Release();

    bool IsReady() const;
    void Render(const M3Board& board, double screen_x, double screen_y);

private:
    GeoS& geo;
    GTech* Tech;
    GShader* MapShader;
    std::shared_ptr<GTexture> NodeTexture;
    GpuVertexBuffer VertexBuffer;
    GpuIndexBuffer IndexBuffer;
    int quads = 0;
};
