// Draws what lies on the cells without the batch, each picture in a draw of its own: plates,
// tokens with shadow, ground and cover, and the signs of the grid. Only a hint moves them,
// and nothing on the board changes.
#pragma once

#include "engine/RenderState.h"

class GeoS;
class GTexture;
class M3Board;
struct GroundPiece;
struct M3Token;

class M3TokenPainter {
public:
    explicit M3TokenPainter(GeoS& geo);

    // The board's corner in pixels of the screen, and the edge of a cell on a screen 1080 high.
    void Draw(const M3Board& board, const GTexture& atlas, double screen_x, double screen_y,
              int lNodeRefSize);
    void OnInit3D();  // a new GPU context: the old buffer is gone
    void Release();

private:
    void DrawPlate(const M3Board& board, const M3Token& plate);
    void DrawToken(const M3Board& board, const M3Token& token);
    void DrawShadow(const M3Token& token, double side, double wave);
    void DrawHolder(const M3Token& token, double wave);
    void DrawMarkers(const M3Board& board);
    void DrawPiece(const GroundPiece& piece);
    void DrawCell(double u, double v) { DrawSquare(TokenShader, 0, u, v); }
    void DrawSquare(GShader* shader, int square, double u, double v);
    void MoveTo(const M3Board& board, const M3Token& token);

    GeoS& geo;
    GTech *Tech, *TechAdd;
    GShader *TokenShader, *TokenShadowShader;
    GpuVertexBuffer TokenVertexBuffer;  // two squares: with a cell of the atlas, and with a quarter of one

    double left = 0, top = 0;  // of the board
    double node = 0;           // edge of a cell, in pixels
    struct Pen {               // for the next picture; what a layer doesn't set stays from the one before
        double x = 0, y = 0, side = 0;
        double alpha = 1, brightness = 1;
    } pen;
};
