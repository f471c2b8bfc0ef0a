// Gpu that draws nothing: it hands out numbers, keeps the state that it is told and counts what a real one
// would have had to do. For tests and for measuring what a frame costs without the GPU.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "platform/Gpu.h"

class GpuRecorder final : public Gpu {
public:
    struct Draw {
        GpuProgram program;
        std::array<GpuTexture, kStages> textures;
        std::array<GpuVertexBuffer, kStreams> streams;  // none also where a stream doesn't fit its buffer
        GpuTexture target;                              // none: the back buffer
        std::string_view sourceFactor, destinationFactor;
        int firstIndex;
        int triangles;
    };

    // What was asked for since the last Reset
    std::vector<Draw> draws;
    int stateCalls = 0;  // programs, textures, buffers, culling ... set; constants are not counted
    int uploads = 0;
    size_t uploadedBytes = 0;
    int presents = 0;
    std::vector<std::string> log;  // a line for each state call, clear and present, only with keepLog
    bool keepLog = false;
    void Reset();

    // What is in force
    std::array<std::array<float, 4>, kVertexConstants> vertexConstants{};
    std::array<std::array<float, 4>, kFragmentConstants> fragmentConstants{};
    std::string culling = "none";
    bool depthWrite = true;
    std::string depthCompare = "always";
    std::array<int, 4> scissor{};  // x, y, width, height; all 0: none

    // What exists
    int textures = 0;
    int vertexBuffers = 0;
    int indexBuffers = 0;
    int programs = 0;
    std::vector<std::string> programNames;  // every program ever made

    double pixelScale = 1;
    int refusals = 0;    // this many creations of buffers and textures from now on give none
    void LoseObjects();  // as a lost context does: everything is gone, numbers stay used

    std::string DriverInfo() const override { return "Recorder"; }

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
    double PixelScale() const override { return pixelScale; }
    void SetRenderToTexture(GpuTexture target) override;
    void SetRenderToBackBuffer() override;
    void Clear(float red, float green, float blue, float alpha, float depth) override;
    void DrawTriangles(GpuIndexBuffer indices, int firstIndex, int triangles) override;
    void Present() override;
    Bitmap ReadBackBuffer() override;

private:
    enum Kind : uint8_t { kGone, kVertexBuffer, kIndexBuffer, kTexture, kProgram };
    struct Object {
        Kind kind = kGone;
        int width = 0;   // of a texture, in texels; of a buffer, its vertices or indices
        int height = 0;  // of a texture; of a vertex buffer, its words per vertex
    };

    uint32_t Add(Kind kind, int width, int height, int& count);
    void Remove(uint32_t serial, Kind kind, int& count);
    const Object* Find(uint32_t serial, Kind kind) const;
    bool Refuses();
    void CountUpload(size_t bytes);
    void Note(std::string_view call, std::string_view words);

    std::vector<Object> objects{1};  // a serial number is a place in this list
    Draw next{};                     // the state that the next draw will have
    int backBufferWidth = 0;
    int backBufferHeight = 0;
};
