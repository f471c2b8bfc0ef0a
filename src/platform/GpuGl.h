// Gpu on OpenGL ES 3. Works on whatever context is current: a window's, or one without a screen.
//
// How to write a program text (GpuProgramText). Both texts are GLSL ES 3.00 with a `void main()`; the version
// line, the precision (highp) and these names stand before them:
//
//   vertex text
//     in vec4 a0 ... a4     the vertex streams 0 to 4; a missing y or z reads 0, a missing w reads 1
//     V[0] ... V[255]       the vertex constants
//     clip                  vec4 to write: x right, y up, depth from 0 (near) to 1 (far) after division by w
//   fragment text
//     F[0] ... F[31]        the fragment constants
//     Sample0(uv) ... Sample3(uv)    the texture of that stage; (0, 0) is its top left corner
//     color                 vec4 to write
//
// What goes from one text to the other is declared in both: `out vec2 uv;` and `in vec2 uv;`. Registers may
// be indexed by an expression, V[int(a2.x)]; that costs a little more than plain numbers.
//
// Sample0 to Sample3 give plain colours while the source factor is "sourceAlpha", and colours multiplied by
// their alpha while it is another, so a text never corrects a texel to suit the blending. Textures from
// UploadBytes and render targets are read as they are.
//
// Everything is drawn with its top row first, into textures and into a back buffer of its own; Present turns
// the picture on its way into the window. So no program, scissor or culling has to know where it draws to.
#pragma once

#include <array>
#include <functional>
#include <vector>

#include "platform/Gpu.h"

class GpuGl final : public Gpu {
public:
    // An OpenGL ES 3 context is current. `swap` shows what was drawn into the window.
    explicit GpuGl(std::function<void()> swap);
    ~GpuGl() override;

    // A new context is current and the old one is gone with everything in it. Old numbers stay unknown.
    void StartContext();

    // The window in its own pixels. The picture fills it as far as its shape allows and is drawn that fine.
    void ResizeWindow(int width, int height);

    std::string DriverInfo() const override;

    GpuVertexBuffer CreateVertexBuffer(int vertices, int wordsPerVertex) override;
    void UploadVertices(GpuVertexBuffer buffer, int firstVertex, std::span<const float> words) override;
    GpuIndexBuffer CreateIndexBuffer(int indices) override;
    void UploadIndices(GpuIndexBuffer buffer, int firstIndex, std::span<const uint16_t> indices) override;
    GpuTexture CreateTexture(int width, int height, bool renderTarget, bool mips) override;
    bool UploadPicture(GpuTexture texture, int level, const Bitmap& picture) override;
    bool UploadBytes(GpuTexture texture, int level, std::span<const uint8_t> bytes) override;
    GpuProgram CreateProgram(const GpuProgramText& text) override;

    void Release(GpuVertexBuffer buffer) override;
    void Release(GpuIndexBuffer buffer) override;
    void Release(GpuTexture texture) override;
    void Release(GpuProgram program) override;

    void SetProgram(GpuProgram program) override;
    void SetTexture(int stage, GpuTexture texture) override;
    void SetVertexBuffer(int stream, GpuVertexBuffer buffer, const GpuStream& part) override;
    void SetCulling(GpuFace face) override;
    void SetDepthTest(bool write, GpuCompare mode) override;
    void SetBlendFactors(GpuBlend source, GpuBlend destination) override;
    void SetStencilActions(GpuFace face, GpuCompare mode, GpuStencil onBothPass, GpuStencil onDepthFail,
                           GpuStencil onDepthPassStencilFail) override;
    void SetStencilReference(uint32_t value, uint32_t readMask, uint32_t writeMask) override;
    void SetScissor(int x, int y, int width, int height) override;
    void ClearScissor() override;

    void SetVertexConstants(int first, std::span<const float> reals) override;
    void SetFragmentConstants(int first, std::span<const float> reals) override;

    void ConfigureBackBuffer(int width, int height) override;
    double PixelScale() const override { return target.scale; }
    void SetRenderToTexture(GpuTexture target) override;
    void SetRenderToBackBuffer() override;
    void Clear(float red, float green, float blue, float alpha, float depth) override;
    void DrawTriangles(GpuIndexBuffer indices, int firstIndex, int triangles) override;
    void Present() override;
    Bitmap ReadBackBuffer() override;

private:
    // Names are OpenGL's; 0 is none.
    struct Buffer {
        uint32_t name = 0;
        int count = 0;  // vertices or indices
        int words = 0;  // of 32 bits in a vertex
    };
    struct Target {
        uint32_t framebuffer = 0;
        uint32_t depthStencil = 0;
        int width = 0;  // texels
        int height = 0;
        double scale = 1;  // texels to a pixel of the game
    };
    struct Texture {
        uint32_t name = 0;
        int width = 0;
        int height = 0;
        int levels = 0;
        bool multiplied = false;  // colours multiplied by alpha
        Target target;            // of a render target
    };
    struct Program {
        uint32_t name = 0;
        int vertexRegisters = 0;  // how many constants the texts can read
        int fragmentRegisters = 0;
        int vertexLocation = -1;
        int fragmentLocation = -1;
        int plainLocation = -1;
        uint64_t vertexSeen = 0;  // the last change of a constant that was uploaded
        uint64_t fragmentSeen = 0;
        uint32_t plainSeen = 0;
        std::array<uint32_t, kStages> samplers{};
    };
    // The constants of one kind, each with the number of its last change.
    template <int N>
    struct Registers {
        std::array<float, N * 4> reals{};
        std::array<uint64_t, N> changes{};
        uint64_t lastChange = 0;

        void Set(int first, std::span<const float> values);
        void Upload(int location, int count, uint64_t& seen) const;
    };

    Texture MakeTexture(int width, int height, int levels, bool renderTarget);  // no name: refused
    void DeleteTexture(Texture& texture);
    bool Upload(GpuTexture texture, int level, const uint8_t* texels, bool multiplied);
    void MakeBackBuffer();
    void Bind(const Target& target);
    void ApplyScissor();
    void ApplyStencil();
    uint32_t SamplerFor(const GpuSampler& options);
    void PrepareDraw(Program& program);

    std::function<void()> swap;
    bool isSoftware = false;  // the driver draws without a GPU
    bool begun = false;       // it has been told to draw a first part of the frame
    int windowWidth = 0;
    int windowHeight = 0;

    // A serial number is a place in one of these lists. They only grow, so that no number comes again.
    std::vector<Buffer> vertexBuffers{1};
    std::vector<Buffer> indexBuffers{1};
    std::vector<Texture> textures{1};
    std::vector<Program> programs{1};
    std::array<uint32_t, 12> samplers{};
    std::vector<uint8_t> staging;  // texels on their way up

    Texture backBuffer;
    int backBufferWidth = 0;  // pixels of the game
    int backBufferHeight = 0;

    // State in force
    Registers<kVertexConstants> vertexConstants;
    Registers<kFragmentConstants> fragmentConstants;
    Target target;
    uint32_t program = 0;                    // serial
    std::array<uint32_t, kStages> stages{};  // serials of textures
    uint32_t boundProgram = 0;
    uint32_t boundIndices = 0;
    std::array<uint32_t, kStages> boundSamplers{};
    bool blendsBySourceAlpha = false;
    bool scissorOn = false;
    std::array<int, 4> scissor{};  // pixels of the game
    bool depthWrite = true;
    struct {
        uint32_t face, compare, bothPass, depthFail, stencilFail;  // OpenGL's words
        uint32_t reference, readMask, writeMask;
    } stencil{};
};
