// Listens to the finished sounds: whether the pops are in tune, whether a phone plays what matters, whether
// the music has air, and whether a big chain stays clean.
#include <algorithm>
#include <cmath>
#include <map>

#include "check/Check.h"
#include "check/SoundReader.h"
#include "sound/Effects.h"
#include "sound/synth/Loudness.h"
#include "sound/synth/Tuning.h"
#include "sound/synth/Voices.h"

namespace {

// The notes of the pops, which fit all music of the levels.
constexpr struct {
    const char *name, *note;
} kPops[] = {{"token_single1", "f5"}, {"token_single2", "a5"}, {"token_single3", "d5"}};

constexpr const char* kRewards[] = {"token_group", "bonus_exp", "bonus_prism", "bonus_trident"};

// What starts in one frame of a big chain, with the volumes of the game. Of all that can break, a board has
// two or three kinds.
constexpr struct {
    const char* name;
    double volume;
} kChain[] = {{"token_single1", 1}, {"token_group", 0.5}, {"bonus_exp", 0.9}, {"bonus_trident", 1},
              {"break_dirt", 0.5},  {"break_box", 1},     {"break_stone", 1}, {"ui_task", 1},
              {"ui_coin", 1},       {"ui_window_s", 1}};

constexpr struct {
    const char* type;
    double loudness;           // dB. The game plays the music of the tanks at 0.7
    double shortest;           // seconds
    double leastAir, mostAir;  // the octave around 8 kHz, in dB against the whole: less is dull, more hisses
} kMusic[] = {{"gameplay", -25, 120, -30, -25}, {"ambient", -20, 90, -36, -30}};
constexpr double kLongest = 180;  // seconds

using Sounds = std::map<std::string, Clip>;

std::string Number(double value) {
    return std::to_string(std::lround(value));
}

// Encoders like to put silence before a sound. It would be heard as a game that answers late.
Problems CheckEnds(const Sounds& sounds) {
    Problems problems;
    for (const auto& [name, sound] : sounds) {
        if (Peak(sound.Stretch(0, 0.03)) < Peak(sound) / 10) problems.push_back(name + ": starts late");
        if (Peak(sound.Stretch(sound.Seconds() - 0.003, sound.Seconds())) > 0.003)
            problems.push_back(name + ": ends with a click");
    }
    return problems;
}

Problems CheckPops(const Sounds& sounds) {
    Problems problems;
    for (const auto& [name, note] : kPops) {
        const Clip& pop = sounds.at(name);
        const double cents = CentsAbove(StrongestTone(pop, 200, 2000), Pitch(note));
        if (std::abs(cents) > 10)
            problems.push_back(std::string(name) + ": sounds " + Number(cents) + " cents above " + note);
        if (BandLevel(pop, 1000, 15000) < -20) problems.push_back(std::string(name) + ": starts dully");
    }
    return problems;
}

// On the smallest loudspeaker, what is seldom and good must stand out from the pops, and what breaks must not
// drown in them.
Problems CheckPhone(const Sounds& sounds) {
    std::map<std::string, double> loudness;
    for (const Effect& effect : Effects())
        loudness[effect.file] =
            LoudestMoment(OnPhone(sounds.at(effect.file))) + 20 * std::log10(effect.volume);
    double pops = -100;
    for (const auto& pop : kPops) pops = std::max(pops, loudness[pop.name]);

    Problems problems;
    for (const char* reward : kRewards)
        if (loudness[reward] < pops + 1)
            problems.push_back(std::string(reward) + ": is hardly louder than a pop on a phone");
    for (const auto& [name, dB] : loudness)
        if (name.starts_with("break") && dB < pops - 4)
            problems.push_back(name + ": is lost among the pops on a phone");
    return problems;
}

Problems CheckPrism(const Sounds& sounds) {
    constexpr double kRaysTurn = 2.5;  // seconds
    const Clip& prism = sounds.at("bonus_prism");
    if (LoudestMoment(prism.Stretch(kRaysTurn - 0.5, kRaysTurn)) < LoudestMoment(prism) - 12)
        return {"bonus_prism: ends before its rays"};
    return {};
}

// Twenty sounds, ten in a frame and again after the shortest time that the game keeps between two starts.
Clip Chain(const Sounds& sounds) {
    constexpr double kPause = 0.1;
    Clip chain;
    for (const double start : {0.0, kPause})
        for (const auto& [name, volume] : kChain) chain.Add(sounds.at(name), start, volume);
    return chain;
}

// It starts over after a tiny pause, which nobody hears when both ends are silent.
Problems CheckMusic(const Clip& music, const std::string& type) {
    Problems problems;
    const auto wanted =
        std::find_if(std::begin(kMusic), std::end(kMusic), [&](const auto& m) { return m.type == type; });
    if (wanted == std::end(kMusic)) return {"is of the unknown type " + type};
    const double seconds = music.Seconds(), loudness = Loudness(music);
    if (seconds < wanted->shortest || seconds > kLongest)
        problems.push_back("lasts " + Number(seconds) + " s");
    if (std::abs(loudness - wanted->loudness) > 0.5)
        problems.push_back("is " + Number(loudness) + " dB loud");
    if (Peak(music.Stretch(0, 0.02)) > 0.01 || Peak(music.Stretch(seconds - 0.02, seconds)) > 0.01)
        problems.push_back("begins or ends with a click");
    for (double time = 1; time + 2 < seconds; ++time)
        if (Peak(music.Stretch(time, time + 1)) < 0.03)
            problems.push_back("is silent at " + Number(time) + " s");
    const double air = BandLevel(music, 5657, 11314);
    if (air < wanted->leastAir || air > wanted->mostAir)
        problems.push_back("has the octave around 8 kHz at " + Number(air) + " dB");
    return problems;
}

Problems CheckChain(const Clip& music, const Clip& chain) {
    double peak = 0;
    for (double time = 5; time + 1 < music.Seconds(); time += 5) {
        Clip moment = music.Stretch(time, time + 1);
        moment.Add(chain);
        peak = std::max(peak, Peak(moment));
    }
    if (peak <= 1) return {};
    return {"a big chain over it reaches " + Number(peak * 100) + " % of what can be played"};
}

}  // namespace

Problems CheckHearing(const DataFolder& data) {
    Problems problems;
    const auto add = [&](const Problems& more, const std::string& about = "") {
        for (const std::string& problem : more) problems.push_back(about + problem);
    };
    const SoundReader reader;
    Sounds sounds;
    for (const Effect& effect : Effects()) {
        const std::string file = "sound/" + std::string(effect.file) + ".mp3";
        if (!data.Exists(file)) return {};  // CheckSounds tells
        sounds[effect.file] = reader.Read(data.data / file);
    }
    for (const auto check : {CheckEnds, CheckPops, CheckPhone, CheckPrism}) add(check(sounds));

    const Clip chain = Chain(sounds);
    for (const ItemDesc* record : data.OfClass("music")) {
        const std::string &file = record->Text("file"), &type = record->Text("type");
        if (!data.Exists(file)) continue;
        const Clip music = reader.Read(data.data / file);
        add(CheckMusic(music, type), file + ": ");
        if (type == "gameplay") add(CheckChain(music, chain), file + ": ");
    }
    return problems;
}
