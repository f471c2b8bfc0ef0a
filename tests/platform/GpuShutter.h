// A GPU that passes everything on to another one, but draws only while it is open. A long walk through the
// game with software drawing spends its time on pictures that nobody looks at; this leaves them out. What is
// drawn into a texture may be shown later, and is always drawn.
#pragma once

#include "platform/Bitmap.h"
#include "platform/Gpu.h"

// Only Clear, DrawTriangles and Present look at the shutter. Every other call goes through even
// while it is closed, so that resources and state are up to date when it opens. What a new method
// of Gpu does here has to be decided by the same rule: state passes, pictures wait.
class GpuShutter : public Gpu {
public:
    explicit GpuShutter(Gpu& gpu, bool bOpen = true) : bOpen(bOpen), gpu(gpu) {}

    // May be changed between any two calls. Opened in the middle of a frame, it lets through only
    // the draws that follow, so a whole picture needs it open from the frame's Clear on.
    bool bOpen;

    void Clear(float red, float green, float blue, float alpha, float depth) override {
        // Follows the same rule as the draws: if it alone went through, a closed frame would wipe
        // the back buffer and leave it empty.
        if (bOpen || bToTexture) gpu.Clear(red, green, blue, alpha, depth);
    }
    void DrawTriangles(GpuIndexBuffer indices, int firstIndex, int triangles) override {
        if (bOpen || bToTexture) gpu.DrawTriangles(indices, firstIndex, triangles);
    }
    void Present() override {
        // Doesn't ask for the target, since it concerns the back buffer alone. While closed, the
        // window gets no new picture.
        if (bOpen) gpu.Present();
    }

    std::string DriverInfo() const override { return gpu.DriverInfo(); }
    // Handles are those of the GPU behind, unchanged, so they are valid on either of the two.
    GpuVertexBuffer CreateVertexBuffer(int vertices, int words) override {
        return gpu.CreateVertexBuffer(vertices, words);
    }
    // Uploads pass while closed as well: a buffer filled now may be drawn from after the opening,
    // and nobody would fill it again.
    void UploadVertices(GpuVertexBuffer buffer, int first, std::span<const float> words) override {
        gpu.UploadVertices(buffer, first, words);
    }
    GpuIndexBuffer CreateIndexBuffer(int indices) override { return gpu.CreateIndexBuffer(indices); }
    void UploadIndices(GpuIndexBuffer buffer, int first, std::span<const uint16_t> indices) override {
        gpu.UploadIndices(buffer, first, indices);
    }
    GpuTexture CreateTexture(int width, int height, bool renderTarget, bool mips) override {
        return gpu.CreateTexture(width, height, renderTarget, mips);
    }
    bool UploadPicture(GpuTexture texture, int level, const Bitmap& picture) override {
        return gpu.UploadPicture(texture, level, picture);
    }
    bool UploadBytes(GpuTexture texture, int level, std::span<const uint8_t> bytes) override {
        return gpu.UploadBytes(texture, level, bytes);
    }
    GpuProgram CreateProgram(const GpuProgramText& text) override { return gpu.CreateProgram(text); }
    void Release(GpuVertexBuffer buffer) override { gpu.Release(buffer); }
    void Release(GpuIndexBuffer buffer) override { gpu.Release(buffer); }
    void Release(GpuTexture texture) override { gpu.Release(texture); }
    void Release(GpuProgram program) override { gpu.Release(program); }
    // From here on state is set without regard to the shutter; a skipped change would show as a
    // wrong draw later.
    void SetProgram(GpuProgram program) override { gpu.SetProgram(program); }
    void SetTexture(int stage, GpuTexture texture) override { gpu.SetTexture(stage, texture); }
    void SetVertexBuffer(int stream, GpuVertexBuffer buffer, const GpuStream& part) override {
        gpu.SetVertexBuffer(stream, buffer, part);
    }
    void SetCulling(GpuFace face) override { gpu.SetCulling(face); }
    void SetDepthTest(bool write, GpuCompare mode) override { gpu.SetDepthTest(write, mode); }
    void SetBlendFactors(GpuBlend source, GpuBlend destination) override {
        gpu.SetBlendFactors(source, destination);
    }
    void SetStencilActions(GpuFace face, GpuCompare mode, GpuStencil bothPass, GpuStencil depthFail,
                           GpuStencil stencilFail) override {
        gpu.SetStencilActions(face, mode, bothPass, depthFail, stencilFail);
    }
    void SetStencilReference(uint32_t value, uint32_t readMask, uint32_t writeMask) override {
        gpu.SetStencilReference(value, readMask, writeMask);
    }
    void SetScissor(int x, int y, int width, int height) override { gpu.SetScissor(x, y, width, height); }
    void ClearScissor() override { gpu.ClearScissor(); }
    void SetVertexConstants(int first, std::span<const float> reals) override {
        gpu.SetVertexConstants(first, reals);
    }
    void SetFragmentConstants(int first, std::span<const float> reals) override {
        gpu.SetFragmentConstants(first, reals);
    }
    void ConfigureBackBuffer(int width, int height) override { gpu.ConfigureBackBuffer(width, height); }
    double PixelScale() const override { return gpu.PixelScale(); }
    void SetRenderToTexture(GpuTexture target) override {
        // The flag follows only targets chosen through this object. One set directly on the GPU
        // behind goes unnoticed, and draws into it would be left out while closed.
        gpu.SetRenderToTexture(target);
        bToTexture = true;
    }
    void SetRenderToBackBuffer() override {
        gpu.SetRenderToBackBuffer();
        bToTexture = false;
    }
    // After closed frames this still gives what the last draws that passed have left.
    Bitmap ReadBackBuffer() override { return gpu.ReadBackBuffer(); }

private:
    // Borrowed, and must outlive this object.
    Gpu& gpu;
    // Starts as if the back buffer were the target, so wrap a GPU while that is so.
    bool bToTexture = false;
};
