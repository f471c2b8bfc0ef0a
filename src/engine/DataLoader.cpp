/*
 * Fetches a file, tries again after failures, unpacks compressed textures and then tells those who
 * wait. Load and Post set up the request, Start sends it, and OnReply either calls Start again or
 * settles the state and runs the callbacks. GeoS::LoadFile sits on top and lets callers for the
 * same name share one loader.
 */
#include "engine/DataLoader.h"

#include <algorithm>
#include <utility>

#include "engine/GeoS.h"
#include "platform/Clock.h"
#include "platform/Codec.h"
#include "platform/Log.h"

void DataLoader::Load(const std::string& filename, bool bAddStdDirPrefix) {
    Post(filename, bAddStdDirPrefix, "");
}

void DataLoader::Post(const std::string& filename, bool bAddStdDirPrefix, const std::string& post_data) {
    sRequestFilename = filename;
    sFilename = (bAddStdDirPrefix ? geo.sDataDir : "") + filename;
    bError = bLoaded = false;
    bBusy = true;
    lStartTime = geo.platform.clock.Milliseconds();
    Start(post_data);
}

int64_t DataLoader::TimeLeft() const {
    return lStartTime + kMaxLoadMilliseconds - geo.platform.clock.Milliseconds();
}

void DataLoader::Start(std::string body) {
    request = std::make_shared<char>();
    FetchRequest fetch{sFilename, body};
    // All tries share the time that began in Post, so each retry gets only what is left of it.
    fetch.maxMilliseconds = TimeLeft();
    geo.platform.transport.Fetch(
        std::move(fetch), [this, body, life = std::weak_ptr<const void>(request)](const FetchReply& reply) {
            if (!life.expired()) OnReply(reply, body);
        });
}

void DataLoader::OnReply(const FetchReply& reply, const std::string& body) {
    constexpr size_t kMaxTexture = 64 << 20;
    std::shared_ptr<Bytes> bytes = reply.ok ? reply.bytes : nullptr;
    Error = reply.ok ? "Loaded" : reply.refused ? "A SecurityError has occurred." : reply.error;
    if (!reply.ok && !reply.final && lRetry > 0 && TimeLeft() > 0) {
        --lRetry;
        sRequestFilename = sFilename;
        Start(body);
        return;
    }
    // A texture that can't be unpacked counts as a failed load: bytes turns null, and the flags
    // and processors below follow from that.
    if (bytes && GetFilenameExtension(sFilename) == "sdxt") {
        auto plain = LzmaDecompress(*bytes, kMaxTexture);
        if (!plain) Error = "This is no compressed texture.";
        bytes = plain ? std::make_shared<Bytes>(std::move(*plain)) : nullptr;
    }

    const std::string name = WithoutQuery(sFilename);
    Trace(bytes ? "Loaded: " + name : "Load failed: " + name + " (" + Error + ")");
    bBusy = false;
    bLoaded = bytes != nullptr;
    bError = !bytes;
    bdata = bytes;
    // The flags and bdata are already final here, so callbacks may read them. The list is emptied
    // first: a processor added by a callback waits for the next load and doesn't disturb the loop
    // below.
    const auto waiting = std::exchange(DataProcessorsList, {});
    if (const auto onLoad = pOnLoad; bLoaded && onLoad) onLoad();  // it may replace itself
    for (const Processor& processor : waiting) processor(bytes);
}

void DataLoader::AddLoadProcessor(Processor processor) {
    if (processor) DataProcessorsList.push_back(std::move(processor));
}

DataLoader* GeoS::LoadFile(const std::string& filename, DataLoader::Processor processor) {
    // What failed is asked for anew. A load that is being retried has another name and isn't found either.
    const auto found = std::find_if(DataFilesList.begin(), DataFilesList.end(), [&](const auto& file) {
        return file->sRequestFilename == filename && !file->bError;
    });
    DataLoader* loader = found != DataFilesList.end() ? found->get() : nullptr;
    if (!loader) {
        loader = DataFilesList.emplace_back(std::make_unique<DataLoader>(*this)).get();
        loader->Load(filename);
    }
    // A file that is already here reaches the processor before LoadFile returns. Otherwise the
    // processor joins the queue, and one reply serves all who wait.
    if (!loader->bLoaded) {
        loader->AddLoadProcessor(std::move(processor));
    } else if (processor) {
        processor(loader->bdata);
    }
    return loader;
}
