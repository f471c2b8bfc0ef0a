/*
 * Stands in for a GPU by bookkeeping alone. Creating calls put an entry in objects and hand out
 * its place as the serial, which uploads, releases and stream settings look up again. Setting
 * calls pass through Note, which counts and may log them, and many also write into next, the state
 * that DrawTriangles copies into draws. Reset empties the record of calls, while LoseObjects
 * empties the objects and next; neither does the other's work.
 */
#include "platform/GpuRecorder.h"

#include <algorithm>
#include <cstring>

#include "platform/Bitmap.h"

namespace {

// Copies whole or partial registers and drops what would run past the last one. With 4 registers,
// first 3 and 8 reals, room is 4, so only the first four reals are copied. Six reals at first 0
// fill register 0 and half of register 1, whose other half keeps its old values.
template <size_t N>
void SetConstants(std::array<std::array<float, 4>, N>& registers, int first, std::span<const float> reals) {
    if (first < 0 || first >= int(N) || reals.empty()) return;
    const size_t room = (N - first) * 4;
    std::memcpy(&registers[first], reals.data(), std::min(room, reals.size()) * sizeof(float));
}

}  // namespace

// Objects, their counts, programNames, the constants and next all stay, so a test can set up, call
// this and then measure a single frame.
void GpuRecorder::Reset() {
    draws.clear();
    log.clear();
    stateCalls = uploads = presents = 0;
    uploadedBytes = 0;
}

void GpuRecorder::LoseObjects() {
    // The places are emptied but not removed. A shorter list would give old serials out again, and
    // a handle from before the loss would then reach a new object.
    std::fill(objects.begin(), objects.end(), Object{});
    textures = vertexBuffers = indexBuffers = programs = 0;
    next = {};
}

// count is the public counter of that kind; Remove must get the same one. The list starts with one
// empty place, so the first serial is 1 and 0 never names an object.
uint32_t GpuRecorder::Add(Kind kind, int width, int height, int& count) {
    objects.push_back({kind, width, height});
    ++count;
    return uint32_t(objects.size() - 1);
}

void GpuRecorder::Remove(uint32_t serial, Kind kind, int& count) {
    // A serial that is unknown, already released or of another kind changes nothing, so a second
    // release doesn't count down twice.
    if (!Find(serial, kind)) return;
    objects[serial] = {};
    --count;
}

// The pointer leads into objects, and the next Add may move that list, so use it at once and don't
// keep it.
const GpuRecorder::Object* GpuRecorder::Find(uint32_t serial, Kind kind) const {
    return serial < objects.size() && objects[serial].kind == kind ? &objects[serial] : nullptr;
}

bool GpuRecorder::Refuses() {
    // Counts down only while above 0. With refusals at 2, the next two creations give none, and
    // the third succeeds with refusals at 0.
    return refusals > 0 && refusals-- > 0;
}

void GpuRecorder::CountUpload(size_t bytes) {
    ++uploads;
    uploadedBytes += bytes;
}

// Counts even without keepLog. Callers that must put words together do so only with keepLog, which
// spares the measured frame that work.
void GpuRecorder::Note(std::string_view call, std::string_view words) {
    ++stateCalls;
    if (keepLog) log.push_back(std::string(call) + (words.empty() ? "" : " ") + std::string(words));
}

GpuVertexBuffer GpuRecorder::CreateVertexBuffer(int vertices, int wordsPerVertex) {
    // Refuses comes last, so that a call with a bad size doesn't use up a refusal.
    if (vertices <= 0 || wordsPerVertex <= 0 || Refuses()) return {};
    // The two sizes are kept as width and height, where SetVertexBuffer finds them for its check.
    return {Add(kVertexBuffer, vertices, wordsPerVertex, vertexBuffers)};
}

void GpuRecorder::UploadVertices(GpuVertexBuffer buffer, int, std::span<const float> words) {
    // The words aren't kept, only their bytes counted; an upload to a buffer that is gone counts
    // nothing.
    if (Find(buffer.serial, kVertexBuffer)) CountUpload(words.size_bytes());
}

GpuIndexBuffer GpuRecorder::CreateIndexBuffer(int indices) {
    if (indices <= 0 || Refuses()) return {};
    return {Add(kIndexBuffer, indices, 1, indexBuffers)};
}

void GpuRecorder::UploadIndices(GpuIndexBuffer buffer, int, std::span<const uint16_t> indices) {
    if (Find(buffer.serial, kIndexBuffer)) CountUpload(indices.size_bytes());
}

GpuTexture GpuRecorder::CreateTexture(int width, int height, bool, bool) {
    if (width <= 0 || height <= 0 || Refuses()) return {};
    return {Add(kTexture, width, height, textures)};
}

bool GpuRecorder::UploadPicture(GpuTexture texture, int level, const Bitmap& picture) {
    const Object* to = Find(texture.serial, kTexture);
    // Each level halves the size, rounded down but never below 1. For a 64 x 16 texture, level 5
    // is 64 >> 5 = 2 wide and max(1, 16 >> 5) = 1 high, so only a 2 x 1 picture is taken.
    if (!to || picture.Width() != std::max(1, to->width >> level) ||
        picture.Height() != std::max(1, to->height >> level))
        return false;
    CountUpload(picture.Bytes().size());
    return true;
}

bool GpuRecorder::UploadBytes(GpuTexture texture, int level, std::span<const uint8_t> bytes) {
    const Object* to = Find(texture.serial, kTexture);
    // Four bytes for each texel of the level, so level 5 of a 64 x 16 texture needs 4 * 2 * 1 = 8.
    // More is accepted and counted in full.
    if (!to || bytes.size() < size_t(4) * std::max(1, to->width >> level) * std::max(1, to->height >> level))
        return false;
    CountUpload(bytes.size());
    return true;
}

// Doesn't ask Refuses, so programs neither fail nor use up refusals. The name stays in the list
// after a release.
GpuProgram GpuRecorder::CreateProgram(const GpuProgramText& text) {
    programNames.emplace_back(text.name);
    return {Add(kProgram, 0, 0, programs)};
}

void GpuRecorder::Release(GpuVertexBuffer buffer) {
    Remove(buffer.serial, kVertexBuffer, vertexBuffers);
}
void GpuRecorder::Release(GpuIndexBuffer buffer) {
    Remove(buffer.serial, kIndexBuffer, indexBuffers);
}
void GpuRecorder::Release(GpuTexture texture) {
    Remove(texture.serial, kTexture, textures);
}
void GpuRecorder::Release(GpuProgram program) {
    Remove(program.serial, kProgram, programs);
}

void GpuRecorder::SetProgram(GpuProgram program) {
    Note("program", "");
    next.program = program;
}

void GpuRecorder::SetTexture(int stage, GpuTexture texture) {
    // A stage out of range returns before Note, so it is neither counted nor logged.
    if (stage < 0 || stage >= kStages) return;
    Note("texture", keepLog ? std::to_string(stage) + " " + std::to_string(texture.serial) : "");
    next.textures[stage] = texture;
}

void GpuRecorder::SetVertexBuffer(int stream, GpuVertexBuffer buffer, const GpuStream& part) {
    if (stream < 0 || stream >= kStreams) return;
    Note("vertices", keepLog ? std::to_string(stream) + " " + std::to_string(buffer.serial) + " " +
                                   std::to_string(part.offset) + " " + std::to_string(part.reals)
                             : "");
    const Object* from = Find(buffer.serial, kVertexBuffer);
    // The call is counted in either case, but a part that doesn't fit leaves the stream without a
    // buffer, which shows in the next Draw.
    next.streams[stream] = from && part.Fits(from->width, from->height) ? buffer : GpuVertexBuffer();
}

void GpuRecorder::SetCulling(GpuFace face) {
    Note("culling", face.Word());
    // Culling, depth and scissor are kept beside next, so a Draw doesn't hold them; read them
    // before they change again.
    culling = face.Word();
}

void GpuRecorder::SetDepthTest(bool write, GpuCompare mode) {
    Note(write ? "depth write" : "depth keep", mode.Word());
    depthWrite = write;
    depthCompare = mode.Word();
}

void GpuRecorder::SetBlendFactors(GpuBlend source, GpuBlend destination) {
    Note("blend", keepLog ? std::string(source.Word()) + " " + std::string(destination.Word()) : "");
    // Draw keeps these as views, which stay valid because the word lists are constants that live
    // as long as the program.
    next.sourceFactor = source.Word();
    next.destinationFactor = destination.Word();
}

void GpuRecorder::SetStencilActions(GpuFace face, GpuCompare mode, GpuStencil onBothPass,
                                    GpuStencil onDepthFail, GpuStencil onDepthPassStencilFail) {
    std::string words;
    if (keepLog)
        for (std::string_view word :
             {face.Word(), mode.Word(), onBothPass.Word(), onDepthFail.Word(), onDepthPassStencilFail.Word()})
            words += (words.empty() ? "" : " ") + std::string(word);
    Note("stencil", words);
}

void GpuRecorder::SetStencilReference(uint32_t value, uint32_t readMask, uint32_t writeMask) {
    Note("stencil reference",
         keepLog ? std::to_string(value) + " " + std::to_string(readMask) + " " + std::to_string(writeMask)
                 : "");
}

void GpuRecorder::SetScissor(int x, int y, int width, int height) {
    Note("scissor", "");
    scissor = {x, y, width, height};
}

void GpuRecorder::ClearScissor() {
    Note("no scissor", "");
    scissor = {};
}

// No Note here: constants are neither counted nor logged.
void GpuRecorder::SetVertexConstants(int first, std::span<const float> reals) {
    SetConstants(vertexConstants, first, reals);
}

void GpuRecorder::SetFragmentConstants(int first, std::span<const float> reals) {
    SetConstants(fragmentConstants, first, reals);
}

void GpuRecorder::ConfigureBackBuffer(int width, int height) {
    backBufferWidth = width;
    backBufferHeight = height;
}

void GpuRecorder::SetRenderToTexture(GpuTexture target) {
    Note("target", keepLog ? std::to_string(target.serial) : "");
    next.target = target;
}

void GpuRecorder::SetRenderToBackBuffer() {
    Note("target", "back buffer");
    next.target = {};
}

void GpuRecorder::Clear(float, float, float, float, float) {
    Note("clear", "");
}

void GpuRecorder::DrawTriangles(GpuIndexBuffer, int firstIndex, int triangles) {
    next.firstIndex = firstIndex;
    next.triangles = triangles;
    // Draws get a copy, and next keeps its state, so later draws inherit whatever isn't set again.
    // The draw itself adds nothing to stateCalls or the log.
    draws.push_back(next);
}

void GpuRecorder::Present() {
    Note("present", "");
    ++presents;
}

Bitmap GpuRecorder::ReadBackBuffer() {
    // The size is the one last given to ConfigureBackBuffer, 0 x 0 before that. Draws have no
    // effect on the picture.
    return Bitmap(backBufferWidth, backBufferHeight, 0xFF000000);
}
