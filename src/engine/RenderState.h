// What the GPU is set to. Programs and render-state sets are shared by name, and a record of everything bound
// lets only real changes through to the GPU: windows bind their set and texture before every quad, and most
// of those calls end here. Constants, draws, targets and clears go straight to context3D.
#pragma once

#include <array>
#include <initializer_list>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/CMatrix.h"
#include "platform/Gpu.h"
#include "shaders/GShader.h"
#include "shaders/GTech.h"

class RenderState {
public:
    Gpu* context3D = nullptr;  // null before the first context

    // One object for each name, for the whole run
    GShader* NewShader(std::string_view name);
    GTech* NewTech(std::string_view name);
    void ReleaseShaders();  // from the GPU; each stays registered, and a new context builds it again

    // Null means the default program and the default set. A program that is not valid is refused:
    // false, and the one before stays. A set changes only its own groups of states: blending,
    // say, may come from the set before.
    bool SetShader(GShader* shader = nullptr);
    void SetTech(GTech* tech = nullptr);
    void SetCulling(GpuFace sCulling = "back");
    void SetZMode(bool bZWrite = true, GpuCompare sZCompareMode = "less");
    void SetStencilReferenceValue(uint32_t referenceValue, uint32_t readMask = 255, uint32_t writeMask = 255);

    void SetTextures(GpuTexture t0 = {}, GpuTexture t1 = {}, GpuTexture t2 = {}, GpuTexture t3 = {});
    void SetTextureAt(int stage, GpuTexture t = {});

    // The streams 0, 1, 2 ... of one buffer, and no others.
    void SetStreams(GpuVertexBuffer vbuffer, std::initializer_list<GpuStream> streams);
    // The streams from `first` on; the others stay.
    void SetStreams(int first, GpuVertexBuffer vbuffer, std::initializer_list<GpuStream> streams);
    void ClearVBuffers(int offset = 0);
    // One stream, which stays as it is when it holds this buffer already, whatever it reads of it.
    void SetVBuffer(int index, GpuVertexBuffer vbuffer, int bufferOffset, int reals);

    // Whatever the record says, these are sent; for a new context
    void InitTechState();  // the first value of every state
    void InitTextures();   // no texture at any stage
    void InitVBuffers();   // no buffer at any stream

    // The rows of the matrix in four vertex constants, as every 3D program reads them.
    void SetVertexMatrix(int firstConstant, const CMatrix& matrix);

protected:
    void StartState();  // a new context: everything is sent once, nothing is bound

    GShader* DefaultShader = nullptr;
    GTech* DefaultTech = nullptr;
    std::vector<std::unique_ptr<GShader>> ShadersList;
    std::vector<std::unique_ptr<GTech>> TechList;

private:
    GShader* CurrentShader = nullptr;
    GTech* CurrentTech = nullptr;  // null also when a state was changed since
    GTechState CurrentTechState;
    std::array<GpuTexture, Gpu::kStages> CurrentTextures;
    struct BoundStream {
        GpuVertexBuffer buffer;
        GpuStream part;
    };
    std::array<BoundStream, Gpu::kStreams> CurrentVBuffer;

    void BindStream(int index, const BoundStream& stream);
};
