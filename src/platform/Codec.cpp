#include "platform/Codec.h"

#include <lzma.h>
#include <openssl/evp.h>
#include <zlib.h>

#include <algorithm>
#include <random>

std::string Md5(std::span<const uint8_t> bytes) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned int length = 0;
    EVP_Digest(bytes.data(), bytes.size(), digest, &length, EVP_md5(), nullptr);
    std::string text;
    for (unsigned int i = 0; i < length; ++i) {
        text += "0123456789abcdef"[digest[i] >> 4];
        text += "0123456789abcdef"[digest[i] & 15];
    }
    return text;
}

std::string Md5(const std::string& text) {
    return Md5({reinterpret_cast<const uint8_t*>(text.data()), text.size()});
}

namespace {

constexpr size_t kStep = 256 << 10;  // by how much a result grows

}  // namespace

std::optional<Bytes> ZlibDecompress(std::span<const uint8_t> bytes, size_t maxBytes) {
    z_stream stream{};
    if (inflateInit(&stream) != Z_OK) return std::nullopt;
    stream.next_in = const_cast<uint8_t*>(bytes.data());
    stream.avail_in = uInt(bytes.size());
    Bytes result;
    int status = Z_OK;
    // One byte more than allowed has room, so that a result of just the longest length can end.
    while (status == Z_OK && result.size() <= maxBytes) {
        const size_t done = result.size();
        result.resize(std::min(done + kStep, maxBytes + 1));
        stream.next_out = result.data() + done;
        stream.avail_out = uInt(result.size() - done);
        status = inflate(&stream, Z_NO_FLUSH);
        result.resize(result.size() - stream.avail_out);
    }
    inflateEnd(&stream);
    if (status != Z_STREAM_END || result.size() > maxBytes) return std::nullopt;
    return result;
}

std::optional<Bytes> LzmaDecompress(std::span<const uint8_t> bytes, size_t maxBytes) {
    lzma_stream stream = LZMA_STREAM_INIT;
    if (lzma_alone_decoder(&stream, 256 << 20) != LZMA_OK) return std::nullopt;
    stream.next_in = bytes.data();
    stream.avail_in = bytes.size();
    Bytes result;
    lzma_ret status = LZMA_OK;
    while (status == LZMA_OK && result.size() <= maxBytes) {
        const size_t done = result.size();
        result.resize(std::min(done + kStep, maxBytes + 1));
        stream.next_out = result.data() + done;
        stream.avail_out = result.size() - done;
        status = lzma_code(&stream, LZMA_FINISH);
        result.resize(result.size() - stream.avail_out);
    }
    lzma_end(&stream);
    if (status != LZMA_STREAM_END || result.size() > maxBytes) return std::nullopt;
    return result;
}

Bytes ZlibCompress(std::span<const uint8_t> bytes) {
    uLongf length = compressBound(uLong(bytes.size()));
    Bytes result(length);
    compress2(result.data(), &length, bytes.data(), uLong(bytes.size()), Z_BEST_COMPRESSION);
    result.resize(length);
    return result;
}

Bytes LzmaCompress(std::span<const uint8_t> bytes) {
    lzma_options_lzma options;
    lzma_lzma_preset(&options, 9);
    // Its 64 MB of memory would be filled and, later, taken by every reader, for a file of any size.
    options.dict_size = std::clamp(uint32_t(std::min<size_t>(bytes.size(), UINT32_MAX)),
                                   uint32_t(LZMA_DICT_SIZE_MIN), options.dict_size);
    lzma_stream stream = LZMA_STREAM_INIT;
    if (lzma_alone_encoder(&stream, &options) != LZMA_OK) return {};
    stream.next_in = bytes.data();
    stream.avail_in = bytes.size();
    Bytes result;
    lzma_ret status = LZMA_OK;
    while (status == LZMA_OK) {
        const size_t done = result.size();
        result.resize(done + kStep);
        stream.next_out = result.data() + done;
        stream.avail_out = kStep;
        status = lzma_code(&stream, LZMA_FINISH);
        result.resize(result.size() - stream.avail_out);
    }
    lzma_end(&stream);
    return result;
}

uint32_t SystemRandom() {
    return std::random_device{}();
}
