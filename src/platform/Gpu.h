// The GPU in the game's own terms: buffers, textures, programs, numbered constants, states, draws.
// Two kinds exist: GpuGl draws with OpenGL ES 3; GpuRecorder draws nothing and counts what it is told,
// so that "one draw for all tokens" is a test and a frame's own cost can be measured.
//
// Settled here, once, for the whole game:
// - Clip space has x to the right and y up, both from -1 to 1, and depth from 0 (near) to 1 (far).
// - Pixels count from the top left corner, in render targets too.
// - The front of a triangle A, B, C is the side from which (B - A) x (C - A) points at the viewer;
//   in clip space that is the triangle whose corners run clockwise.
// - UploadPicture multiplies colours by their alpha. Programs read a texture through one helper, which gives
//   the plain colour back while the blending in force multiplies by source alpha itself.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

#include "platform/GpuState.h"

class Bitmap;

// Names of GPU objects. A number is never used twice, so equal numbers mean the very same object; 0 is none.
struct GpuTexture {
    uint32_t serial = 0;
    explicit operator bool() const { return serial != 0; }
    bool operator==(const GpuTexture&) const = default;
};
struct GpuVertexBuffer {
    uint32_t serial = 0;
    explicit operator bool() const { return serial != 0; }
    bool operator==(const GpuVertexBuffer&) const = default;
};
struct GpuIndexBuffer {
    uint32_t serial = 0;
    explicit operator bool() const { return serial != 0; }
    bool operator==(const GpuIndexBuffer&) const = default;
};
struct GpuProgram {
    uint32_t serial = 0;
    explicit operator bool() const { return serial != 0; }
    bool operator==(const GpuProgram&) const = default;
};

// What a vertex stream reads of a buffer.
struct GpuStream {
    int offset = 0;  // within a vertex, in reals
    int reals = 0;
    int firstVertex = 0;  // the one that index 0 means: a buffer may be longer than indices reach

    bool Fits(int vertices, int wordsPerVertex) const {
        return offset >= 0 && reals >= 1 && reals <= 4 && offset + reals <= wordsPerVertex &&
               firstVertex >= 0 && firstVertex < vertices;
    }
    bool operator==(const GpuStream&) const = default;
};

// How a program reads the texture of one stage.
struct GpuSampler {
    bool repeat = false;                              // else the edge is continued
    bool linear = true;                               // else the nearest texel
    enum Mips { None, Nearest, Linear } mips = None;  // others than None need a texture with mip levels
};

// One program. Texts are GLSL without version line and declarations of the common names: see GpuGl.h for what
// stands before them (attributes a0 to a4, constants V[] and F[], the texture helper Sample0 to Sample3).
struct GpuProgramText {
    std::string_view name;
    std::string_view vertex;
    std::string_view fragment;
    GpuSampler samplers[4];
};

class Gpu {
public:
    static constexpr int kVertexConstants = 256;
    static constexpr int kFragmentConstants = 32;
    static constexpr int kStreams = 5;
    static constexpr int kStages = 4;

    virtual ~Gpu() = default;

    virtual std::string DriverInfo() const = 0;

    // Objects. Creation gives none (0) when the GPU refuses, for lack of memory or after a loss.
    // Words are reals of 32 bits.
    virtual GpuVertexBuffer CreateVertexBuffer(int vertices, int wordsPerVertex) = 0;
    virtual void UploadVertices(GpuVertexBuffer buffer, int firstVertex, std::span<const float> words) = 0;
    virtual GpuIndexBuffer CreateIndexBuffer(int indices) = 0;
    virtual void UploadIndices(GpuIndexBuffer buffer, int firstIndex, std::span<const uint16_t> indices) = 0;
    virtual GpuTexture CreateTexture(int width, int height, bool renderTarget, bool mips) = 0;
    virtual bool UploadPicture(GpuTexture texture, int level, const Bitmap& picture) = 0;
    // Texels as they are, four bytes each: blue, green, red, alpha. False when there are too few bytes.
    virtual bool UploadBytes(GpuTexture texture, int level, std::span<const uint8_t> bytes) = 0;
    virtual GpuProgram CreateProgram(const GpuProgramText& text) = 0;  // none, and one log line, when refused

    virtual void Release(GpuVertexBuffer buffer) = 0;
    virtual void Release(GpuIndexBuffer buffer) = 0;
    virtual void Release(GpuTexture texture) = 0;
    virtual void Release(GpuProgram program) = 0;

    // State
    virtual void SetProgram(GpuProgram program) = 0;
    virtual void SetTexture(int stage, GpuTexture texture) = 0;
    virtual void SetVertexBuffer(int stream, GpuVertexBuffer buffer, const GpuStream& part) = 0;
    virtual void SetCulling(GpuFace face) = 0;
    virtual void SetDepthTest(bool write, GpuCompare mode) = 0;
    virtual void SetBlendFactors(GpuBlend source, GpuBlend destination) = 0;
    virtual void SetStencilActions(GpuFace face, GpuCompare mode, GpuStencil onBothPass,
                                   GpuStencil onDepthFail, GpuStencil onDepthPassStencilFail) = 0;
    virtual void SetStencilReference(uint32_t value, uint32_t readMask, uint32_t writeMask) = 0;
    virtual void SetScissor(int x, int y, int width, int height) = 0;
    virtual void ClearScissor() = 0;

    // Constants: registers of four reals from the given one on. They keep their values until overwritten,
    // whatever program is bound. What does not fit into the registers is dropped.
    virtual void SetVertexConstants(int first, std::span<const float> reals) = 0;
    virtual void SetFragmentConstants(int first, std::span<const float> reals) = 0;

    // Frame
    virtual void ConfigureBackBuffer(int width, int height) = 0;  // with depth and stencil
    virtual double PixelScale() const = 0;                        // real pixels for one of the game's
    virtual void SetRenderToTexture(GpuTexture target) = 0;       // with depth and stencil of its own
    virtual void SetRenderToBackBuffer() = 0;
    virtual void Clear(float red, float green, float blue, float alpha = 1, float depth = 1) = 0;
    virtual void DrawTriangles(GpuIndexBuffer indices, int firstIndex, int triangles) = 0;
    virtual void Present() = 0;
    virtual Bitmap ReadBackBuffer() = 0;  // what was presented last, with the alpha that blending left
};
