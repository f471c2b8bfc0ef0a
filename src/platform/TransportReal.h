// The data folder on the disk, and servers through HttpClient.
#pragma once

#include <filesystem>

#include "platform/HttpClient.h"
#include "platform/Transport.h"
#include "platform/Workers.h"

class TransportReal final : public Transport {
public:
    TransportReal(Workers& workers, std::filesystem::path dataFolder, HttpClient::Limits limits = {});
    ~TransportReal() override { workers.Finish(); }  // reads under way use this object

    void Fetch(FetchRequest request, std::function<void(FetchReply)> onReply) override;

private:
    FetchReply ReadFile(const std::string& name, size_t maxBytes) const;

    Workers& workers;
    const std::filesystem::path dataFolder;
    HttpClient http;
};

// Whether a name stays inside the folder that it is joined to: no "..", no beginning at the root or at a
// drive, on any system.
bool IsInnerName(std::string_view name);
