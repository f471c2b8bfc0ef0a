// Spoils the built sounds, to see that the checks hear it, and reads small scores.
#include <gtest/gtest.h>
#include <unistd.h>

#include <cmath>
#include <filesystem>

#include "SourceDir.h"
#include "check/Check.h"
#include "sound/Score.h"

namespace fs = std::filesystem;

// Each case plays one file in place of another.
TEST(BuiltSoundTest, TheChecksHearWhatIsWrong) {
    const fs::path data = SourceDir() / "data";
    const struct {
        // Only a part of the expected message is given. The first one, -399 cents, is about four
        // semitones too low.
        const char *file, *played, *problem;
    } kCases[] = {
        {"token_single2", "token_single1", "token_single2: sounds -399 cents above a5"},
        {"bonus_exp", "ui_click", "bonus_exp: is hardly louder"},
        {"bonus_prism", "token_group", "bonus_prism: ends before its rays"},
        {"music_calm_1", "coralvina_win", "music_calm_1.mp3: lasts 5 s"},
        {"music_level_1", "music_calm_1", "music_level_1.mp3: has the octave around 8 kHz at"},
        {"break_box", "bonus_exp", "a big chain over it reaches"},
        {"break_stone", "bonus_exp", "a big chain over it reaches"},
    };
    const fs::path spoilt = fs::temp_directory_path() / ("sound_test_" + std::to_string(getpid()));
    fs::create_directories(spoilt / "sound");
    // The checks read these folders too, so they are linked unchanged and only the sounds differ.
    for (const char* folder : {"db", "languages"})
        fs::create_directory_symlink(data / folder, spoilt / folder);
    const auto play = [&](const std::string& file, const std::string& played) {
        const fs::path link = spoilt / "sound" / (file + ".mp3");
        // The old link has to go first, since create_symlink fails on an existing name. Removing a
        // link leaves the sound it points to alone.
        fs::remove(link);
        fs::create_symlink(data / "sound" / (played + ".mp3"), link);
    };
    // First each sound other than music stands for itself; then the cases replace some of the
    // links. Of the music only the files named in the cases are there.
    for (const auto& sound : fs::directory_iterator(data / "sound"))
        if (const std::string name = sound.path().stem(); !name.starts_with("music")) play(name, name);
    for (const auto& wrong : kCases) play(wrong.file, wrong.played);
    std::string found;
    // All cases are spoilt together and heard in one run, so each message is searched for in the
    // joined text.
    for (const std::string& problem : CheckHearing(DataFolder(SourceDir() / "content", spoilt)))
        found += problem + "\n";
    for (const auto& wrong : kCases) EXPECT_NE(found.find(wrong.problem), std::string::npos) << wrong.problem;
    // Adds the whole list to the output only if one of the searches above has failed.
    EXPECT_FALSE(HasFailure()) << found;
    fs::remove_all(spoilt);
}

TEST(Score, Notation) {
    const std::string head = "tempo 60\nbeats 4\npart p harp low c3\nsection a\n";
    struct Case {
        const char* music;
        const char* notes;  // key and length of each
    };
    // Numbers are tones of the chord, with roots from c3 (48) upwards. In Dm7 a 7 is c4, 60; C has
    // no seventh, so there it gives the root an octave up, also 60. 0 is the bass after the slash,
    // in F/A the a at 57. In G7sus the 3 becomes the fourth, c4.
    const Case cases[] = {
        {"chords | C |\np | c4 . f#4 bb3 |", "60:1 66:1 58:1 "},
        {"chords | C | C |\np | c4 _ _ e4 | _ _ . . |", "60:3 64:3 "},  // held over the bar line
        {"chords | C |\np | c4+e4 _ |", "60:4 64:4 "},                  // both are held
        {"chords | C | Dm7 |\np | 1 3 7 10 |", "48:1 52:1 60:1 64:1 50:1 53:1 60:1 65:1 "},  // repeated bar
        {"chords | F/A G7sus |\np | 0 1 3 5 |", "57:1 53:1 60:1 62:1 "},  // two chords in a bar
        {"chords | C |\np | x . X . |", "48:1 48:1 "},
        {"chords | C |\np | c4 |\nsection b like a\np | d4 |\nform a b", "60:4 62:4 "},
    };
    for (const Case& test : cases) {
        std::string text = head + test.music;
        // Only the last case brings its own form; the others play section a once.
        if (text.find("form") == std::string::npos) text += "\nform a";
        const Score score = ReadScore(text);
        std::string notes;
        for (const Note& note : score.parts[0].notes)
            notes += std::to_string(note.key) + ":" + std::to_string(std::lround(note.length)) + " ";
        EXPECT_EQ(notes, test.notes) << test.music;
    }
    // Strings ring on, but not into a neighbour.
    const Score ringing = ReadScore(
        "tempo 60\nbeats 4\npart p harp ring 2\nsection a\nchords | C |\np | c4 db4 f4 . |\nform a");
    const std::vector<Note>& rung = ringing.parts[0].notes;
    // c4 stops after one beat, when db4 a semitone above it is struck. db4 goes on under f4, which
    // is four semitones away, and lasts three beats.
    EXPECT_NEAR(rung[0].length, 1, 0.02);
    EXPECT_NEAR(rung[1].length, 3, 0.02);

    // Each breaks something else: an unknown chord, a mixed-up note, an undeclared part, three
    // bars over two chords, notes without chords, and a tempo of zero.
    for (const char* wrong : {"chords | H |\np | 1 |", "chords | C |\np | x4 |", "chords | C |\nq | c4 |",
                              "chords | C | C |\np | c4 | c4 | c4 |", "p | c4 |", "tempo 0"})
        EXPECT_THROW(ReadScore(head + wrong + "\nform a"), std::runtime_error) << wrong;
}
