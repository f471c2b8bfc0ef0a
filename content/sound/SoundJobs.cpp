/*
 * Adds one job to the builder for each MP3: an effect is synthesised and encoded at the best size
 * setting, while a score is read, performed and encoded at the small one. Adding a job makes no
 * sound yet; the work sits in the lambdas, which take the paths as an argument.
 */
#include "Files.h"
#include "sound/Effects.h"
#include "sound/Instruments.h"
#include "sound/Music.h"
#include "sound/Sounds.h"
#include "sound/synth/Mp3.h"

namespace {

void AddEffect(ContentBuilder& builder, const Effect& effect) {
    const std::string file = "sound/" + std::string(effect.file) + ".mp3";
    // The effect is captured by reference, so it must still exist when the job runs, while the
    // local file name is copied.
    builder.Add({{file}, {"sound/synth", "sound/Effects.cpp"}, [&effect, file](const ContentPaths& paths) {
                     WriteFile(paths.data / file, EncodeMp3(MakeEffect(effect), Mp3Size::kBest));
                 }});
}

void AddScore(ContentBuilder& builder, const std::string& name) {
    const std::string file = "sound/" + name + ".mp3", score = "sound/scores/" + name + ".txt";
    builder.Add(
        {{file},
         {"sound/synth", "sound/Score.cpp", "sound/Instruments.cpp", "sound/Music.cpp", score, kSoundfont},
         [file, score](const ContentPaths& paths) {
             const Clip piece = Perform(ReadScore(ReadFile(paths.content / score)));
             WriteFile(paths.data / file, EncodeMp3(piece, Mp3Size::kSmall));
         }});
}

}  // namespace

void AddSounds(ContentBuilder& builder, const std::filesystem::path& content) {
    // Music first, because it takes longest
    for (const std::string& score : TextFiles(content / "sound/scores")) AddScore(builder, score);
    for (const Effect& effect : Effects()) AddEffect(builder, effect);
}
