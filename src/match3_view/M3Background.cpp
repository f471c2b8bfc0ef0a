#include "match3_view/M3Background.h"

#include "engine/GeoS.h"
#include "match3/M3Board.h"
#include "shaders/Registers.h"

namespace {

// The picture is a grid of 4 x 4 cells: the tile, and 14 border pieces by their code.
constexpr int kCells = 4;
constexpr double kInset = 1.0 / 512;

// A board seen in half cells, with one more on every side. That is where the border runs.
struct HalfCells {
    explicit HalfCells(const M3Board& board)
        : board(board), columns(2 * board.map_nodes_x + 2), rows(2 * board.map_nodes_y + 2) {}

    bool IsUsed(int i, int j) const {
        if (i < 1 || j < 1 || i > columns - 2 || j > rows - 2) return false;
        return board.map_config[board.NodeIndex((i - 1) / 2, (j - 1) / 2)].bUsed;
    }
    // Which corners of a half cell outside the board touch it: 1 lower right, 2 lower left, 4 upper right,
    // 8 upper left. 0 also inside the board.
    int BorderCode(int i, int j) const {
        if (IsUsed(i, j)) return 0;
        const auto touches = [&](int dx, int dy) {
            return IsUsed(i + dx, j) || IsUsed(i, j + dy) || IsUsed(i + dx, j + dy);
        };
        return touches(1, 1) + 2 * touches(-1, 1) + 4 * touches(1, -1) + 8 * touches(-1, -1);
    }

    const M3Board& board;
    const int columns, rows;
};

}  // namespace

M3Background::M3Background(GeoS& geo)
    : geo(geo),
      Tech(geo.NewTech("m3tile")),
      MapShader(geo.NewShader("m3node")),
      NodeTexture(geo.LoadTexture("interface/playback_s.png", true)) {}

void M3Background::BuildMapBuffers(const M3Board& board) {
    Release();
    if (!geo.context3D) return;

    std::vector<float> vertices;
    // Pixels of the board; the cell of the picture, with what is left out at its upper left and lower right.
    const auto add = [&](double x, double y, double side, int code, double inset, double inset1) {
        const float left = float(2 * x / geo.lWidth - 1), right = float(2 * (x + side) / geo.lWidth - 1);
        const float top = float(1 - 2 * y / geo.lHeight), bottom = float(1 - 2 * (y + side) / geo.lHeight);
        const double u = double(code % kCells) / kCells, v = double(code / kCells) / kCells;
        const float u0 = float(u + inset), u1 = float(u + 1.0 / kCells - inset1);
        const float v0 = float(v + inset), v1 = float(v + 1.0 / kCells - inset1);
        for (const float word : {left,  top,    0.f, u0, v0, left,  bottom, 0.f, u0, v1,
                                 right, bottom, 0.f, u1, v1, right, top,    0.f, u1, v0})
            vertices.push_back(word);
    };

    const double side = board.node_size, half = side / 2;
    for (const M3Node& cell : board.map_config)
        if (cell.bUsed) add(cell.node_x * side, cell.node_y * side, side, 0, kInset, kInset);
    // A pixel, or what the empty last texels of a piece take up on a large screen: no gaps
    const double overlap = std::max(1., half / 63);
    const HalfCells grid(board);
    for (int j = 0; j < grid.rows; ++j)
        for (int i = 0; i < grid.columns; ++i)
            if (const int code = grid.BorderCode(i, j))
                add((i - 1) * half, (j - 1) * half, half + overlap, code, 2 * kInset, 0);

    quads = int(vertices.size() / 20);
    if (!quads) return;
    std::vector<uint16_t> indices;
    for (int i = 0; i < quads; ++i)
        for (const int corner : {0, 1, 2, 0, 2, 3}) indices.push_back(uint16_t(4 * i + corner));
    VertexBuffer = geo.CreateVertexBuffer(4 * quads, 5);
    IndexBuffer = geo.CreateIndexBuffer(6 * quads);
    geo.context3D->UploadVertices(VertexBuffer, 0, vertices);
    geo.context3D->UploadIndices(IndexBuffer, 0, indices);
}

void M3Background::Release() {
    if (VertexBuffer) geo.context3D->Release(VertexBuffer);
    if (IndexBuffer) geo.context3D->Release(IndexBuffer);
    OnInit3D();
}

void M3Background::OnInit3D() {
    VertexBuffer = {};
    IndexBuffer = {};
    quads = 0;
}

bool M3Background::IsReady() const {
    return NodeTexture && NodeTexture->bValid && VertexBuffer && IndexBuffer;
}

void M3Background::Render(const M3Board& board, double screen_x, double screen_y) {
    const double radius = board.fOpenWaveRadius;
    geo.SetTech(Tech);
    geo.SetShader(MapShader);
    geo.SetTextures(NodeTexture->HWTexture);
    geo.SetStreams(VertexBuffer, {{0, 3}, {3, 2}});
    geo.context3D->SetVertexConstants(
        0, Pack(Register{2 * screen_x / geo.lWidth, -2 * screen_y / geo.lHeight, 1.5 * radius * radius},
                Register{board.fWaveCenterX, board.fWaveCenterY, 0, 1}));
    geo.context3D->DrawTriangles(IndexBuffer, 0, 2 * quads);
    geo.dwTrianglesRendered += 2 * quads;
    ++geo.dwObjectsRendered;
}
