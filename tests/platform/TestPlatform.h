// A machine for tests: time moves by hand, files lie in a map, nothing is shown or heard, and every part can
// be told to fail.
//
//     TestPlatform machine;
//     machine.transport.files["interface/a.png"] = bytes;
//     GeoS geo(machine, nullptr);
//     machine.Frame(listener);        // events, then what workers and loads have finished
#pragma once

#include <algorithm>
#include <chrono>
#include <deque>
#include <filesystem>
#include <fstream>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "base/Random.h"
#include "platform/Audio.h"
#include "platform/Clock.h"
#include "platform/GpuRecorder.h"
#include "platform/Platform.h"
#include "platform/Stage.h"
#include "platform/Storage.h"
#include "platform/TestServices.h"
#include "platform/Transport.h"
#include "platform/Workers.h"

class TestClock : public Clock {
public:
    int64_t milliseconds = 0;
    int64_t unixSeconds = 1'750'000'000;  // a Sunday in June 2025

    void Advance(int64_t ms) {
        unixSeconds += (milliseconds + ms) / 1000 - milliseconds / 1000;
        milliseconds += ms;
    }

    int64_t Milliseconds() const override { return milliseconds; }
    int64_t UnixSeconds() const override { return unixSeconds; }
    CalendarDay Day(int64_t seconds) const override {  // in UTC, so that tests don't depend on the place
        using namespace std::chrono;
        const sys_days day = floor<days>(sys_seconds(std::chrono::seconds(seconds)));
        const year_month_day date(day);
        return {int(date.year()), int((day - sys_days(date.year() / January / 1)).count()),
                int(seconds - sys_seconds(day).time_since_epoch().count())};
    }
};

// Works wait until Deliver, which does them all on the calling thread; with `held` on they go on waiting.
class TestWorkers : public Workers {
public:
    bool held = false;

    void Run(Work work, int = 0) override { works.push_back(std::move(work)); }
    void Deliver() override {
        if (!held) Finish();
        for (auto ready = std::exchange(results, {}); Result & result : ready)
            if (result) result();
    }
    void Finish() override {
        while (!works.empty()) {
            Work work = std::move(works.front());
            works.pop_front();
            results.push_back(work());
        }
    }
    size_t Waiting() const { return works.size(); }

private:
    std::deque<Work> works;
    std::vector<Result> results;
};

// Serves `files` by their names below the data folder, or by their full address without the query. Names that
// are not in the map are read from `folder`, when there is one. Replies come with the workers' results.
class TestTransport : public Transport {
public:
    explicit TestTransport(Workers& workers) : workers(workers) {}

    std::map<std::string, Bytes> files;
    std::filesystem::path folder;
    std::set<std::string> failing;       // these fail although they exist
    std::vector<FetchRequest> requests;  // everything that was asked for
    Transport* web = nullptr;            // takes the requests to web addresses, if there is one

    void Fetch(FetchRequest request, std::function<void(FetchReply)> onReply) override {
        if (web && request.address.starts_with("http")) return web->Fetch(std::move(request), onReply);
        std::string name = WithoutQuery(request.address);
        if (name.starts_with(kDataFolder)) name.erase(0, std::string(kDataFolder).size());
        const auto digest = std::exchange(request.digest, nullptr);
        requests.push_back(std::move(request));
        workers.Run([this, name, digest, onReply = std::move(onReply)] {
            const FetchReply reply = Load(name);
            if (reply.ok && digest) digest(*reply.bytes);
            return [reply, onReply] { onReply(reply); };
        });
    }
    size_t Count(const std::string& part) const {  // requests whose address contains this
        return std::count_if(requests.begin(), requests.end(), [&](const FetchRequest& request) {
            return request.address.find(part) != std::string::npos;
        });
    }

private:
    FetchReply Load(const std::string& name) const {
        if (failing.contains(name)) return {false, nullptr, "told to fail"};
        if (auto file = files.find(name); file != files.end())
            return {true, std::make_shared<Bytes>(file->second), ""};
        const auto bytes = folder.empty() ? nullptr : ReadOnce(folder / name);
        return {bytes != nullptr, bytes, bytes ? "" : "no such file"};
    }
    // Most tests start the whole game, so a process keeps what one of them has read.
    static std::shared_ptr<Bytes> ReadOnce(const std::filesystem::path& path) {
        static std::map<std::filesystem::path, std::shared_ptr<Bytes>> known;
        if (const auto found = known.find(path); found != known.end()) return found->second;
        std::ifstream file(path, std::ios::binary | std::ios::ate);
        if (!file) return nullptr;
        auto bytes = std::make_shared<Bytes>(size_t(file.tellg()));
        file.seekg(0).read(reinterpret_cast<char*>(bytes->data()), std::streamsize(bytes->size()));
        return known[path] = bytes;
    }

    Workers& workers;
};

class TestStorage : public Storage {
public:
    std::map<std::string, Bytes> files;
    std::set<std::string> ownerOnly;
    bool full = false;  // writes are lost
    bool failed = false;
    int writes = 0;
    int flushes = 0;

    std::optional<Bytes> Read(const std::string& name) override {
        auto file = files.find(name);
        return file == files.end() ? std::nullopt : std::optional(file->second);
    }
    void Write(const std::string& name, Bytes bytes, bool onlyOwner = false) override {
        ++writes;
        failed = full;
        if (full) return;
        files[name] = std::move(bytes);
        if (onlyOwner) ownerOnly.insert(name);
    }
    bool Rename(const std::string& from, const std::string& to) override {
        if (!files.contains(from) || files.contains(to)) return false;
        files[to] = std::move(files[from]);
        files.erase(from);
        return true;
    }
    bool Exists(const std::string& name) override { return files.contains(name); }
    void Flush() override { ++flushes; }
    bool HasFailed() const override { return failed; }
};

// A player's folder with nothing but this text as its settings
inline std::map<std::string, Bytes> FolderWithSettings(const std::string& text) {
    return {{"coralvina.settings", Bytes(text.begin(), text.end())}};
}

// Remembers what was started. A clip ends when the test says so.
class TestAudio : public Audio {
public:
    struct Clip : AudioClip {
        std::shared_ptr<Bytes> file;
        bool music = false;
    };
    struct Sounding {
        const Clip* clip;
        int loops;
        double volume;
        int position;  // milliseconds
        bool playing;
    };
    std::vector<Sounding> started;  // channel n is entry n - 1
    bool refusing = false;          // no file is a sound, no channel is free

    void End(uint32_t channel) { started[channel - 1].playing = false; }

    std::shared_ptr<AudioClip> LoadSound(std::shared_ptr<Bytes> file) override { return Load(file, false); }
    std::shared_ptr<AudioClip> LoadMusic(std::shared_ptr<Bytes> file) override { return Load(file, true); }
    uint32_t Play(const AudioClip& clip, int loops, double volume, int startMilliseconds = 0) override {
        if (refusing) return 0;
        started.push_back({static_cast<const Clip*>(&clip), loops, volume, startMilliseconds, true});
        return uint32_t(started.size());
    }
    void SetVolume(uint32_t channel, double volume) override {
        if (IsPlaying(channel)) started[channel - 1].volume = volume;
    }
    void Stop(uint32_t channel) override {
        if (IsPlaying(channel)) End(channel);
    }
    bool IsPlaying(uint32_t channel) const override {
        return channel > 0 && channel <= started.size() && started[channel - 1].playing;
    }
    int Position(uint32_t channel) const override {
        return IsPlaying(channel) ? started[channel - 1].position : 0;
    }
    int MusicLength(const AudioClip&) const override { return 10'000; }

private:
    std::shared_ptr<AudioClip> Load(std::shared_ptr<Bytes> file, bool music) {
        if (refusing || !file || file->empty()) return nullptr;
        auto clip = std::make_shared<Clip>();
        clip->file = std::move(file);
        clip->music = music;
        return clip;
    }
};

// A stage without a window. Events are queued by the test and arrive at the next PumpEvents.
class TestStage : public Stage {
public:
    GpuRecorder gpu;
    int width = 1280;
    int height = 720;
    std::string language = "en";
    bool fullScreen = false;
    bool textInput = false;
    std::string clipboard;
    bool closed = false;
    std::vector<std::string> opened;  // addresses
    std::vector<std::function<void(StageListener&)>> events;

    void Click(double x, double y) {
        events.push_back([=](StageListener& listener) { listener.OnPointerDown(x, y); });
        events.push_back([=](StageListener& listener) { listener.OnPointerUp(x, y); });
    }
    void Type(std::string text) {
        events.push_back([=](StageListener& listener) { listener.OnText(text); });
    }

    bool PumpEvents(StageListener& listener) override {
        for (auto waiting = std::exchange(events, {}); auto& event : waiting) event(listener);
        return !closed;
    }
    int Width() const override { return width; }
    int Height() const override { return height; }
    bool IsFullScreen() const override { return fullScreen; }
    void SetFullScreen(bool on) override { fullScreen = on; }
    std::string SystemLanguage() const override { return language; }
    void RequestGpu() override {
        events.push_back([this](StageListener& listener) { listener.OnGpuContext(gpu); });
    }
    void LoseGpu() override {
        gpu.LoseObjects();
        RequestGpu();
    }
    void SetTextInput(bool on) override { textInput = on; }
    void SetClipboard(const std::string& text) override { clipboard = text; }
    std::string Clipboard() const override { return clipboard; }
    void OpenAddress(const std::string& address) override { opened.push_back(address); }
};

struct TestPlatform {
    TestStage stage;
    TestWorkers workers;
    TestTransport transport{workers};
    TestStorage storage;
    TestAudio audio;
    TestClock clock;
    Random random;
    TestGamesService games;
    TestSocialNetwork social;
    Platform platform{stage, workers, transport, storage, audio, clock, random, games, social};

    explicit TestPlatform(uint64_t seed = 1);
    TestPlatform(const TestPlatform&) = delete;
    ~TestPlatform();

    operator Platform&() { return platform; }

    // What the start of every frame does.
    void Frame(StageListener& listener, int milliseconds = 16);
};
