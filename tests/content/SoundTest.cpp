// Listens to the built sounds and music as the game's mixer decodes them, and reads small scores.
#include <SDL_mixer.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <filesystem>

#include "Files.h"
#include "SourceDir.h"
#include "platform/AudioSdl.h"
#include "sound/Effects.h"
#include "sound/Music.h"
#include "sound/Score.h"
#include "sound/synth/Loudness.h"

namespace fs = std::filesystem;

namespace {

const fs::path kSounds = SourceDir() / "data/sound";

class BuiltSoundTest : public testing::Test {
protected:
    void SetUp() override {
        if (!fs::exists(kSounds)) GTEST_SKIP() << "no data folder: build it with ./test";
    }

    Clip Decode(const std::string& name) {
        Mix_Chunk* chunk = Mix_LoadWAV((kSounds / (name + ".mp3")).c_str());
        if (!chunk) return Clip();
        Clip clip(double(chunk->alen / 4) / kSampleRate);
        const auto* samples = reinterpret_cast<const int16_t*>(chunk->abuf);
        for (size_t i = 0; i < clip.left.size(); ++i) {
            clip.left[i] = float(samples[2 * i]) / 32768;
            clip.right[i] = float(samples[2 * i + 1]) / 32768;
        }
        Mix_FreeChunk(chunk);
        return clip;
    }

    AudioSdl audio{false};  // opens the mixer in the game's format
};

Clip Stretch(const Clip& clip, double from, double to) {
    Clip stretch(to - from);
    const size_t first = size_t(from * kSampleRate);
    for (size_t i = 0; i < stretch.left.size(); ++i) {
        stretch.left[i] = clip.left[first + i];
        stretch.right[i] = clip.right[first + i];
    }
    return stretch;
}

constexpr double kNearlyFull = 0.89;  // -1 dB

}  // namespace

TEST_F(BuiltSoundTest, EffectsStartAtOnceAndEndInSilence) {
    for (const Effect& effect : Effects()) {
        SCOPED_TRACE(effect.file);
        const Clip clip = Decode(effect.file);
        ASSERT_GT(clip.Seconds(), 0.1);
        const double peak = Peak(clip);
        EXPECT_LT(peak, kNearlyFull);
        EXPECT_GT(Peak(Stretch(clip, 0, 0.03)), peak / 10);  // the delay that encoders add would be heard
        EXPECT_LT(Peak(Stretch(clip, clip.Seconds() - 0.003, clip.Seconds())), 0.003);
        EXPECT_GT(LoudestMoment(clip), kMusicLoudness - 14);
        EXPECT_LT(LoudestMoment(clip), kMusicLoudness + 4);
    }
}

TEST_F(BuiltSoundTest, MusicIsEquallyLoudAndStartsOverUnheard) {
    for (const std::string& name : TextFiles(SourceDir() / "content/sound/scores")) {
        if (!name.starts_with("music")) continue;
        SCOPED_TRACE(name);
        const Clip clip = Decode(name);
        ASSERT_GT(clip.Seconds(), 60);
        EXPECT_LT(clip.Seconds(), 180);
        EXPECT_NEAR(Loudness(clip), kMusicLoudness, 0.5);
        EXPECT_LT(Peak(clip), kNearlyFull);
        EXPECT_LT(Peak(Stretch(clip, 0, 0.02)), 0.01);
        EXPECT_LT(Peak(Stretch(clip, clip.Seconds() - 0.02, clip.Seconds())), 0.01);
        for (double time = 1; time + 2 < clip.Seconds(); ++time)
            EXPECT_GT(LoudestMoment(Stretch(clip, time, time + 1)), kMusicLoudness - 20)
                << "silence at " << time;
    }
}

TEST(Score, Notation) {
    const std::string head = "tempo 60\nbeats 4\npart p harp low c3\nsection a\n";
    struct Case {
        const char* music;
        const char* notes;  // key and length of each
    };
    const Case cases[] = {
        {"chords | C |\np | c4 . f#4 bb3 |", "60:1 66:1 58:1 "},
        {"chords | C | C |\np | c4 _ _ e4 | _ _ . . |", "60:3 64:3 "},  // held over the bar line
        {"chords | C |\np | c4+e4 _ |", "60:4 64:4 "},                  // both are held
        {"chords | C | Dm7 |\np | 1 3 7 10 |", "48:1 52:1 60:1 64:1 50:1 53:1 60:1 65:1 "},  // repeated bar
        {"chords | F/A G7sus |\np | 0 1 3 5 |", "57:1 53:1 60:1 62:1 "},  // two chords in a bar
        {"chords | C |\np | c4 |\nsection b like a\np | d4 |\nform a b", "60:4 62:4 "},
    };
    for (const Case& test : cases) {
        std::string text = head + test.music;
        if (text.find("form") == std::string::npos) text += "\nform a";
        const Score score = ReadScore(text);
        std::string notes;
        for (const Note& note : score.parts[0].notes)
            notes += std::to_string(note.key) + ":" + std::to_string(std::lround(note.length)) + " ";
        EXPECT_EQ(notes, test.notes) << test.music;
    }
    for (const char* wrong : {"chords | H |\np | 1 |", "chords | C |\np | x4 |", "chords | C |\nq | c4 |",
                              "chords | C | C |\np | c4 | c4 | c4 |", "p | c4 |", "tempo 0"})
        EXPECT_THROW(ReadScore(head + wrong + "\nform a"), std::runtime_error) << wrong;
}
