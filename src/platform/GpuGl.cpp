#include "platform/GpuGl.h"

#include <GLES3/gl3.h>

#include <GLES2/gl2ext.h>  // builds on it

#include <algorithm>
#include <bit>
#include <cctype>
#include <cmath>
#include <cstring>
#include <string>

#include "platform/Bitmap.h"
#include "platform/Log.h"

namespace {

// What the words of the states mean, in the order of GpuState.h.
constexpr GLenum kFaces[] = {GL_NONE, GL_BACK, GL_FRONT, GL_FRONT_AND_BACK};
constexpr GLenum kCompareModes[] = {GL_ALWAYS,  GL_NEVER,  GL_LESS,  GL_LEQUAL,
                                    GL_GREATER, GL_GEQUAL, GL_EQUAL, GL_NOTEQUAL};
constexpr GLenum kBlendFactors[] = {GL_ONE,       GL_ZERO,
                                    GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA,
                                    GL_SRC_COLOR, GL_ONE_MINUS_SRC_COLOR,
                                    GL_DST_ALPHA, GL_ONE_MINUS_DST_ALPHA,
                                    GL_DST_COLOR, GL_ONE_MINUS_DST_COLOR};
constexpr GLenum kStencilActions[] = {GL_KEEP, GL_REPLACE,   GL_ZERO, GL_INVERT,
                                      GL_INCR, GL_INCR_WRAP, GL_DECR, GL_DECR_WRAP};

// How many registers a text can read: the highest plain number in name[...], or all when one of them is
// chosen by an expression.
int RegistersRead(std::string_view text, char name, int all) {
    int count = 0;
    for (size_t i = 0; i + 1 < text.size(); ++i) {
        if (text[i] != name || text[i + 1] != '[') continue;
        if (i > 0 && (std::isalnum(uint8_t(text[i - 1])) || text[i - 1] == '_')) continue;
        size_t digit = i + 2;
        int number = 0;
        for (; digit < text.size() && std::isdigit(uint8_t(text[digit])) && number < all; ++digit)
            number = number * 10 + (text[digit] - '0');
        if (digit == i + 2 || digit >= text.size() || text[digit] != ']') return all;
        count = std::max(count, number + 1);
    }
    return std::min(count, all);
}

std::string Declare(const std::string& what, int registers) {
    return registers > 0 ? what + "[" + std::to_string(registers) + "];\n" : "";
}

// How the fragment text gets its constants. The last register tells which textures are to give plain colours.
struct ConstantsText {
    std::string vertex, atVertexEnd, fragment;
};

// A GPU has them at hand.
ConstantsText ConstantsAtHand(int registers) {
    return {"", "", Declare("uniform vec4 Constants", registers) + "#define F Constants\n"};
}

// The software driver looks each of them up for every pixel, but what the vertices agree on only once for a
// triangle. `one` is always 1; if the compiler knew, it would take the constants from where they were.
ConstantsText ConstantsFromVertices(int registers) {
    return {Declare("uniform vec4 Constants", registers) + Declare("flat out vec4 F", registers),
            "float one = gl_VertexID < 0 ? 0.0 : 1.0;\n"
            "for (int i = 0; i < F.length(); ++i) F[i] = one * Constants[i];\n",
            Declare("flat in vec4 F", registers)};
}

constexpr const char* kHead = "#version 300 es\nprecision highp float;\nprecision highp int;\n";

constexpr const char* kVertexNames =
    "layout(location = 0) in vec4 a0;\n"
    "layout(location = 1) in vec4 a1;\n"
    "layout(location = 2) in vec4 a2;\n"
    "layout(location = 3) in vec4 a3;\n"
    "layout(location = 4) in vec4 a4;\n"
    "vec4 clip;\n";

constexpr const char* kFragmentNames =
    "precision highp sampler2D;\n"
    "out vec4 color;\n"
    "uniform sampler2D T0, T1, T2, T3;\n"
    "vec4 Texel(vec4 c, float plain) { return plain * c.a > 0.0 ? vec4(c.rgb / c.a, c.a) : c; }\n"
    "vec4 Sample0(vec2 uv) { return Texel(texture(T0, uv), Plain.x); }\n"
    "vec4 Sample1(vec2 uv) { return Texel(texture(T1, uv), Plain.y); }\n"
    "vec4 Sample2(vec2 uv) { return Texel(texture(T2, uv), Plain.z); }\n"
    "vec4 Sample3(vec2 uv) { return Texel(texture(T3, uv), Plain.w); }\n";

// The text's own main becomes a function that ours calls. OpenGL's y counts from the first row that is drawn,
// which is our top one, and its depth runs from -1 to 1.
constexpr const char* kTextBegins = "#define main TextMain\n#line 1\n";
constexpr const char* kVertexTextEnds =
    "\n#undef main\n"
    "void main() {\nTextMain();\ngl_Position = vec4(clip.x, -clip.y, 2.0 * clip.z - clip.w, clip.w);\n";
constexpr const char* kFragmentTextEnds = "\n#undef main\nvoid main() { TextMain(); }\n";

GLuint Compile(GLenum kind, const std::string& text, std::string& error) {
    const GLuint shader = glCreateShader(kind);
    const char* begin = text.c_str();
    glShaderSource(shader, 1, &begin, nullptr);
    glCompileShader(shader);
    GLint compiled = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
    if (compiled) return shader;
    char log[400] = "";
    glGetShaderInfoLog(shader, sizeof log, nullptr, log);
    error = log;
    glDeleteShader(shader);
    return 0;
}

GLuint Link(GLuint vertex, GLuint fragment, std::string& error) {
    const GLuint program = glCreateProgram();
    glAttachShader(program, vertex);
    glAttachShader(program, fragment);
    glLinkProgram(program);
    GLint linked = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &linked);
    if (linked) return program;
    char log[400] = "";
    glGetProgramInfoLog(program, sizeof log, nullptr, log);
    error = log;
    glDeleteProgram(program);
    return 0;
}

// Tests that all pass and blending that only copies are switched off: they cost time all the same.
void Enable(GLenum what, bool on) {
    on ? glEnable(what) : glDisable(what);
}

// A creation that failed for lack of memory says so only here.
bool Failed() {
    bool failed = false;
    for (int i = 0; i < 10 && glGetError() != GL_NO_ERROR; ++i) failed = true;
    return failed;
}

template <class T>
T* Find(std::vector<T>& list, uint32_t serial) {
    return serial < list.size() && list[serial].name ? &list[serial] : nullptr;
}

int LevelSide(int side, int level) {
    return std::max(1, side >> level);
}

}  // namespace

// --- Context

GpuGl::GpuGl(std::function<void()> swap) : swap(std::move(swap)) {
    StartContext();
}

GpuGl::~GpuGl() = default;  // the context takes everything with it

void GpuGl::StartContext() {
    std::fill(vertexBuffers.begin(), vertexBuffers.end(), Buffer{});
    std::fill(indexBuffers.begin(), indexBuffers.end(), Buffer{});
    std::fill(textures.begin(), textures.end(), Texture{});
    std::fill(programs.begin(), programs.end(), Program{});
    samplers = {};
    backBuffer = {};
    target = {};
    program = boundProgram = boundIndices = 0;
    stages = boundSamplers = {};
    scissorOn = false;

    glFrontFace(GL_CCW);  // clockwise, seen with the top row at the top
    glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
    isSoftware = DriverInfo().starts_with("llvmpipe");
    SetCulling("none");
    SetDepthTest(true, "always");
    SetBlendFactors("one", "zero");
    SetStencilActions("frontAndBack", "always", "keep", "keep", "keep");
    SetStencilReference(0, 255, 255);
    for (int stream = 0; stream < kStreams; ++stream) SetVertexBuffer(stream, {}, {});
    if (backBufferWidth > 0) MakeBackBuffer();
}

void GpuGl::ResizeWindow(int width, int height) {
    if (width <= 0 || height <= 0 || (width == windowWidth && height == windowHeight)) return;
    windowWidth = width;
    windowHeight = height;
    if (backBufferWidth > 0) MakeBackBuffer();
}

std::string GpuGl::DriverInfo() const {
    const auto text = [](GLenum name) {
        const GLubyte* value = glGetString(name);
        return std::string(value ? reinterpret_cast<const char*>(value) : "?");
    };
    return text(GL_RENDERER) + ", " + text(GL_VERSION);
}

// --- Buffers

GpuVertexBuffer GpuGl::CreateVertexBuffer(int vertices, int wordsPerVertex) {
    if (vertices <= 0 || wordsPerVertex <= 0) return {};
    Buffer buffer{0, vertices, wordsPerVertex};
    Failed();
    glGenBuffers(1, &buffer.name);
    glBindBuffer(GL_ARRAY_BUFFER, buffer.name);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(vertices) * wordsPerVertex * 4, nullptr, GL_DYNAMIC_DRAW);
    if (Failed()) {
        glDeleteBuffers(1, &buffer.name);
        return {};
    }
    vertexBuffers.push_back(buffer);
    return {uint32_t(vertexBuffers.size() - 1)};
}

void GpuGl::UploadVertices(GpuVertexBuffer buffer, int firstVertex, std::span<const float> words) {
    const Buffer* to = Find(vertexBuffers, buffer.serial);
    if (!to || firstVertex < 0 || firstVertex >= to->count) return;
    const size_t room = size_t(to->count - firstVertex) * to->words;
    const size_t bytes = std::min(room, words.size()) * 4;
    glBindBuffer(GL_ARRAY_BUFFER, to->name);
    // A buffer that is written whole gets new memory: the GPU may still be reading the old one.
    if (firstVertex == 0 && words.size() >= room)
        glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(bytes), words.data(), GL_DYNAMIC_DRAW);
    else
        glBufferSubData(GL_ARRAY_BUFFER, GLintptr(firstVertex) * to->words * 4, GLsizeiptr(bytes),
                        words.data());
}

GpuIndexBuffer GpuGl::CreateIndexBuffer(int indices) {
    if (indices <= 0) return {};
    Buffer buffer{0, indices, 0};
    Failed();
    glGenBuffers(1, &buffer.name);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, boundIndices = buffer.name);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices) * 2, nullptr, GL_STATIC_DRAW);
    if (Failed()) {
        glDeleteBuffers(1, &buffer.name);
        boundIndices = 0;
        return {};
    }
    indexBuffers.push_back(buffer);
    return {uint32_t(indexBuffers.size() - 1)};
}

void GpuGl::UploadIndices(GpuIndexBuffer buffer, int firstIndex, std::span<const uint16_t> indices) {
    const Buffer* to = Find(indexBuffers, buffer.serial);
    if (!to || firstIndex < 0 || firstIndex >= to->count) return;
    const size_t count = std::min(size_t(to->count - firstIndex), indices.size());
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, boundIndices = to->name);
    glBufferSubData(GL_ELEMENT_ARRAY_BUFFER, GLintptr(firstIndex) * 2, GLsizeiptr(count * 2), indices.data());
}

void GpuGl::Release(GpuVertexBuffer buffer) {
    if (Buffer* gone = Find(vertexBuffers, buffer.serial)) {
        glDeleteBuffers(1, &gone->name);
        *gone = {};
    }
}

void GpuGl::Release(GpuIndexBuffer buffer) {
    if (Buffer* gone = Find(indexBuffers, buffer.serial)) {
        if (boundIndices == gone->name) boundIndices = 0;
        glDeleteBuffers(1, &gone->name);
        *gone = {};
    }
}

// --- Textures

GpuGl::Texture GpuGl::MakeTexture(int width, int height, int levels, bool renderTarget) {
    Texture texture;
    texture.width = width;
    texture.height = height;
    texture.levels = levels;
    Failed();
    glActiveTexture(GL_TEXTURE0);
    glGenTextures(1, &texture.name);
    glBindTexture(GL_TEXTURE_2D, texture.name);
    if (isSoftware && renderTarget && levels == 1) {
        // In the order of colours that windows have, the driver copies it there as it is.
        glTexImage2D(GL_TEXTURE_2D, 0, GL_BGRA_EXT, width, height, 0, GL_BGRA_EXT, GL_UNSIGNED_BYTE, nullptr);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, 0);
    } else {
        glTexStorage2D(GL_TEXTURE_2D, levels, GL_RGBA8, width, height);
    }
    bool made = !Failed();
    if (made && renderTarget) {
        Target& to = texture.target;
        to.width = width;
        to.height = height;
        glGenRenderbuffers(1, &to.depthStencil);
        glBindRenderbuffer(GL_RENDERBUFFER, to.depthStencil);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, width, height);
        glGenFramebuffers(1, &to.framebuffer);
        glBindFramebuffer(GL_FRAMEBUFFER, to.framebuffer);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture.name, 0);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER,
                                  to.depthStencil);
        made = glCheckFramebufferStatus(GL_FRAMEBUFFER) == GL_FRAMEBUFFER_COMPLETE && !Failed();
        glBindFramebuffer(GL_FRAMEBUFFER, target.framebuffer);
    }
    const Texture* bound = Find(textures, stages[0]);
    glBindTexture(GL_TEXTURE_2D, bound ? bound->name : 0);
    if (!made) DeleteTexture(texture);
    return texture;
}

void GpuGl::DeleteTexture(Texture& texture) {
    if (texture.target.framebuffer && texture.target.framebuffer == target.framebuffer)
        Bind(backBuffer.target);
    glDeleteFramebuffers(1, &texture.target.framebuffer);
    glDeleteRenderbuffers(1, &texture.target.depthStencil);
    glDeleteTextures(1, &texture.name);
    texture = {};
}

GpuTexture GpuGl::CreateTexture(int width, int height, bool renderTarget, bool mips) {
    if (width <= 0 || height <= 0) return {};
    const int levels = mips ? int(std::bit_width(unsigned(std::max(width, height)))) : 1;
    const Texture texture = MakeTexture(width, height, levels, renderTarget);
    if (!texture.name) return {};
    textures.push_back(texture);
    return {uint32_t(textures.size() - 1)};
}

void GpuGl::Release(GpuTexture texture) {
    if (Texture* gone = Find(textures, texture.serial)) DeleteTexture(*gone);
}

bool GpuGl::Upload(GpuTexture texture, int level, const uint8_t* texels, bool multiplied) {
    Texture& to = textures[texture.serial];
    to.multiplied = multiplied;
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, to.name);
    glTexSubImage2D(GL_TEXTURE_2D, level, 0, 0, LevelSide(to.width, level), LevelSide(to.height, level),
                    GL_RGBA, GL_UNSIGNED_BYTE, texels);
    const Texture* bound = Find(textures, stages[0]);
    glBindTexture(GL_TEXTURE_2D, bound ? bound->name : 0);
    return !Failed();
}

bool GpuGl::UploadPicture(GpuTexture texture, int level, const Bitmap& picture) {
    const Texture* to = Find(textures, texture.serial);
    if (!to || level < 0 || level >= to->levels || picture.Width() != LevelSide(to->width, level) ||
        picture.Height() != LevelSide(to->height, level))
        return false;
    const std::span<const uint8_t> from = picture.Bytes();
    staging.resize(from.size());
    for (size_t i = 0; i < from.size(); i += 4) {
        const unsigned alpha = from[i + 3];
        staging[i] = uint8_t((from[i] * alpha + 127) / 255);
        staging[i + 1] = uint8_t((from[i + 1] * alpha + 127) / 255);
        staging[i + 2] = uint8_t((from[i + 2] * alpha + 127) / 255);
        staging[i + 3] = uint8_t(alpha);
    }
    return Upload(texture, level, staging.data(), true);
}

bool GpuGl::UploadBytes(GpuTexture texture, int level, std::span<const uint8_t> bytes) {
    const Texture* to = Find(textures, texture.serial);
    if (!to || level < 0 || level >= to->levels) return false;
    const size_t length = size_t(4) * LevelSide(to->width, level) * LevelSide(to->height, level);
    if (bytes.size() < length) return false;
    staging.resize(length);
    for (size_t i = 0; i < length; i += 4) {
        staging[i] = bytes[i + 2];
        staging[i + 1] = bytes[i + 1];
        staging[i + 2] = bytes[i];
        staging[i + 3] = bytes[i + 3];
    }
    return Upload(texture, level, staging.data(), false);
}

void GpuGl::SetTexture(int stage, GpuTexture texture) {
    if (stage < 0 || stage >= kStages) return;
    const Texture* bound = Find(textures, texture.serial);
    stages[stage] = texture.serial;
    glActiveTexture(GL_TEXTURE0 + GLenum(stage));
    glBindTexture(GL_TEXTURE_2D, bound ? bound->name : 0);
}

uint32_t GpuGl::SamplerFor(const GpuSampler& options) {
    uint32_t& sampler = samplers[options.mips * 4 + (options.linear ? 2 : 0) + (options.repeat ? 1 : 0)];
    if (sampler) return sampler;
    constexpr GLint kFilters[2][3] = {
        {GL_NEAREST, GL_NEAREST_MIPMAP_NEAREST, GL_NEAREST_MIPMAP_LINEAR},
        {GL_LINEAR, GL_LINEAR_MIPMAP_NEAREST, GL_LINEAR_MIPMAP_LINEAR},
    };
    const GLint wrap = options.repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glGenSamplers(1, &sampler);
    glSamplerParameteri(sampler, GL_TEXTURE_WRAP_S, wrap);
    glSamplerParameteri(sampler, GL_TEXTURE_WRAP_T, wrap);
    glSamplerParameteri(sampler, GL_TEXTURE_MAG_FILTER, options.linear ? GL_LINEAR : GL_NEAREST);
    glSamplerParameteri(sampler, GL_TEXTURE_MIN_FILTER, kFilters[options.linear][options.mips]);
    return sampler;
}

// --- Programs and their constants

GpuProgram GpuGl::CreateProgram(const GpuProgramText& text) {
    Program made;
    made.vertexRegisters = RegistersRead(text.vertex, 'V', kVertexConstants);
    made.fragmentRegisters = RegistersRead(text.fragment, 'F', kFragmentConstants);
    constexpr int kMostFromVertices = 10;  // beside what the texts themselves hand over
    const int constants = made.fragmentRegisters + 1;
    const ConstantsText constantsText = isSoftware && constants <= kMostFromVertices
                                            ? ConstantsFromVertices(constants)
                                            : ConstantsAtHand(constants);
    const std::string plain = "#define Plain F[" + std::to_string(constants - 1) + "]\n";
    const std::string vertexText = kHead + Declare("uniform vec4 V", made.vertexRegisters) + kVertexNames +
                                   constantsText.vertex + kTextBegins + std::string(text.vertex) +
                                   kVertexTextEnds + constantsText.atVertexEnd + "}\n";
    const std::string fragmentText = kHead + constantsText.fragment + plain + kFragmentNames + kTextBegins +
                                     std::string(text.fragment) + kFragmentTextEnds;

    std::string error;
    const GLuint vertex = Compile(GL_VERTEX_SHADER, vertexText, error);
    const GLuint fragment = vertex ? Compile(GL_FRAGMENT_SHADER, fragmentText, error) : 0;
    if (fragment) made.name = Link(vertex, fragment, error);
    glDeleteShader(vertex);
    glDeleteShader(fragment);
    if (!made.name) {
        std::replace(error.begin(), error.end(), '\n', ' ');
        Trace("GPU program " + std::string(text.name) + " refused: " + error);
        return {};
    }

    made.vertexLocation = glGetUniformLocation(made.name, "V");
    made.fragmentLocation = glGetUniformLocation(made.name, "Constants");
    made.plainLocation =
        glGetUniformLocation(made.name, ("Constants[" + std::to_string(constants - 1) + "]").c_str());
    for (int stage = 0; stage < kStages; ++stage) made.samplers[stage] = SamplerFor(text.samplers[stage]);
    glUseProgram(boundProgram = made.name);
    for (int stage = 0; stage < kStages; ++stage) {
        const char name[] = {'T', char('0' + stage), '\0'};
        glUniform1i(glGetUniformLocation(made.name, name), stage);
    }
    programs.push_back(made);
    return {uint32_t(programs.size() - 1)};
}

void GpuGl::Release(GpuProgram released) {
    if (Program* gone = Find(programs, released.serial)) {
        if (boundProgram == gone->name) glUseProgram(boundProgram = 0);
        glDeleteProgram(gone->name);
        *gone = {};
    }
}

void GpuGl::SetProgram(GpuProgram next) {
    program = next.serial;
}

template <int N>
void GpuGl::Registers<N>::Set(int first, std::span<const float> values) {
    if (first < 0 || first >= N || values.empty()) return;
    const size_t count = std::min(values.size(), size_t(N - first) * 4);
    float* to = &reals[size_t(first) * 4];
    if (std::memcmp(to, values.data(), count * sizeof(float)) == 0) return;
    std::memcpy(to, values.data(), count * sizeof(float));
    ++lastChange;
    std::fill_n(changes.begin() + first, (count + 3) / 4, lastChange);
}

// Up to the last register that has changed since: OpenGL ES promises only the place of the first one.
template <int N>
void GpuGl::Registers<N>::Upload(int location, int count, uint64_t& seen) const {
    if (seen == lastChange) return;
    while (count > 0 && changes[size_t(count) - 1] <= seen) --count;
    if (count > 0 && location >= 0) glUniform4fv(location, count, reals.data());
    seen = lastChange;
}

void GpuGl::SetVertexConstants(int first, std::span<const float> reals) {
    vertexConstants.Set(first, reals);
}

void GpuGl::SetFragmentConstants(int first, std::span<const float> reals) {
    fragmentConstants.Set(first, reals);
}

// --- State

void GpuGl::SetVertexBuffer(int stream, GpuVertexBuffer buffer, const GpuStream& part) {
    if (stream < 0 || stream >= kStreams) return;
    const Buffer* from = Find(vertexBuffers, buffer.serial);
    if (!from || !part.Fits(from->count, from->words)) {
        glDisableVertexAttribArray(GLuint(stream));
        glVertexAttrib4f(GLuint(stream), 0, 0, 0, 1);
        return;
    }
    glBindBuffer(GL_ARRAY_BUFFER, from->name);
    const uintptr_t start = uintptr_t(part.firstVertex) * from->words + part.offset;
    glVertexAttribPointer(GLuint(stream), part.reals, GL_FLOAT, GL_FALSE, from->words * 4,
                          reinterpret_cast<const void*>(start * 4));
    glEnableVertexAttribArray(GLuint(stream));
}

void GpuGl::SetCulling(GpuFace face) {
    const GLenum culled = kFaces[face.Place()];
    if (culled == GL_NONE) {
        glDisable(GL_CULL_FACE);
        return;
    }
    glEnable(GL_CULL_FACE);
    glCullFace(culled);
}

void GpuGl::SetDepthTest(bool write, GpuCompare mode) {
    Enable(GL_DEPTH_TEST, write || mode != GpuCompare("always"));
    depthWrite = write;
    glDepthMask(write);
    glDepthFunc(kCompareModes[mode.Place()]);
}

void GpuGl::SetBlendFactors(GpuBlend source, GpuBlend destination) {
    Enable(GL_BLEND, source != GpuBlend("one") || destination != GpuBlend("zero"));
    const GLenum sourceFactor = kBlendFactors[source.Place()];
    blendsBySourceAlpha = sourceFactor == GL_SRC_ALPHA;
    glBlendFunc(sourceFactor, kBlendFactors[destination.Place()]);
}

void GpuGl::SetStencilActions(GpuFace face, GpuCompare mode, GpuStencil onBothPass, GpuStencil onDepthFail,
                              GpuStencil onDepthPassStencilFail) {
    stencil.face = face == GpuFace("none") ? GL_FRONT_AND_BACK : kFaces[face.Place()];
    stencil.compare = kCompareModes[mode.Place()];
    const GpuStencil keep = "keep";
    Enable(GL_STENCIL_TEST, stencil.face != GL_FRONT_AND_BACK || mode != GpuCompare("always") ||
                                onBothPass != keep || onDepthFail != keep || onDepthPassStencilFail != keep);
    glStencilOpSeparate(stencil.face, kStencilActions[onDepthPassStencilFail.Place()],
                        kStencilActions[onDepthFail.Place()], kStencilActions[onBothPass.Place()]);
    ApplyStencil();
}

void GpuGl::SetStencilReference(uint32_t value, uint32_t readMask, uint32_t writeMask) {
    stencil.reference = value;
    stencil.readMask = readMask;
    stencil.writeMask = writeMask;
    ApplyStencil();
}

void GpuGl::ApplyStencil() {
    glStencilFuncSeparate(stencil.face, stencil.compare, GLint(stencil.reference), stencil.readMask);
    glStencilMask(stencil.writeMask);
}

void GpuGl::SetScissor(int x, int y, int width, int height) {
    scissorOn = true;
    scissor = {x, y, std::max(width, 0), std::max(height, 0)};
    ApplyScissor();
}

void GpuGl::ClearScissor() {
    scissorOn = false;
    ApplyScissor();
}

void GpuGl::ApplyScissor() {
    if (!scissorOn) {
        glDisable(GL_SCISSOR_TEST);
        return;
    }
    const auto texel = [this](int pixel) { return int(std::lround(pixel * target.scale)); };
    const int left = texel(scissor[0]), top = texel(scissor[1]);
    glEnable(GL_SCISSOR_TEST);
    glScissor(left, top, texel(scissor[0] + scissor[2]) - left, texel(scissor[1] + scissor[3]) - top);
}

// --- Frame

void GpuGl::ConfigureBackBuffer(int width, int height) {
    if (width <= 0 || height <= 0) return;
    backBufferWidth = width;
    backBufferHeight = height;
    MakeBackBuffer();
}

void GpuGl::MakeBackBuffer() {
    double scale = 1;
    if (windowWidth > 0)
        scale = std::min(double(windowWidth) / backBufferWidth, double(windowHeight) / backBufferHeight);
    const int width = std::max(1, int(std::lround(backBufferWidth * scale)));
    const int height = std::max(1, int(std::lround(backBufferHeight * scale)));
    const bool inForce = target.framebuffer == backBuffer.target.framebuffer;
    if (backBuffer.name && backBuffer.width == width && backBuffer.height == height) return;
    DeleteTexture(backBuffer);
    if (inForce) target = {};
    backBuffer = MakeTexture(width, height, 1, true);
    backBuffer.target.scale = scale;
    if (inForce) Bind(backBuffer.target);
}

void GpuGl::Bind(const Target& next) {
    target = next;
    glBindFramebuffer(GL_FRAMEBUFFER, target.framebuffer);
    glViewport(0, 0, target.width, target.height);
    ApplyScissor();
}

void GpuGl::SetRenderToTexture(GpuTexture texture) {
    const Texture* to = Find(textures, texture.serial);
    if (to && to->target.framebuffer) Bind(to->target);
}

void GpuGl::SetRenderToBackBuffer() {
    Bind(backBuffer.target);
}

// The whole target, whatever masks and scissor are in force.
void GpuGl::Clear(float red, float green, float blue, float alpha, float depth) {
    glDisable(GL_SCISSOR_TEST);
    glDepthMask(GL_TRUE);
    glStencilMask(0xFF);
    glClearColor(red, green, blue, alpha);
    glClearDepthf(depth);
    glClearStencil(0);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
    glDepthMask(depthWrite);
    glStencilMask(stencil.writeMask);
    ApplyScissor();
}

void GpuGl::PrepareDraw(Program& drawing) {
    if (boundProgram != drawing.name) glUseProgram(boundProgram = drawing.name);
    vertexConstants.Upload(drawing.vertexLocation, drawing.vertexRegisters, drawing.vertexSeen);
    fragmentConstants.Upload(drawing.fragmentLocation, drawing.fragmentRegisters, drawing.fragmentSeen);

    uint32_t plain = 0;  // a bit for each stage whose colours are to be divided by alpha
    for (int stage = 0; stage < kStages; ++stage) {
        if (boundSamplers[stage] != drawing.samplers[stage])
            glBindSampler(GLuint(stage), boundSamplers[stage] = drawing.samplers[stage]);
        if (blendsBySourceAlpha && stages[stage] && textures[stages[stage]].multiplied) plain |= 1u << stage;
    }
    if (plain == drawing.plainSeen) return;
    drawing.plainSeen = plain;
    if (drawing.plainLocation >= 0)
        glUniform4f(drawing.plainLocation, float(plain & 1), float(plain >> 1 & 1), float(plain >> 2 & 1),
                    float(plain >> 3 & 1));
}

void GpuGl::DrawTriangles(GpuIndexBuffer indices, int firstIndex, int triangles) {
    const Buffer* from = Find(indexBuffers, indices.serial);
    Program* drawing = Find(programs, program);
    if (!from || !drawing || firstIndex < 0 || triangles <= 0) return;
    const int count = std::min(triangles, (from->count - firstIndex) / 3) * 3;
    if (count <= 0) return;
    // The software driver begins when it is told to: its other threads draw what stands behind the fish while
    // this one moves the vertices of the fish.
    constexpr int kFewestOfAFish = 500;
    if (isSoftware && !begun && triangles >= kFewestOfAFish) {
        glFlush();
        begun = true;
    }
    PrepareDraw(*drawing);
    if (boundIndices != from->name) glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, boundIndices = from->name);
    glDrawElements(GL_TRIANGLES, count, GL_UNSIGNED_SHORT,
                   reinterpret_cast<const void*>(uintptr_t(firstIndex) * 2));
}

void GpuGl::Present() {
    begun = false;
    const int width = windowWidth > 0 ? windowWidth : backBuffer.width;
    const int height = windowHeight > 0 ? windowHeight : backBuffer.height;
    const int left = (width - backBuffer.width) / 2;
    const int bottom = (height - backBuffer.height) / 2;
    glDisable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    if (left > 0 || bottom > 0) {
        glClearColor(0, 0, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT);
    }
    glBindFramebuffer(GL_READ_FRAMEBUFFER, backBuffer.target.framebuffer);
    glBlitFramebuffer(0, 0, backBuffer.width, backBuffer.height, left, bottom + backBuffer.height,
                      left + backBuffer.width, bottom, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    swap();
    Bind(backBuffer.target);
}

Bitmap GpuGl::ReadBackBuffer() {
    Bitmap picture(backBuffer.width, backBuffer.height);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, backBuffer.target.framebuffer);
    glReadPixels(0, 0, picture.Width(), picture.Height(), GL_RGBA, GL_UNSIGNED_BYTE, picture.Row(0));
    glBindFramebuffer(GL_FRAMEBUFFER, target.framebuffer);
    return picture;
}
