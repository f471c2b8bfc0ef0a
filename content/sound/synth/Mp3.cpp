/*
 * Encodes a whole clip in memory with LAME at a variable bit rate: settings first, then all
 * samples, the flush, and last the tag.
 */
#include "sound/synth/Mp3.h"

#include <lame/lame.h>

#include <memory>
#include <stdexcept>
#include <vector>

std::string EncodeMp3(const Clip& clip, Mp3Size wanted) {
    const std::unique_ptr<lame_global_flags, int (*)(lame_t)> lame(lame_init(), lame_close);
    lame_set_in_samplerate(lame.get(), kSampleRate);
    lame_set_num_channels(lame.get(), 2);
    lame_set_VBR(lame.get(), vbr_mtrh);
    // Lower numbers mean better sound and larger files.
    lame_set_VBR_quality(lame.get(), wanted == Mp3Size::kSmall ? 6 : 2);
    lame_set_lowpassfreq(lame.get(), 15000);
    lame_set_bWriteVbrTag(lame.get(), 1);
    if (lame_init_params(lame.get()) < 0) throw std::runtime_error("the MP3 encoder doesn't start");

    const int samples = int(clip.left.size());
    std::vector<unsigned char> bytes(size_t(samples) * 5 / 4 + 2 * 7200);  // what the encoder asks for
    const int size = lame_encode_buffer_ieee_float(lame.get(), clip.left.data(), clip.right.data(), samples,
                                                   bytes.data(), int(bytes.size()));
    // An error of the first call is handed on, so one check covers both. The flush writes behind
    // the bytes already there.
    const int rest =
        size < 0 ? size : lame_encode_flush(lame.get(), bytes.data() + size, int(bytes.size()) - size);
    if (rest < 0) throw std::runtime_error("cannot encode MP3");
    // This overwrites the start of the buffer and must follow the flush, when the totals are
    // known.
    lame_get_lametag_frame(lame.get(), bytes.data(), bytes.size());  // its place is kept by an empty frame
    return std::string(bytes.begin(), bytes.begin() + size + rest);
}
