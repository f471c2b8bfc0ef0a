// Model and animation files are streams of chunks: a header, then what it holds. The size in the header
// serves only to pass over a chunk; what is known is read field by field, wherever that ends.
#pragma once

#include "models/ByteReader.h"

struct CHUNK {
    enum Type : uint32_t {  // those without a remark are passed over
        UNKNOWN,
        GEOMETRY_OBJECT_HEADER,  // the parts of a model
        GEOMETRY_SUBOBJECT,      // one of them, inside the chunk of all parts
        MATERIAL,
        TEXTURE,
        LIGHT,
        DUMMY,  // a named point
        PORTAL,
        PARTICLES_HEADER,
        BONESANIMATION_HEADER,  // the tracks of a skeleton
        CAMERATRACK_HEADER,
        MOVIE,
        MOVIE_FRAMES_AREA,
        PARTICLEFLOW_HEADER,
        MORPHTRACK,
        GEOMETRY_OBJECT_LINKTABLE,
        GEOMETRY_SUBOBJECT_TANGENT,
        MESH,
        MESHGROUP,
        MESHMORPH,
        BSP,
    };

    // False: the data end here.
    bool Read(ByteReader& reader) {
        ChunkType = reader.U32();
        ChunkSize = reader.U32();
        return !reader.IsCut();
    }

    uint32_t ChunkType = 0, ChunkSize = 0;
};
