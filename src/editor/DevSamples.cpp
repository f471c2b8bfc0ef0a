#include "editor/DevSamples.h"

#include "engine/GeoS.h"
#include "match3_view/WinM3Map.h"
#include "platform/Log.h"

void DevSamples::ViewDevSample(int delta) {
    if (dev_samples.empty()) {
        wanted = delta;
        if (!loading) LoadDevSamples();
        return;
    }
    const int count = int(dev_samples.size());
    dev_sample_view_index += delta;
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

// One file after the other, each asked for once: most developers have only some of them.
void DevSamples::LoadDevSamples() {
    constexpr int kFiles = 64;
    if (dev_sample_index == kFiles) {
        dev_sample_index = 0;
        loading = nullptr;
        if (!dev_samples.empty()) ViewDevSample(wanted);
        return;
    }
    loading = std::make_shared<char>();
    geo.platform.transport.Fetch({geo.sDataDir + "samples/" + std::to_string(dev_sample_index++) + ".smp"},
                                 [this, life = std::weak_ptr<const void>(loading)](const FetchReply& reply) {
                                     if (!life.expired())
                                         onDevSampleLoad(reply.ok ? reply.bytes.get() : nullptr);
                                 });
}

void DevSamples::onDevSampleLoad(const std::vector<uint8_t>* bytes) {
    DevSample sample;
    if (bytes && sample.Load(*bytes))
        dev_samples.push_back(std::move(sample));
    else
        Trace("samples/" + std::to_string(dev_sample_index - 1) +
              ".smp: " + (bytes ? "shorter than its board" : "can't be read"));
    LoadDevSamples();
}
