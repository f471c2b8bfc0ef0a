#include "sound/Instruments.h"

#include <fluidsynth.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <memory>
#include <mutex>
#include <numbers>
#include <set>
#include <stdexcept>

#include "sound/synth/Loudness.h"
#include "sound/synth/Voices.h"

namespace {

// Where a General MIDI soundfont has each instrument. Things without notes are a key of the drum kit.
struct Preset {
    int bank, program, key = 0;
};
const std::map<std::string, Preset> kPresets = {
    {"piano", {0, 0}},           {"electric_piano", {0, 4}}, {"celesta", {0, 8}},
    {"glockenspiel", {0, 9}},    {"music_box", {0, 10}},     {"vibraphone", {0, 11}},
    {"marimba", {0, 12}},        {"accordion", {0, 21}},     {"nylon_guitar", {0, 24}},
    {"ukulele", {8, 24}},        {"acoustic_bass", {0, 32}}, {"fretless_bass", {0, 35}},
    {"cello", {0, 42}},          {"pizzicato", {0, 45}},     {"harp", {0, 46}},
    {"timpani", {0, 47}},        {"strings", {0, 48}},       {"slow_strings", {0, 49}},
    {"voice", {0, 53}},          {"horns", {0, 60}},         {"brass", {0, 61}},
    {"oboe", {0, 68}},           {"bassoon", {0, 70}},       {"clarinet", {0, 71}},
    {"flute", {0, 73}},          {"recorder", {0, 74}},      {"pan_flute", {0, 75}},
    {"ocarina", {0, 79}},        {"kalimba", {0, 108}},      {"cabasa", {128, 0, 69}},
    {"woodblock", {128, 0, 76}}, {"triangle", {128, 0, 81}}, {"shaker", {128, 0, 82}},
};

constexpr double kRest = 4;  // seconds for the last notes

// --- Soundfont

// A synthesizer has one volume for each channel, so every key gets a channel of its own.
constexpr int kKeys = 128;

struct Fluid {
    std::unique_ptr<fluid_settings_t, void (*)(fluid_settings_t*)> settings{new_fluid_settings(),
                                                                            delete_fluid_settings};
    std::unique_ptr<fluid_synth_t, void (*)(fluid_synth_t*)> synth{nullptr, delete_fluid_synth};
    int soundfont = FLUID_FAILED;
};

// The library sets itself up with the first synthesizer, which must not happen in two threads at once.
void StartFluid(Fluid& fluid) {
    static std::mutex mutex;
    std::lock_guard lock(mutex);
    fluid_set_log_function(FLUID_WARN, nullptr, nullptr);
    fluid_settings_t* settings = fluid.settings.get();
    fluid_settings_setnum(settings, "synth.sample-rate", kSampleRate);
    fluid_settings_setnum(settings, "synth.gain", 0.4);
    fluid_settings_setint(settings, "synth.midi-channels", kKeys);
    fluid_settings_setint(settings, "synth.reverb.active", 0);  // all parts share our own room
    fluid_settings_setint(settings, "synth.dynamic-sample-loading", 1);
    fluid.synth.reset(new_fluid_synth(settings));
    if (fluid.synth) fluid.soundfont = fluid_synth_sfload(fluid.synth.get(), kSoundfont, 1);
    if (fluid.soundfont == FLUID_FAILED)
        throw std::runtime_error(std::string("cannot load the soundfont ") + kSoundfont);
}

struct Event {
    double time;
    enum { kKey, kControl } kind;
    int number,
        value;  // a key and how hard it is struck, where 0 lets it go; or a control of the synthesizer
};

constexpr int kVibrato = 1, kVolume = 7, kPan = 10, kExpression = 11, kChorus = 93;

// A player of a wind instrument lets long notes swell and sink, and they begin to tremble after a while.
void AddBreath(std::vector<Event>& events, const Note& note) {
    for (double time = 0; time < note.length; time += 0.04) {
        const double way = time / std::max(note.length, 0.3);
        const double swell = std::min(0.7 + time * 1.2, 1.0) - 0.35 * way * way;
        events.push_back({note.start + time, Event::kControl, kExpression, int(swell * 120)});
        events.push_back(
            {note.start + time, Event::kControl, kVibrato, int(std::clamp(time - 0.35, 0.0, 0.6) * 45)});
    }
}

int Strike(double strength) {
    return std::max(1, int(strength * 127));
}

std::vector<Event> Events(const Part& part) {
    std::vector<Event> events;
    for (const Note& note : part.notes) {
        if (part.Option("breath", 0) > 0) AddBreath(events, note);
        events.push_back({note.start, Event::kKey, note.key, Strike(note.strength)});
        events.push_back({note.start + note.length, Event::kKey, note.key, 0});
    }
    std::stable_sort(events.begin(), events.end(),
                     [](const Event& a, const Event& b) { return a.time < b.time; });
    return events;
}

// The same touch is up to 12 dB louder on one key than on another. All are brought down to the softest.
void EvenKeys(fluid_synth_t* synth, const std::set<int>& keys, double touch) {
    std::map<int, double> loudness;
    for (int key : keys) {
        Clip tone(0.5);
        fluid_synth_noteon(synth, key, key, Strike(touch));
        fluid_synth_write_float(synth, int(tone.left.size()), tone.left.data(), 0, 1, tone.right.data(), 0,
                                1);
        fluid_synth_all_sounds_off(synth, key);
        loudness[key] = LoudestMoment(tone);
    }
    double softest = 0;
    for (const auto& [key, dB] : loudness) softest = std::min(softest, dB);
    for (const auto& [key, dB] : loudness)
        fluid_synth_cc(synth, key, kVolume, int(std::lround(127 * std::pow(10, (softest - dB) / 40))));
}

Clip PlaySoundfont(const Part& part, const Preset& preset, double seconds) {
    Fluid fluid;
    StartFluid(fluid);
    fluid_synth_t* synth = fluid.synth.get();
    std::set<int> keys;
    for (const Note& note : part.notes) keys.insert(note.key);
    const auto control = [&](int number, int value) {
        for (int key : keys) fluid_synth_cc(synth, key, number, value);
    };
    for (int key : keys) fluid_synth_program_select(synth, key, fluid.soundfont, preset.bank, preset.program);
    fluid_synth_set_interp_method(synth, -1, FLUID_INTERP_7THORDER);
    constexpr int kMiddle = 64;
    control(kVolume, 127);
    control(kPan, kMiddle + int(part.Option("pan", 0) * 63));
    control(kChorus, int(part.Option("chorus", 0) * 127));
    EvenKeys(synth, keys, part.Option("touch", kUsualTouch));

    Clip clip(seconds);
    size_t at = 0;
    const auto playTo = [&](double time) {
        const size_t end = std::min(size_t(time * kSampleRate), clip.left.size());
        if (end <= at) return;
        fluid_synth_write_float(synth, int(end - at), clip.left.data(), int(at), 1, clip.right.data(),
                                int(at), 1);
        at = end;
    };
    for (const Event& event : Events(part)) {
        playTo(event.time);
        if (event.kind == Event::kControl)
            control(event.number, event.value);
        else if (event.value > 0)
            fluid_synth_noteon(synth, event.number, event.number, event.value);
        else
            fluid_synth_noteoff(synth, event.number, event.number);
    }
    playTo(seconds);
    return clip;
}

// --- Pad

// One turn of a tone whose overtones grow weak quickly, warm rather than bright.
const Wave& WarmTurn() {
    static const Wave turn = [] {
        Wave wave(2048);
        for (size_t i = 0; i < wave.size(); ++i)
            for (int k = 1; k <= 7; ++k)
                wave[i] += float(std::sin(2 * std::numbers::pi * k * double(i) / 2048) / std::pow(k, 1.7));
        return wave;
    }();
    return turn;
}

// Three voices for each note, a little out of tune with one another, that swell and fade slowly.
Clip PlayPad(const Part& part, double seconds) {
    constexpr double kDetune[] = {-0.0022, 0.0003, 0.0025}, kPan[] = {-0.6, 0, 0.6};
    const double swell = part.Option("swell", 1.2), fade = part.Option("fade", 2);
    const Wave& turn = WarmTurn();
    Clip clip(seconds);
    for (const Note& note : part.notes) {
        const double pitch = Pitch(note.key);
        for (size_t voice = 0; voice < 3; ++voice) {
            Wave wave(size_t((note.length + fade) * kSampleRate));
            double phase = double(voice) * 0.37;
            for (size_t i = 0; i < wave.size(); ++i) {
                const double time = double(i) / kSampleRate;
                phase += pitch * (1 + kDetune[voice]) / kSampleRate;
                phase -= std::floor(phase);
                const double rise = std::min(time / swell, 1.0);
                const double fall = std::clamp((note.length + fade - time) / fade, 0.0, 1.0);
                wave[i] = turn[size_t(phase * 2048)] * float(rise * rise * (3 - 2 * rise) * fall * fall);
            }
            clip.Add(wave, note.start, note.strength * 0.1, kPan[voice]);
        }
    }
    clip.SetSeconds(seconds);
    return clip;
}

}  // namespace

Clip PlayPart(const Part& part, double seconds) {
    seconds += kRest;
    if (part.instrument == "pad") return PlayPad(part, seconds);
    const auto found = kPresets.find(part.instrument);
    if (found == kPresets.end()) throw std::runtime_error("there is no instrument " + part.instrument);
    const Preset& preset = found->second;
    if (preset.key == 0) return PlaySoundfont(part, preset, seconds);
    Part struck = part;
    for (Note& note : struck.notes) note.key = preset.key;
    return PlaySoundfont(struck, preset, seconds);
}
