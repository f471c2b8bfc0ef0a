// Square pictures from the token atlas, all in one draw: plates, tokens and their shadows, covers, ground and
// markers. Nothing is allocated once the list has grown.
#pragma once

#include <vector>

#include "engine/RenderState.h"

class GeoS;
class GTexture;

class M3TokenBatch {
public:
    explicit M3TokenBatch(GeoS& geo);

    struct Quad {
        double x, y;  // centre, in pixels
        double side;
        double alpha = 1;
        double brightness = 1;  // above 1 glows, 0 is a shadow
        double u = 0, v = 0;    // upper left corner in the atlas
        bool bQuarter = false;  // a quarter of a cell
    };
    static constexpr double kCell = 64;  // edge in the atlas, in texels
    // A square around 0 with the upper left `texels` of the atlas, less one on every side: x, y, z, u, v.
    static void AddUnitSquare(std::vector<float>& vertices, double texels);

    void Start() { quads = 0; }
    void Add(const Quad& quad);
    bool VerifyBatchTokenBuffers();  // makes room for them; true when there wasn't enough
    void Draw(const GTexture& atlas, bool bWholeCells = false);  // on: the earlier program, without quarters

    void OnInit3D();  // a new GPU context: the old buffers are gone
    void Release();

private:
    GeoS& geo;
    GTech* Tech;
    GShader *BatchTokenShader, *WholeCellShader;
    GpuVertexBuffer BatchTokenVertexBuffer;    // squares, each with one cell of the atlas
    GpuVertexBuffer BatchControlVertexBuffer;  // what makes each of them a token
    int lBatchTokensNum = 0;                   // squares that both hold
    std::vector<float> control;
    int quads = 0;
};
