// Fetches one file of the data folder, or one server reply, as bytes, and hands them to everybody who waits.
// GeoS::LoadFile shares one loader for each file name.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "platform/Transport.h"

class GeoS;

// Whoever is made from a file: GeoS::LoadFile gets its onDataLoad.
class DataLoadProcessor {
public:
    virtual ~DataLoadProcessor() = default;
    virtual void onDataLoad(std::shared_ptr<Bytes> /*bytes*/) {}  // null: the load failed
};

class DataLoader {
public:
    // Gets the bytes, or null when the load failed for good. All who wait get the same bytes.
    using Processor = std::function<void(std::shared_ptr<Bytes>)>;

    explicit DataLoader(GeoS& geo) : geo(geo) {}

    // A new request on a busy loader replaces the old one; those who wait get the new reply.
    void Load(const std::string& filename, bool bAddStdDirPrefix = true);
    void Post(const std::string& filename, bool bAddStdDirPrefix = true, const std::string& post_data = "");
    void AddLoadProcessor(Processor processor);  // called at the end of the next load

    bool bLoaded = false;
    bool bError = false;
    bool bBusy = false;
    std::shared_ptr<Bytes> bdata;
    std::function<void()> pOnLoad;  // after a success, before the processors
    std::string sFilename;          // full address
    std::string sRequestFilename;   // as asked for; the full address after a retry
    std::string Error;

private:
    void Start(std::string body);
    void OnReply(const FetchReply& reply, const std::string& body);
    int64_t TimeLeft() const;  // milliseconds

    GeoS& geo;
    int lRetry = 100;  // for the loader's whole life
    int64_t lStartTime = 0;
    std::vector<Processor> DataProcessorsList;
    std::shared_ptr<const void> request;  // replies to earlier ones find theirs gone
};
