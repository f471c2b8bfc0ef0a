#include "engine/DataLoader.h"

#include <algorithm>
#include <utility>

#include "engine/GeoS.h"
#include "platform/Codec.h"
#include "platform/Log.h"
#include "platform/Workers.h"

bool IsLoadableName(std::string_view name, bool bFullPath) {
    if (name.empty() || name.find('\0') != std::string_view::npos) return false;
    if (bFullPath) return name.starts_with("http://") || name.starts_with("https://");

    name = name.substr(0, name.find('?'));
    if (name.starts_with('/') || name.starts_with('\\') || name.substr(1).starts_with(':')) return false;
    while (!name.empty()) {
        const std::string_view part = name.substr(0, name.find_first_of("/\\"));
        if (part == "..") return false;
        name.remove_prefix(std::min(part.size() + 1, name.size()));
    }
    return true;
}

void DataLoader::Load(const std::string& filename, bool bAddStdDirPrefix) {
    Post(filename, bAddStdDirPrefix, "");
}

void DataLoader::Post(const std::string& filename, bool bAddStdDirPrefix, const std::string& post_data) {
    sRequestFilename = filename;
    sFilename = (bAddStdDirPrefix ? geo.sDataDir : "") + filename;
    bError = bLoaded = false;
    bBusy = true;
    if (IsLoadableName(filename, !bAddStdDirPrefix)) {
        Start(post_data);
    } else {
        Error = "This address is not allowed.";
        // Like every answer, this one comes later, never inside this call.
        request = std::make_shared<char>();
        geo.platform.workers.Run([this, life = std::weak_ptr<const void>(request)] {
            return [this, life] {
                if (!life.expired()) Finish(nullptr);
            };
        });
    }
}

void DataLoader::Start(std::string body) {
    request = std::make_shared<char>();
    geo.platform.transport.Fetch(
        {sFilename, body}, [this, body, life = std::weak_ptr<const void>(request)](const FetchReply& reply) {
            if (!life.expired()) OnReply(reply, body);
        });
}

void DataLoader::OnReply(const FetchReply& reply, const std::string& body) {
    constexpr size_t kMaxTexture = 64 << 20;
    std::shared_ptr<Bytes> bytes = reply.ok ? reply.bytes : nullptr;
    Error = reply.ok ? "Loaded" : reply.error;
    if (!reply.ok && !reply.timedOut && lRetry > 0) {
        --lRetry;
        sRequestFilename = sFilename;
        Start(body);
        return;
    }
    if (bytes && GetFilenameExtension(sFilename) == "sdxt") {
        auto plain = LzmaDecompress(*bytes, kMaxTexture);
        if (!plain) Error = "This is no compressed texture.";
        bytes = plain ? std::make_shared<Bytes>(std::move(*plain)) : nullptr;
    }
    Finish(std::move(bytes));
}

void DataLoader::Finish(std::shared_ptr<Bytes> bytes) {
    const std::string name = WithoutQuery(sFilename);
    if (bytes) {
        Trace("Loaded: " + name);
    } else {
        Trace("Load failed: " + name + " (" + Error + ")");
    }
    bBusy = false;
    bLoaded = bytes != nullptr;
    bError = !bytes;
    bdata = bytes;
    const auto waiting = std::exchange(DataProcessorsList, {});
    if (bLoaded && pOnLoad) pOnLoad();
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
    if (!loader->bLoaded) {
        loader->AddLoadProcessor(std::move(processor));
    } else if (processor) {
        processor(loader->bdata);
    }
    return loader;
}
