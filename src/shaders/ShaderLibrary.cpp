#include "shaders/ShaderLibrary.h"

#include <algorithm>
#include <string>

#include "platform/Log.h"

namespace {

constexpr std::string_view kVertexStart = R"(
#define pass out
vec4 ToClip(vec4 p) { return p * mat4(V[0], V[1], V[2], V[3]); }
)";

constexpr std::string_view kFragmentStart = R"(
#define pass in
// An alpha equal to the threshold passes, also where the GPU reads 1 / 255 a little too low.
void TestAlpha(float alpha, float threshold) { if (alpha - threshold < -0.0001) discard; }
)";

std::string Join(std::initializer_list<std::string_view> pieces) {
    std::string text;
    for (std::string_view piece : pieces) text += piece;
    return text;
}

GpuProgram Create(Gpu& gpu, const ShaderFamily& family, const ShaderText& program) {
    const std::string_view passes = program.vertex.passes;
    const std::string vertex = Join(
        {kVertexStart, program.vertex.functions, passes, "\nvoid main() {\n", program.vertex.text, "\n}\n"});
    const std::string fragment =
        Join({kFragmentStart, family.functions, passes, "\nvoid main() {\n", program.fragment, "\n}\n"});
    GpuProgramText text{program.name, vertex, fragment, {}};
    std::ranges::copy(program.samplers, text.samplers);
    return gpu.CreateProgram(text);
}

}  // namespace

std::span<const ShaderFamily* const> ShaderFamilies() {
    static constexpr const ShaderFamily* kFamilies[] = {
        &kFillShaders, &kSpriteShaders, &kBoardShaders, &kAquariumShaders, &kModelShaders, &kBlockShaders,
    };
    return kFamilies;
}

GpuProgram CreateLibraryProgram(Gpu& gpu, std::string_view name) {
    for (const ShaderFamily* family : ShaderFamilies()) {
        const auto program = std::ranges::find(family->programs, name, &ShaderText::name);
        if (program != family->programs.end()) return Create(gpu, *family, *program);
    }
    Trace("The library has no GPU program \"" + std::string(name) + "\"");
    return {};
}
