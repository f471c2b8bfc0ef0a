/*
 * Tests the SDL sound player on WAVE data built in memory, so no sound files are needed. Two tests
 * use a player made with false and look at the channel numbers that Play returns. The third lets
 * FileCard switch SDL between its disk and its missing driver, and reads the heard level back from
 * the file. The last one runs a whole Machine frame by frame and watches its sounds stop when it
 * closes.
 */
#include <SDL_events.h>
#include <gtest/gtest.h>

#include <chrono>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <thread>

#include "platform/AudioSdl.h"
#include "platform/Machine.h"

namespace {

// A WAVE file that stays at one level; 128 is silence, 255 as loud as can be.
std::shared_ptr<Bytes> Wave(int milliseconds, uint8_t level = 128) {
    // One byte per sample, so 500 ms make 4000 bytes. The product has 32 bits and holds up to
    // about 536 seconds.
    const uint32_t rate = 8000, length = rate * uint32_t(milliseconds) / 1000;
    // Eleven words of 32 bits, 44 bytes, copied as they lie in memory, so this needs a
    // little-endian machine. 1 | 1 << 16 packs two 16-bit fields: format 1 (PCM) first, then one
    // channel.
    const uint32_t header[] =
        {0x46464952, 36 + length, 0x45564157,  0x20746d66, 16,    1 | 1 << 16,
         rate,       rate,        1 | 8 << 16, 0x61746164, length};  // RIFF, WAVE, fmt: one channel of 8 bits;
                                                                     // data
    auto file = std::make_shared<Bytes>(sizeof header + length, level);
    std::memcpy(file->data(), header, sizeof header);
    return file;
}

void Wait(int milliseconds) {
    std::this_thread::sleep_for(std::chrono::milliseconds(milliseconds));
}

// A sound card that can be plugged in and out: it writes what is heard into a file.
class FileCard {
public:
    FileCard() {
        // SDL reads these when it opens the disk driver, so a FileCard must exist before the
        // player does.
        setenv("SDL_DISKAUDIOFILE", file.c_str(), 1);
        setenv("SDL_DISKAUDIODELAY", "1", 1);
        Plug(false);
    }
    ~FileCard() { unsetenv("SDL_AUDIODRIVER"); }

    void Plug(bool in) {
        // Without the old file Level gives 0 until the disk driver has written anew, so a level
        // from before can't be taken for a new one.
        std::filesystem::remove(file);
        setenv("SDL_AUDIODRIVER", in ? "disk" : "none", 1);
        SDL_Event removed{.type = SDL_AUDIODEVICEREMOVED};
        removed.adevice.which = 2;
        // Only the removal is announced; a card that comes has to be found by the player itself.
        // SDL numbers opened devices from 2.
        if (!in) SDL_PushEvent(&removed);
    }
    // Takes the last two bytes as one signed sample. If the file is missing or too short, the read
    // fails and 0 remains, which is silence.
    int Level() const {  // heard last
        int16_t sample = 0;
        std::ifstream(file, std::ios::binary)
            .seekg(-long(sizeof sample), std::ios::end)
            .read(reinterpret_cast<char*>(&sample), sizeof sample);
        return sample;
    }

private:
    const std::string file = testing::TempDir() + "heard.raw";
};

}  // namespace

TEST(Audio, SoundsEndByThemselvesAndMusicIsOnePieceAtATime) {
    AudioSdl audio(false);
    const auto sound = audio.LoadSound(Wave(500));
    const auto first = audio.LoadMusic(Wave(30'000)), second = audio.LoadMusic(Wave(30'000));
    ASSERT_TRUE(sound && first && second);

    // The same sound twice: with 0 it ends after one pass, with 1000 it must still be playing when
    // the other has ended.
    const uint32_t once = audio.Play(*sound, 0, 1, 0), often = audio.Play(*sound, 1000, 0.5, 0);
    // The second piece of music takes the place of the first, whose number is dead from then on.
    const uint32_t old = audio.Play(*first, 5, 1, 0), music = audio.Play(*second, 5, 1, 1000);
    EXPECT_FALSE(audio.IsPlaying(old));
    EXPECT_TRUE(audio.IsPlaying(music));
    EXPECT_TRUE(audio.IsPlaying(once));
    // Waits two seconds at most for half a second of sound, so a slow machine passes and a sound
    // that never ends fails.
    for (int i = 0; i < 200 && audio.IsPlaying(once); ++i) Wait(10);
    EXPECT_FALSE(audio.IsPlaying(once));
    EXPECT_TRUE(audio.IsPlaying(often));
    // The piece began at 1000 ms, and its position counts from the start of the piece.
    EXPECT_GE(audio.Position(music), 1000);
    EXPECT_EQ(audio.MusicLength(*second), 30'000);
    audio.Stop(often);
    audio.Stop(old);  // not the new one
    EXPECT_FALSE(audio.IsPlaying(often));
    EXPECT_TRUE(audio.IsPlaying(music));
}

TEST(Audio, WhatIsNoSoundIsRefusedAndTooManySoundsGiveNoChannel) {
    AudioSdl audio(false);
    EXPECT_FALSE(audio.LoadSound(nullptr));
    EXPECT_FALSE(audio.LoadSound(std::make_shared<Bytes>()));
    EXPECT_FALSE(audio.LoadSound(std::make_shared<Bytes>(5000, uint8_t('x'))));
    EXPECT_FALSE(audio.LoadMusic(std::make_shared<Bytes>(5000, uint8_t('x'))));

    auto sound = audio.LoadSound(Wave(3000));
    uint32_t channel = 1;
    int started = 0;
    // Play gives 0 when no channel is free. The refused call is counted too, so 32 means that 31
    // sounds were playing.
    for (; channel && started < 1000; ++started) channel = audio.Play(*sound, 0, 1, 0);
    EXPECT_GE(started, 32);
    EXPECT_LT(started, 1000);
    sound = nullptr;  // while it plays
    EXPECT_FALSE(audio.IsPlaying(1));
}

TEST(Audio, MusicGoesOnWhenASoundCardComesOrTheSoundServerIsBack) {
    FileCard card;
    AudioSdl audio;
    const auto sound = audio.LoadSound(Wave(20));
    const auto first = audio.LoadMusic(Wave(30'000, 255)), second = audio.LoadMusic(Wave(30'000, 192));
    // Plays the part of the game's loop for at most 500 rounds of 10 ms. The condition is asked
    // once more at the end, so one with side effects runs an extra time.
    const auto frames = [&](auto until) {
        for (int i = 0; i < 500 && !until(); ++i) {
            audio.KeepOpen();
            audio.Play(*sound, 0, 1, 0);
            Wait(10);
        }
        return until();
    };
    // Started while there is no card, so the player has to keep the music in mind until one comes.
    uint32_t music = audio.Play(*first, 5, 0.5, 0);
    EXPECT_TRUE(audio.IsPlaying(music)) << "for the game nothing is missing";
    card.Plug(true);
    EXPECT_TRUE(frames([&] { return card.Level() > 0; }));
    // Level 255 is 127 above silence, in 16 bits 127 * 256 = 0x7F00, and half of it at volume 0.5.
    // The short sounds are silent and add nothing.
    EXPECT_NEAR(card.Level(), 0x7F00 / 2, 300);

    card.Plug(false);
    int count = 0;
    frames([&] { return ++count > 20; });
    EXPECT_TRUE(audio.IsPlaying(music));
    // The music and its volume change while nothing can be heard; the returning card must play the
    // new state.
    audio.Stop(music);
    music = audio.Play(*second, 5, 1, 0);
    audio.SetVolume(music, 0.25);
    card.Plug(true);
    EXPECT_TRUE(frames([&] { return card.Level() > 0; }));
    // 192 is 64 above silence, 0x4000 in 16 bits; a quarter of it is 4096.
    EXPECT_NEAR(card.Level(), 0x4000 / 4, 300) << "what was asked for last";
}

// The closed game goes on without a window until its server has answered. Nothing may begin meanwhile, either.
TEST(Audio, EndsWithTheWindow) {
    StartOptions options;
    options.fixedStep = 16;
    options.script = "0.1 quit";
    options.data = options.storage = testing::TempDir() + "silent_machine";
    std::filesystem::create_directories(options.data);
    Machine machine(options);
    StageListener nobody;
    Audio& audio = static_cast<Platform&>(machine).audio;
    const auto sound = audio.LoadSound(Wave(30'000)), music = audio.LoadMusic(Wave(30'000));
    bool bOpen = true;
    for (int frame = 0; frame < 12; ++frame) {
        // Both last 30 seconds, so none ends by itself. In the frame that closes, sounds that have
        // already begun must stop; in later frames Play is called on a closed machine and must
        // start nothing.
        const uint32_t channels[] = {audio.Play(*sound, 0, 1), audio.Play(*music, 0, 1)};
        bOpen = machine.NextFrame(nobody);
        for (const uint32_t channel : channels) EXPECT_EQ(audio.IsPlaying(channel), bOpen) << frame;
    }
    EXPECT_FALSE(bOpen);
}
