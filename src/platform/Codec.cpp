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

// What a coder makes of the bytes; nothing when it fails, or when that is longer than the limit.
std::optional<Bytes> Run(lzma_stream& coder, std::span<const uint8_t> bytes, size_t maxBytes) {
    constexpr size_t kStep = 256 << 10;
    coder.next_in = bytes.data();
    coder.avail_in = bytes.size();
    Bytes result;
    lzma_ret status = LZMA_OK;
    // One byte more than allowed has room, so that a result of just the longest length can end.
    while (status == LZMA_OK && result.size() <= maxBytes) {
        const size_t done = result.size();
        result.resize(std::min(done + kStep, maxBytes + 1));
        coder.next_out = result.data() + done;
        coder.avail_out = result.size() - done;
        status = lzma_code(&coder, LZMA_FINISH);
        result.resize(result.size() - coder.avail_out);
    }
    lzma_end(&coder);
    if (status != LZMA_STREAM_END || result.size() > maxBytes) return std::nullopt;
    return result;
}

}  // namespace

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
    lzma_stream encoder = LZMA_STREAM_INIT;
    if (lzma_alone_encoder(&encoder, &options) != LZMA_OK) return {};
    return Run(encoder, bytes, SIZE_MAX - 1).value_or(Bytes());
}

std::optional<Bytes> LzmaDecompress(std::span<const uint8_t> bytes, size_t maxBytes) {
    constexpr uint64_t kMaxMemory = 256 << 20;
    lzma_stream decoder = LZMA_STREAM_INIT;
    if (lzma_alone_decoder(&decoder, kMaxMemory) != LZMA_OK) return std::nullopt;
    return Run(decoder, bytes, maxBytes);
}

uint32_t SystemRandom() {
    return std::random_device{}();
}
