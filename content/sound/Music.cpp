#include "sound/Music.h"

#include <cmath>
#include <numbers>

#include "sound/Instruments.h"
#include "sound/synth/Loudness.h"
#include "sound/synth/Voices.h"

namespace {

constexpr Room kHall = {2.6, 4200, 0.025};

// The sea around the music: a soft rush that comes and goes like waves, and a bubble now and then.
Clip Water(double seconds) {
    Random random(20);
    Clip rush(seconds);
    for (Wave* wave : {&rush.left, &rush.right}) {
        const double start = random.Next() * 6;
        for (size_t i = 0; i < wave->size(); ++i) {
            const double time = start + double(i) / kSampleRate;
            const double swell = 0.6 + 0.25 * std::sin(time * 0.7) + 0.15 * std::sin(time * 1.13);
            (*wave)[i] = float((random.Next() - 0.5) * swell);
        }
    }
    rush.LowPass(380);
    rush.LowPass(700);
    rush.HighPass(120);

    Clip bubbles(seconds);
    for (double time = 1; time < seconds - 2; time += 1.5 + 4 * random.Next()) {
        const double pan = random.Next() * 1.4 - 0.7, pitch = 350 + 400 * random.Next();
        const int count = 2 + random.Below(4);
        for (int i = 0; i < count; ++i) {
            const double gain = 0.03 * (0.5 + random.Next()), at = time + i * (0.05 + 0.05 * random.Next());
            bubbles.Add(Bubble(pitch * (1 + 0.15 * i), 0.1, 0.5), at, gain, pan);
        }
    }
    bubbles.LowPass(1200);
    rush.Add(bubbles);
    rush.Add(Echo(bubbles, kHall), 0, 0.5);
    return rush;
}

// Waves that run up a beach far above: each swells, breaks and trickles away.
Clip Surf(double seconds) {
    Random random(21);
    Clip surf(seconds);
    for (double time = 0; time < seconds; time += 4 + 3 * random.Next()) {
        const double size = 0.5 + 0.5 * random.Next(), pan = random.Next() - 0.5;
        surf.Add(Noise(random, 2.5, 9, {3500, 6000, 0.7}), time, size, pan);
    }
    surf.SetSeconds(seconds);
    return surf;
}

}  // namespace

Clip Perform(const Score& score) {
    const auto option = [&](const char* name, double usual) {
        const auto found = score.options.find(name);
        return found != score.options.end() ? found->second : usual;
    };
    Clip piece, intoRoom;
    for (const Part& part : score.parts) {
        Clip clip = PlayPart(part, score.seconds);
        clip.LowPass(part.Option("brightness", 6000));
        SetLoudness(clip, part.Option("loudness", -24));
        piece.Add(clip);
        intoRoom.Add(clip, 0, part.Option("room", 0.3));
    }
    intoRoom.HighPass(180);  // an echo of the bass would only be mud
    piece.Add(Echo(intoRoom, kHall));

    const double seconds = score.seconds + option("rest", 1.5);
    const auto addSea = [&](const char* name, Clip (*make)(double seconds)) {
        const double loudness = option(name, 0);
        if (loudness >= 0) return;
        Clip sea = make(seconds);
        SetLoudness(sea, loudness);
        piece.Add(sea);
    };
    addSea("water", Water);
    addSea("surf", Surf);
    piece.SetSeconds(seconds);
    piece.HighPass(30);
    piece.FadeIn(option("fade_in", 0.4));
    piece.FadeOut(option("fade_out", 2));
    SetLoudness(piece, option("level", -20));
    piece.TurnDown(0.4);
    return piece;
}
