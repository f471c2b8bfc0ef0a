/*
 * Builds the parts of the platform in an order where each finds what it needs, and drives them
 * frame by frame. Start options decide between real time and fixed steps, and a missing display
 * turns the run into a scripted one that ends by itself. The constructor stops early when the
 * folder's lock isn't had, so the caller must ask IsAlone before going on.
 */
#include "platform/Machine.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <optional>
#include <stdexcept>
#include <thread>

#include "platform/Bitmap.h"
#include "platform/Codec.h"
#include "platform/Log.h"
#include "platform/Settings.h"

namespace {

// Where nobody can see the game or click, it shows itself for a while, in pictures, and ends.
StartOptions ForDisplay(StartOptions options, bool hasDisplay) {
    // Below, only what the user left open is filled in. A script with its own "quit" gets no end
    // from here.
    if (hasDisplay) return options;
    if (options.script.empty()) options.script = "2 picture 02; 5 picture 05; 10 picture 10";
    if (options.fixedStep < 0) options.fixedStep = 16;
    if (options.end == 0 && options.script.find("quit") == std::string::npos) options.end = 10;
    std::printf("No display: the game runs in memory and writes pictures to %s/\n", options.pictures.c_str());
    std::fflush(stdout);
    return options;
}

// Repeatable runs need their results in a fixed order, which only one thread gives.
int WorkerCount(const StartOptions& options) {
    // Gives 2 to 7 workers: 16 hardware threads are clamped to 8, less one is 7. An unknown count
    // is reported as 0 and gives 3 - 1 = 2.
    return options.fixedStep > 0 ? 1 : int(std::clamp(std::thread::hardware_concurrency(), 3u, 8u)) - 1;
}

// A file that can't be opened reads as no bytes, and those go to Decode like any others.
std::optional<Bitmap> ReadPicture(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    const std::vector<char> bytes{std::istreambuf_iterator<char>(file), std::istreambuf_iterator<char>()};
    return Bitmap::Decode({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()});
}

uint64_t NewSeed() {
    return uint64_t(SystemRandom()) << 32 | SystemRandom();
}

}  // namespace

// Members are built in the order of the header: stage first, because options need to know of the
// display, and workers before all that take them. platform and the script's callbacks refer to
// this very object, so it must stay where it is.
Machine::Machine(StartOptions asked)
    : stage(asked.width, asked.height),
      options(ForDisplay(std::move(asked), stage.HasDisplay())),
      clock(options.fixedStep),
      random(options.seed ? *options.seed : NewSeed()),
      audio(stage.HasDisplay()),
      workers(WorkerCount(options)),
      storage(workers,
              options.storage.empty() ? StorageFolder::UserFolder() : std::filesystem::path(options.storage)),
      transport(workers, options.data),
      games(workers, Settings(storage)),
      social(workers, Settings(storage)),
      platform{stage, workers, transport, storage, audio, clock, random, games, social},
      alone(storage.Lock()) {
    if (const auto icon = ReadPicture(options.data + "/" + "interface/icon.png")) stage.SetIcon(*icon);
    // Before TraceInto, which would empty the trace that the other game is writing.
    if (!alone) return;
    // Taking the error here makes an unreadable path count as no folder instead of throwing a
    // filesystem error.
    std::error_code error;
    if (!std::filesystem::is_directory(options.data, error))
        throw std::runtime_error("There is no data folder " + options.data + "; ./play makes it");
#ifdef NDEBUG
    if (!options.trace) TraceInto(storage.PathOf("trace.txt"));
#endif
    script.Read(options.script);
    // An end of 10 becomes the script line "10 quit".
    if (options.end > 0) script.Read(std::to_string(options.end) + " quit");
    script.onQuit = [this] { stage.Close(); };
    script.onPicture = [this](const std::string& name) {
        const std::string path = options.pictures + "/" + name + ".png";
        if (!stage.SavePicture(path)) Warn("Could not write " + path);
    };
}

bool Machine::HasLetters() const {
    const std::filesystem::path data = options.data;
    std::error_code error;
    // On failure file_size returns the largest number, which is above 0, so error must be looked
    // at too.
    const bool hasTable = std::filesystem::file_size(data / "interface/font.sdf", error) > 0 && !error;
    return hasTable && ReadPicture(data / "interface/font_sdf.png");
}

void Machine::Tell(const std::string& text) {
    std::fprintf(stderr, "%s\n", text.c_str());
    stage.ShowMessage(text.c_str());
}

bool Machine::NextFrame(StageListener& listener) {
    if (options.fixedStep > 0) {
        clock.NextFrame();
        // Waits for the workers, so that their results arrive in the same frame on every run.
        workers.Finish();
    } else {
        stage.WaitForFrame();
    }
    stage.PumpEvents(listener);
    audio.KeepOpen();
    script.Play(clock.Milliseconds(), listener);
    workers.Deliver();
    // Asked after the script and the deliveries, since a scripted quit closes the stage too.
    if (!stage.IsOpen()) audio.StopAll();
    return stage.IsOpen();
}
