/*
 * Plays music and sounds through a test platform that records what was started, at which volume,
 * and whether it still plays. Time moves only when a test says so: Frames advances the clock,
 * hands over loaded files and then runs the engine, in that order, so a file is there for the
 * frame that needs it. Started sounds stay in the list, which lets the tests count them and look
 * back at earlier ones.
 */
#include <gtest/gtest.h>

#include "engine/CMusicPlayer.h"
#include "engine/CSound.h"
#include "engine/GeoS.h"
#include "platform/TestPlatform.h"

namespace {

class AudioTest : public testing::Test {
protected:
    AudioTest() {
        for (const char* name :
             {"a.mp3", "b.mp3", "c.mp3", "sound/token_single1.mp3", "sound/token_single2.mp3"})
            machine.transport.files[name] = {1};
        // The same tenth of a second by which Frames advances the clock, so fades and clock agree.
        geo.fDeltaTime = 0.1;
    }
    void Frames(int count = 1) {
        for (int i = 0; i < count; ++i) {
            machine.clock.Advance(100);
            machine.workers.Deliver();
            geo.ProcessFrame();
        }
    }
    // Looks at the sound started last, so something must have been started before.
    double Volume() const { return machine.audio.started.back().volume; }

    // The engine is built on the machine, so the machine has to be declared first and destroyed
    // last.
    TestPlatform machine;
    GeoS geo{machine, nullptr};
};

}  // namespace

TEST_F(AudioTest, OneTrackFollowsTheOther) {
    EXPECT_FALSE(geo.IsMusicPlay());
    geo.PlayMusic("a.mp3", 0.7);
    // Music counts as playing from the request on, before its file has arrived.
    EXPECT_TRUE(geo.IsMusicPlay());
    Frames();
    EXPECT_EQ(Volume(), 0.7);

    geo.PlayMusic("b.mp3", 0.4);
    geo.PlayMusic("c.mp3", 0.5);  // in place of b
    Frames(2);
    EXPECT_NEAR(Volume(), 0.6, 1e-9);
    // The old track is still fading out, and the new one waits for it. Two starts in the end, the
    // second at 0.5, show that b was dropped without a sound.
    EXPECT_EQ(machine.audio.started.size(), 1u);
    for (int i = 0; i < 5; ++i) {
        // The hand-over must leave no frame in which music seems to be off.
        EXPECT_TRUE(geo.IsMusicPlay());
        Frames();
    }
    EXPECT_EQ(machine.audio.started.size(), 2u);
    EXPECT_FALSE(machine.audio.started[0].playing);
    EXPECT_EQ(geo.MusicPlayer->sFilename, "c.mp3");
    EXPECT_EQ(Volume(), 0.5);

    bool faded = false;
    geo.PlayMusic("a.mp3");
    geo.FadeMusic([&] { faded = true; });  // and so nothing follows
    Frames(8);
    EXPECT_TRUE(faded);
    EXPECT_FALSE(geo.IsMusicPlay());
    // The player still has its track after the fade and can take it up again.
    geo.MusicPlayer->Resume();
    EXPECT_TRUE(geo.IsMusicPlay());
}

TEST_F(AudioTest, ATrackStartsOverByItself) {
    CMusicPlayer& player = *geo.PlayMusic("a.mp3", 0.7, 0);
    player.bAutoRestart = true;
    Frames();
    machine.audio.End(1);
    Frames(11);  // notices it, and then fades in for 2 seconds
    ASSERT_EQ(machine.audio.started.size(), 2u);
    // One frame notices the end and ten fade in: 10 * 0.1 s of 2 s is half the volume.
    EXPECT_NEAR(Volume(), 0.5, 1e-9);
    Frames(12);
    EXPECT_EQ(Volume(), 1);
    // The end of the first sound is answered with one restart, not with one in each frame.
    EXPECT_EQ(machine.audio.started.size(), 2u);

    // After a fade it goes on where it was, but not for its last bars. It is 10 seconds long.
    for (const auto& [stoppedAt, goesOnAt] : {std::pair(6000, 6000), {8000, 0}}) {
        // The position is set before the fade, since that is what the player has to remember when
        // it stops.
        machine.audio.started.back().position = stoppedAt;
        player.Fade(0.2);
        // Three frames of 0.1 s outlast the fade of 0.2 s.
        Frames(3);
        EXPECT_FALSE(player.bPlay);
        player.FadeIn(0.2);
        EXPECT_EQ(machine.audio.started.back().position, goesOnAt);
        Frames(3);
    }
}

TEST_F(AudioTest, ATrackLoadsAheadOfTime) {
    CMusicPlayer player(geo);
    player.Load("a.mp3");
    // The file only arrives when Frames delivers it, and even then loading alone starts nothing.
    EXPECT_EQ(player.GetLoadProgress(), 0);
    Frames();
    EXPECT_EQ(player.GetLoadProgress(), 100);
    EXPECT_FALSE(player.bPlay);
    player.Play("a.mp3");
    EXPECT_TRUE(player.bPlay);
}

TEST_F(AudioTest, WithoutCrossfadeANewTrackCutsTheOldOneOff) {
    geo.bAlwaysCrossfade = false;
    geo.PlayMusic("a.mp3");
    Frames();
    geo.PlayMusic("a.mp3");
    // Asking for the track that already plays leaves it alone; another one stops it at once,
    // without waiting for a frame.
    EXPECT_TRUE(machine.audio.started[0].playing);
    geo.PlayMusic("b.mp3");
    EXPECT_FALSE(machine.audio.started[0].playing);
    Frames();
    EXPECT_TRUE(machine.audio.started[1].playing);
}

TEST_F(AudioTest, MusicCanBeSwitchedOff) {
    geo.PlayMusic("a.mp3");
    Frames();
    geo.MusicOn(false);
    Frames();
    EXPECT_FALSE(geo.IsMusicPlay());
    // While music is off a request is refused, not kept for later: switching it on again brings
    // neither a nor b back.
    EXPECT_EQ(geo.PlayMusic("b.mp3"), nullptr);
    geo.MusicOn(true);
    Frames(2);
    EXPECT_FALSE(geo.IsMusicPlay());
    geo.PlayMusic("missing.mp3");
    Frames(2);
    EXPECT_FALSE(geo.IsMusicPlay());
}

TEST_F(AudioTest, ASoundStartsOnceInATenthOfASecond) {
    const char *token1 = "sound/token_single1.mp3", *token2 = "sound/token_single2.mp3";
    for (const char* name : {"a.mp3", "b.mp3", token1, token2}) geo.NewRCSound(name);
    Frames();
    const struct {
        const char* file;
        double volume;
        int wait;
        size_t started;
    } steps[] = {
        {"a.mp3", 4, 0, 1},  {"a.mp3", 1, 50, 0},  {"b.mp3", 1, 0, 1},
        {"a.mp3", 1, 50, 1}, {token1, 1, 0, 1},    {token2, 1, 50, 0},
        {token2, 1, 50, 1},  {"a.mp3", 0, 100, 0}, {"none.mp3", 1, 0, 0},
    };
    for (const auto& step : steps) {
        machine.clock.Advance(step.wait);
        const size_t before = machine.audio.started.size();
        geo.PlaySound(step.file, 0, step.volume);
        EXPECT_EQ(machine.audio.started.size() - before, step.started) << step.file;
    }
    // A volume of 4 was asked for, and it is cut to 1.
    EXPECT_EQ(machine.audio.started[0].volume, 1);

    geo.FadeSound("a.mp3", 0.2);
    Frames(3);
    EXPECT_FALSE(geo.GetSound("a.mp3")->IsPlaying());
    geo.SoundOn(false);
    const size_t before = machine.audio.started.size();
    geo.PlaySound("a.mp3");
    EXPECT_EQ(machine.audio.started.size(), before);
}
