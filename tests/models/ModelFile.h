// Small model and animation files for tests, with every field open to change.
#pragma once

#include <utility>
#include <vector>

#include "fish/ByteWriter.h"
#include "models/Chunk.h"
#include "platform/Transport.h"

struct PartFile {
    struct Vertex {
        double x = 0, y = 0, z = 0;
        int color = 0;
        std::vector<double> weights = {};  // one less than bones
        std::vector<int> bones = {};
    };
    std::vector<std::pair<std::string, std::string>> attributes;
    std::vector<Vertex> vertices;
    std::vector<std::vector<int>> triangles;
    std::vector<std::string> bones;
    uint32_t type = 6;
    std::vector<double> moreReals = {};  // at the end

    void Write(ByteWriter& out) const {
        const size_t chunk = out.BeginChunk(CHUNK::GEOMETRY_SUBOBJECT);
        out.U32(0).U32(uint32_t(vertices.size())).U32(uint32_t(triangles.size())).U32(0).U32(type);
        out.Reals32(std::vector<double>(14));
        out.U32(uint32_t(attributes.size()));
        for (const auto& [name, value] : attributes) out.Text(name).Text(value);
        for (const Vertex& v : vertices) {
            out.U32(0).Reals32(std::vector<double>{v.x, v.y, v.z, 0, 0, 1}).U32(v.color).F32(0).F32(0);
            out.Reals32(v.weights);
            for (const int bone : v.bones) out.U8(bone);
        }
        for (const auto& triangle : triangles)
            for (const int vertex : triangle) out.U32(vertex);
        for (const std::string& bone : bones) {
            out.Text(bone);
            out.Reals32(std::vector<double>{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1});
        }
        out.Reals32(moreReals);
        out.EndChunk(chunk);
    }
};

inline Bytes ToBytes(const ByteWriter& file) {
    return {file.bytes.begin(), file.bytes.end()};
}

inline Bytes ModelFile(const std::vector<PartFile>& parts) {
    ByteWriter out;
    const size_t chunk = out.BeginChunk(CHUNK::GEOMETRY_OBJECT_HEADER);
    out.U32(uint32_t(parts.size()));
    for (const PartFile& part : parts) part.Write(out);
    out.EndChunk(chunk);
    return ToBytes(out);
}

struct TrackFile {
    std::string name, parent;
    std::vector<std::vector<double>> frames;  // rotation x, y, z, w, then position
};

inline Bytes AnimationFile(const std::vector<TrackFile>& tracks, int fps = 20) {
    ByteWriter out;
    const size_t chunk = out.BeginChunk(CHUNK::BONESANIMATION_HEADER);
    out.U32(uint32_t(tracks.size())).U32(100).U32(fps);
    const auto size = [](const std::string& text) { return text.empty() ? 0 : uint32_t(text.size() + 1); };
    for (const TrackFile& track : tracks) {
        out.U32(size(track.name)).U32(size(track.parent)).U32(uint32_t(track.frames.size())).F32(1);
        if (!track.name.empty()) out.TextAndZero(track.name);
        if (!track.parent.empty()) out.TextAndZero(track.parent);
        for (const auto& frame : track.frames) out.Reals32(frame);
    }
    out.EndChunk(chunk);
    return ToBytes(out);
}

inline std::vector<double> At(double x, double y, double z) {  // a frame without a turn
    return {0, 0, 0, 1, x, y, z};
}
