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
    void Add(const Quad& quad);
    void Draw(const GTexture& atlas);  // and the list is empty again

    void OnInit3D();  // a new GPU context: the old buffers are gone
    void Release();

private:
    GeoS& geo;
};
