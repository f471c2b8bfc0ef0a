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
    void ResizeWindow(int width, int height);  // where Present draws to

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
    void SetVertexBuffer(int stream, GpuVertexBuffer buffer, int offset, int reals) override;
    void SetCulling(std::string_view face) override;
    void SetDepthTest(bool write, std::string_view compareMode) override;
    void SetBlendFactors(std::string_view source, std::string_view destination) override;
    void SetStencilActions(std::string_view face, std::string_view compareMode, std::string_view onBothPass,
                           std::string_view onDepthFail, std::string_view onDepthPassStencilFail) override;
    void SetStencilReference(uint32_t value, uint32_t readMask, uint32_t writeMask) override;
    void SetScissor(int x, int y, int width, int height) override;
    void ClearScissor() override;

    void SetVertexConstants(int first, std::span<const float> reals) override;
    void SetFragmentConstants(int first, std::span<const float> reals) override;

    void ConfigureBackBuffer(int width, int height) override;
    void SetRenderToTexture(GpuTexture target) override;
    void SetRenderToBackBuffer() override;
    void Clear(float red, float green, float blue, float alpha, float depth) override;
    void DrawTriangles(GpuIndexBuffer indices, int firstIndex, int triangles) override;
    void Present() override;
    Bitmap ReadBackBuffer() override;

private:
    // Names of OpenGL objects; 0 is none.
    struct Buffer {
        uint32_t name = 0;
        int count = 0;  // vertices or indices
        int words = 0;  // of 32 bits in a vertex
    };
    struct Texture {
        uint32_t name = 0;
        int width = 0;
        int height = 0;
        int levels = 0;
        bool multiplied = false;    // colours multiplied by alpha
        uint32_t framebuffer = 0;   // of a render target
        uint32_t depthStencil = 0;  // the same
    };
    struct Program {
        uint32_t name = 0;
        int vertexRegisters = 0;  // how many of the constants it can read
        int fragmentRegisters = 0;
        int vertexLocation = -1;
        int fragmentLocation = -1;
        int plainLocation = -1;
        uint64_t vertexSeen = 0;  // up to which change the constants were uploaded
        uint64_t fragmentSeen = 0;
        uint32_t plainSeen = 0;
        std::array<uint32_t, kStages> samplers{};
    };
    // Constants of one kind, each with the number of its last change.
    template <int N>
    struct Registers {
        std::array<float, N * 4> reals{};
        std::array<uint64_t, N> changed{};
        uint64_t lastChange = 1;

        void Set(int first, std::span<const float> values);
        void Upload(int location, int count, uint64_t& seen) const;
    };
    struct Target {
        uint32_t framebuffer = 0;
        int width = 0;
        int height = 0;
    };

    uint32_t SamplerFor(const GpuSampler& options);
    void BindTarget(const Target& target);
    void PrepareDraw(Program& program);
    void DeleteTexture(Texture& texture);

    std::function<void()> swap;
    int windowWidth = 0;
    int windowHeight = 0;

    // A serial number is a place in one of these lists, which only grow.
    std::vector<Buffer> vertexBuffers{1};
    std::vector<Buffer> indexBuffers{1};
    std::vector<Texture> textures{1};
    std::vector<Program> programs{1};
    std::array<uint32_t, 12> samplers{};

    Texture backBuffer;
    Target target;

    // State in force
    Registers<kVertexConstants> vertexConstants;
    Registers<kFragmentConstants> fragmentConstants;
    uint32_t program = 0;  // serial
    uint32_t boundProgram = 0;
    uint32_t boundIndices = 0;
    std::array<uint32_t, kStages> stageSerial{};
    std::array<uint32_t, kStages> boundSamplers{};
    bool blendsBySourceAlpha = false;
    uint32_t stencilFace = 0;
    uint32_t stencilCompare = 0;
    uint32_t stencilReference = 0;
    uint32_t stencilReadMask = 255;
};
