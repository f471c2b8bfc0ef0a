#include "shaders/ShaderLibrary.h"

#include <algorithm>
#include <string>

#include "platform/Log.h"

namespace {

// Macros, because a function would index the registers by a variable, which makes the GPU keep all of them.
constexpr std::string_view kVertexStart = R"(
#define pass out
#define ROWS(n) mat4(V[(n)], V[(n) + 1], V[(n) + 2], V[(n) + 3])
#define SKINNED(p) ((p) * ROWS(int(a2.x)) * a2.z + (p) * ROWS(int(a2.y)) * a2.w)
)";

constexpr std::string_view kFragmentStart = R"(
#define pass in
void TestAlpha(float alpha, float threshold) { if (alpha - threshold < 0.0) discard; }
)";

std::string Join(std::initializer_list<std::string_view> pieces) {
    std::string text;
    for (std::string_view piece : pieces) text += piece;
    return text;
}

GpuProgram Create(Gpu& gpu, const ShaderFamily& family, const ShaderText& program) {
    const std::string_view passes = program.vertex.passes;
    const std::string vertex =
        Join({kVertexStart, passes, "\nvoid main() {\n", program.vertex.text, "\n}\n"});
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
