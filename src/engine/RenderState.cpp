/*
 * Keeps a record of the GPU's state and sends a call on only when it would change something.
 * StartState first brings the record and a new context to the same known values; from then on each
 * setter compares with the record, updates it and sends. SetTech spreads one named set over the
 * single state setters, and these clear CurrentTech, so that a set whose states were changed one
 * by one is compared again. NewShader and NewTech hand out the shared objects that SetShader and
 * SetTech take.
 */
#include "engine/RenderState.h"

#include <algorithm>
#include <tuple>

// --- Programs and sets by name

GShader* RenderState::NewShader(std::string_view name) {
    for (const auto& shader : ShadersList)
        if (shader->sName == name) return shader.get();
    // The list holds pointers, so an object stays where it is when the list grows, and callers may
    // keep what they get.
    GShader* shader = ShadersList.emplace_back(std::make_unique<GShader>()).get();
    shader->Set(context3D, name);
    shader->sName = name;  // asked for before the first context: it is built there
    return shader;
}

GTech* RenderState::NewTech(std::string_view name) {
    for (const auto& tech : TechList)
        if (tech->sName == name) return tech.get();
    GTech* tech = TechList.emplace_back(std::make_unique<GTech>()).get();
    tech->Set(name);
    return tech;
}

void RenderState::ReleaseShaders() {
    for (const auto& shader : ShadersList) shader->Release(context3D);
    // Otherwise SetShader would take the released program for the one in use and not send it
    // again.
    CurrentShader = nullptr;
}

// --- State

bool RenderState::SetShader(GShader* shader) {
    if (!shader) shader = DefaultShader;
    if (shader == CurrentShader || !context3D) return true;
    if (!shader->valid) return false;
    context3D->SetProgram(shader->shaderProgram);
    CurrentShader = shader;
    return true;
}

// Without a context only CurrentTech is noted. StartState clears it, so the same set is sent in
// full once there is a context.
void RenderState::SetTech(GTech* tech) {
    if (!tech) tech = DefaultTech;
    if (!tech || tech == CurrentTech) return;
    if (context3D) {
        const GTech& t = *tech;
        GTechState& now = CurrentTechState;
        if (t.dwSetFlags & GTech::SET_CULL) SetCulling(t.sCulling);
        if (t.dwSetFlags & GTech::SET_ZMODE) SetZMode(t.bZWrite, t.sZCompareMode);
        if (t.dwSetFlags & GTech::SET_BLEND_FACTORS &&
            std::tie(t.sSrcBlendFactor, t.sDstBlendFactor) !=
                std::tie(now.sSrcBlendFactor, now.sDstBlendFactor)) {
            now.sSrcBlendFactor = t.sSrcBlendFactor;
            now.sDstBlendFactor = t.sDstBlendFactor;
            context3D->SetBlendFactors(t.sSrcBlendFactor, t.sDstBlendFactor);
        }
        if (t.dwSetFlags & GTech::SET_STENCIL) {
            // Gives references to the five fields, so the same function serves to compare, to copy
            // into the record and to pass them on. It takes a state that can be written to, which
            // is why it gets *tech and not the const t.
            const auto actions = [](GTechState& s) {
                return std::tie(s.stencilTriangleFace, s.stencilCompareMode, s.stencilActionOnBothPass,
                                s.stencilActionOnDepthFail, s.stencilActionOnDepthPassStencilFail);
            };
            if (actions(*tech) != actions(now)) {
                actions(now) = actions(*tech);
                std::apply([&](auto&... words) { context3D->SetStencilActions(words...); }, actions(now));
            }
            SetStencilReferenceValue(t.stencilReferenceValue, t.stencilReadMask, t.stencilWriteMask);
        }
    }
    // Has to come last: SetCulling, SetZMode and SetStencilReferenceValue set CurrentTech to null
    // whenever they change something.
    CurrentTech = tech;
}

// A face that differs from the record needs a context; SetTech calls this only when there is one.
void RenderState::SetCulling(GpuFace sCulling) {
    if (CurrentTechState.sCulling == sCulling) return;
    CurrentTechState.sCulling = sCulling;
    CurrentTech = nullptr;
    context3D->SetCulling(sCulling);
}

void RenderState::SetZMode(bool bZWrite, GpuCompare sZCompareMode) {
    if (CurrentTechState.bZWrite == bZWrite && CurrentTechState.sZCompareMode == sZCompareMode) return;
    CurrentTechState.bZWrite = bZWrite;
    CurrentTechState.sZCompareMode = sZCompareMode;
    CurrentTech = nullptr;
    context3D->SetDepthTest(bZWrite, sZCompareMode);
}

void RenderState::SetStencilReferenceValue(uint32_t referenceValue, uint32_t readMask, uint32_t writeMask) {
    GTechState& now = CurrentTechState;
    const auto wanted = std::tie(referenceValue, readMask, writeMask);
    const auto held = std::tie(now.stencilReferenceValue, now.stencilReadMask, now.stencilWriteMask);
    if (!context3D || wanted == held) return;
    std::tie(now.stencilReferenceValue, now.stencilReadMask, now.stencilWriteMask) = wanted;
    CurrentTech = nullptr;
    context3D->SetStencilReference(referenceValue, readMask, writeMask);
}

// --- Textures and vertex streams

void RenderState::SetTextures(GpuTexture t0, GpuTexture t1, GpuTexture t2, GpuTexture t3) {
    SetTextureAt(0, t0);
    SetTextureAt(1, t1);
    SetTextureAt(2, t2);
    SetTextureAt(3, t3);
}

// A stage out of range is ignored. Without a context the record stays as it is, so it never claims
// a texture that wasn't sent.
void RenderState::SetTextureAt(int stage, GpuTexture t) {
    if (!context3D || stage < 0 || stage >= Gpu::kStages || CurrentTextures[stage] == t) return;
    CurrentTextures[stage] = t;
    context3D->SetTexture(stage, t);
}

// Sends without comparing and is the one place that writes CurrentVBuffer, which keeps the record
// and the GPU in step. The index is not checked.
void RenderState::BindStream(int index, const BoundStream& stream) {
    CurrentVBuffer[index] = stream;
    context3D->SetVertexBuffer(index, stream.buffer, stream.part);
}

void RenderState::SetStreams(int first, GpuVertexBuffer vbuffer, std::initializer_list<GpuStream> streams) {
    for (const GpuStream& part : streams) {
        const BoundStream& held = CurrentVBuffer[first];
        // The same buffer read at another offset or width is a change too, unlike in SetVBuffer.
        if (held.buffer != vbuffer || held.part != part) BindStream(first, {vbuffer, part});
        ++first;
    }
}

void RenderState::SetStreams(GpuVertexBuffer vbuffer, std::initializer_list<GpuStream> streams) {
    SetStreams(0, vbuffer, streams);
    // With two streams given, those from 2 on are unbound, so none is left pointing into a buffer
    // of an earlier draw.
    ClearVBuffers(int(streams.size()));
}

void RenderState::ClearVBuffers(int offset) {
    for (int i = offset; i < Gpu::kStreams; ++i)
        if (CurrentVBuffer[i].buffer) BindStream(i, {});
}

void RenderState::SetVBuffer(int index, GpuVertexBuffer vbuffer, int bufferOffset, int reals) {
    if (CurrentVBuffer[index].buffer != vbuffer) BindStream(index, {vbuffer, {bufferOffset, reals}});
}

void RenderState::SetVertexMatrix(int firstConstant, const CMatrix& matrix) {
    std::array<float, 16> rows;
    // Turns the matrix over: element 1 of the constants comes from matrix[4], element 4 from
    // matrix[1], and element 3 from matrix[12].
    for (int i = 0; i < 16; ++i) rows[i] = float(matrix.matrix[i % 4 * 4 + i / 4]);
    context3D->SetVertexConstants(firstConstant, rows);
}

// --- A new context

void RenderState::StartState() {
    CurrentShader = nullptr;
    CurrentTech = nullptr;
    InitTextures();
    InitVBuffers();
    InitTechState();
}

void RenderState::InitTextures() {
    if (!context3D) return;
    for (int i = 0; i < Gpu::kStages; ++i) context3D->SetTexture(i, CurrentTextures[i] = {});
}

void RenderState::InitVBuffers() {
    for (int i = 0; i < Gpu::kStreams; ++i) BindStream(i, {});
}

void RenderState::InitTechState() {
    // Resets the record to its defaults and sends from it, so the two can't differ.
    const GTechState& state = CurrentTechState = {};
    context3D->SetCulling(state.sCulling);
    context3D->SetDepthTest(state.bZWrite, state.sZCompareMode);
    context3D->SetBlendFactors(state.sSrcBlendFactor, state.sDstBlendFactor);
    context3D->SetStencilActions(state.stencilTriangleFace, state.stencilCompareMode,
                                 state.stencilActionOnBothPass, state.stencilActionOnDepthFail,
                                 state.stencilActionOnDepthPassStencilFail);
    context3D->SetStencilReference(state.stencilReferenceValue, state.stencilReadMask,
                                   state.stencilWriteMask);
}
