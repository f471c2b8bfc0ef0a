// Pictures that turn, grow and fade, drawn in the order in which they were added. Neighbours of the same
// picture and alpha share a draw. Nothing is allocated once the lists have grown.
//
//     sprites.Add({.texture = star, .x = 100, .y = 80, .height = 170});
//     sprites.Draw();                                  // and the list is empty again
#pragma once

#include <vector>

#include "engine/Shapes.h"

class GeoS;
class GTexture;

struct M3Sprite {
    const GTexture* texture = nullptr;  // not drawn while it loads
    const GTexture* mask = nullptr;     // cuts the picture with its red channel
    bool bAdd = true;                   // light is added to the screen; else the picture covers it
    double x = 0, y = 0;                // centre, in pixels
    double height = 0;
    double ratio = 1;     // width to height
    double angle = 0;     // radians, counter-clockwise on the screen
    double alpha = 1;     // light may have more than 1
    double offset_x = 0;  // shifts the picture against its place, in heights
    double offset_y = 0;
    Shapes::RectUV uv = {};
    Shapes::RectUV mask_uv = {};
};

class M3Sprites {
public:
    explicit M3Sprites(GeoS& geo);

    void Add(const M3Sprite& sprite);
    void Draw();
    void OnInit3D();  // a new GPU context: the old buffer is gone
    void Release();

private:
    struct Run {  // sprites that share a draw
        const GTexture* texture;
        const GTexture* mask;
        bool bAdd;
        double alpha;
        int first, count;
    };
    void DrawRun(const Run& run);

    GeoS& geo;
    GTech *TechAdd, *TechSprite;
    GShader *Shader, *MaskShader;
    std::vector<float> vertices;
    std::vector<Run> runs;
    GpuVertexBuffer buffer;
    int capacity = 0;  // sprites that the buffer holds
};
