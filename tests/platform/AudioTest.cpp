#include <gtest/gtest.h>

#include <chrono>
#include <cstring>
#include <thread>

#include "platform/AudioSdl.h"

namespace {

// Silence as a WAVE file.
std::shared_ptr<Bytes> Wave(int milliseconds) {
    const uint32_t rate = 8000, length = rate * uint32_t(milliseconds) / 1000;
    const uint32_t header[] = {
        0x46464952, 36 + length, 0x45564157,  0x20746d66, 16,    1 | 1 << 16,
        rate,       rate,        1 | 8 << 16, 0x61746164, length};  // RIFF, WAVE, fmt: one channel of 8 bits;
                                                                    // data
    auto file = std::make_shared<Bytes>(sizeof header + length, uint8_t(128));
    std::memcpy(file->data(), header, sizeof header);
    return file;
}

void Wait(int milliseconds) {
    std::this_thread::sleep_for(std::chrono::milliseconds(milliseconds));
}

}  // namespace

TEST(Audio, SoundsEndByThemselvesAndMusicIsOnePieceAtATime) {
    AudioSdl audio(false);
    const auto sound = audio.LoadSound(Wave(500));
    const auto first = audio.LoadMusic(Wave(30'000)), second = audio.LoadMusic(Wave(30'000));
    ASSERT_TRUE(sound && first && second);

    const uint32_t once = audio.Play(*sound, 0, 1, 0), often = audio.Play(*sound, 1000, 0.5, 0);
    const uint32_t old = audio.Play(*first, 5, 1, 0), music = audio.Play(*second, 5, 1, 1000);
    EXPECT_FALSE(audio.IsPlaying(old));
    EXPECT_TRUE(audio.IsPlaying(music));
    EXPECT_TRUE(audio.IsPlaying(once));
    for (int i = 0; i < 200 && audio.IsPlaying(once); ++i) Wait(10);
    EXPECT_FALSE(audio.IsPlaying(once));
    EXPECT_TRUE(audio.IsPlaying(often));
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
    for (; channel && started < 1000; ++started) channel = audio.Play(*sound, 0, 1, 0);
    EXPECT_GE(started, 32);
    EXPECT_LT(started, 1000);
    sound = nullptr;  // while it plays
    EXPECT_FALSE(audio.IsPlaying(1));
}
