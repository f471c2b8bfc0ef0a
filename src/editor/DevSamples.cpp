/*
 * Reads the sample files one at a time and steps through them on the board. The first view starts
 * the reading: each reply comes to onDevSampleLoad, which asks for the next file, and after the
 * last one the waiting view is shown.
 */
#include "editor/DevSamples.h"

#include "match3_view/WinM3Map.h"
#include "platform/Log.h"

void DevSamples::ViewDevSample(int delta) {
    if (dev_samples.empty()) {
        // While the reading goes on without a sample yet, another call only replaces this delta.
        wanted = delta;
        if (!bLoading) LoadDevSamples();
        return;
    }
    const int count = int(dev_samples.size());
    dev_sample_view_index += delta;
    // A step past either end lands on the other end, whatever its size: of 5 samples, 3 + 4 shows
    // 0, not 2.
    if (dev_sample_view_index >= count) dev_sample_view_index = 0;
    if (dev_sample_view_index < 0) dev_sample_view_index = count - 1;
    ShowSample(dev_samples[dev_sample_view_index]);
}

void DevSamples::ShowSample(const DevSample& sample) {
    M3Board& board = winmap.board;
    board.ReleaseTokens();
    for (size_t i = 0; i < board.map_config.size() && i < sample.tokens.size(); ++i)
        if (board.map_config[i].IsFillable() && sample.tokens[i] != 0)
            board.MakeToken(sample.tokens[i], int(i));
    winmap.DetGroundCodes();
}

void DevSamples::LoadDevSamples() {
    constexpr int kFiles = 64;
    bLoading = dev_sample_index < kFiles;
    if (bLoading) {
        const std::string name = "samples/" + std::to_string(dev_sample_index++) + ".smp";
        file.Load(geo, name, [this](const Bytes* bytes) { onDevSampleLoad(bytes); });
        return;
    }
    dev_sample_index = 0;
    if (!dev_samples.empty()) ViewDevSample(wanted);
}

// Most developers have only some of the files.
void DevSamples::onDevSampleLoad(const Bytes* bytes) {
    DevSample sample;
    if (bytes && sample.Load(*bytes))
        dev_samples.push_back(std::move(sample));
    else
        Trace("samples/" + std::to_string(dev_sample_index - 1) +
              ".smp: " + (bytes ? "shorter than its board" : "can't be read"));
    // Also after a failure, so a gap in the numbers doesn't stop the reading.
    LoadDevSamples();
}
