// A named set of render states: culling, depth test, blending, stencil. A set is a plain record that holds
// nothing on the GPU; the engine's SetTech applies it, and only those groups that dwSetFlags names. The
// other groups stay as the set before left them.
#pragma once

#include <cstdint>
#include <string_view>

#include "platform/GpuState.h"

// What the GPU holds of these states at one time.
struct GTechState {
    GpuFace sCulling = "back";  // the face that isn't drawn: "none", "back", "front"

    bool bZWrite = true;
    GpuCompare sZCompareMode = "less";  // "always", "less", "greater", "equal"

    // Written is source colour x source factor + colour below x destination factor.
    GpuBlend sSrcBlendFactor = "one";
    GpuBlend sDstBlendFactor = "zero";

    GpuFace stencilTriangleFace = "frontAndBack";
    GpuCompare stencilCompareMode = "always";     // "always", "equal", "notEqual", "never"
    GpuStencil stencilActionOnBothPass = "keep";  // "keep", or "set" to write the reference value
    GpuStencil stencilActionOnDepthFail = "keep";
    GpuStencil stencilActionOnDepthPassStencilFail = "keep";
    uint32_t stencilReferenceValue = 0;
    uint32_t stencilReadMask = 255;
    uint32_t stencilWriteMask = 255;
};

class GTech : public GTechState {
public:
    // The groups of states that a set applies, as bits of dwSetFlags.
    static constexpr uint32_t SET_CULL = 1;
    static constexpr uint32_t SET_ZMODE = 2;
    static constexpr uint32_t SET_BLEND_FACTORS = 4;
    static constexpr uint32_t SET_STENCIL = 8;
    static constexpr uint32_t SET_ALL = 0xFFFFFFFF;

    // Takes the states of the set `name`. A name that isn't in the table gives the set
    // "default", under the name "default".
    void Set(std::string_view name);
    void StorePrev(const GTech& tech) { Prev = tech; }  // keeps the states of another set beside its own

    uint32_t dwSetFlags = SET_ALL;
    std::string_view sName;  // empty: never went through Set
    GTechState Prev;
};
