// Model and animation files are streams of chunks: a header, then what it holds. The size in the header
// serves only to pass over a chunk; what is known is read field by field, wherever that ends.
#pragma once

#include "models/ByteReader.h"

struct CHUNK {
    enum Type : uint32_t {
        GEOMETRY_OBJECT_HEADER = 1,  // the parts of a model
        GEOMETRY_SUBOBJECT = 2,      // one of them, inside chunk 1
        DUMMY = 6,                   // a named point
        BONESANIMATION_HEADER = 9,   // the tracks of a skeleton
    };

    // False: the data end here.
    bool Read(ByteReader& reader) {
        ChunkType = reader.U32();
        ChunkSize = reader.U32();
        return !reader.IsCut();
    }

    uint32_t ChunkType = 0, ChunkSize = 0;
};
