/*
 * Turns the command line into the fields of StartOptions. A table pairs each option that takes a
 * value with a function that checks and stores it, and a loop walks the arguments and looks them
 * up there. The message is shared by all of them: the more exact words of an option win over the
 * general ones of the loop, and an empty message at the end means success. So it has to come in
 * empty.
 */
#include "platform/StartOptions.h"

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <functional>
#include <iterator>

#include "platform/StageScript.h"

namespace {

constexpr const char* kHelp = R"(Coralvina. Everything here is optional.
  --size 1920x1080     size of the stage
  --seed N             the same chance at every start
  --script FILE|TEXT   input with times: "1.5 click 300 400; 3 picture shop; 4 quit"
  --storage FOLDER     saved game, in place of the user's own
  --data FOLDER        pictures, sounds and levels
  --pictures FOLDER    where "picture" writes to
  --fixed-step MS      every frame takes this long, without waiting
  --trace              the trace on the terminal, not in trace.txt beside the saved game
  --end SECONDS        end by itself
  --net-code N         the build: 10 and 11 are those of the stores, 0 has the level editor. Default: 10
  --dev-options        more tools for developers, with --net-code 0
)";

// The text has to be a number from its first to its last character: "12x" leaves end at the x, and
// an empty text leaves it at the start. NaN fails the comparisons. Below 1e15 a double still holds
// whole numbers exactly. Fractions pass as well, and a cast to an integer drops them.
bool ReadWhole(const std::string& text, double& value) {
    char* end = nullptr;
    value = std::strtod(text.c_str(), &end);
    return end != text.c_str() && *end == '\0' && value >= 0 && value < 1e15;
}

// The %c catches what follows the size: "1920x1080" fills two fields, but "1920x1080p" fills three
// and is refused. Five digits at most keep both numbers within an int.
bool ReadSize(const std::string& text, int& width, int& height) {
    char rest = 0;
    return std::sscanf(text.c_str(), "%5dx%5d%c", &width, &height, &rest) == 2 && width >= 320 &&
           height >= 200 && width <= 8192 && height <= 8192;
}

// A file of that name, or else the text itself.
std::string FileOrText(const std::string& argument) {
    // With an error code, a script that is too long for a file name counts as no file instead of
    // throwing.
    std::error_code error;
    if (!std::filesystem::is_regular_file(argument, error)) return argument;
    std::ifstream file(argument);
    return {std::istreambuf_iterator<char>(file), std::istreambuf_iterator<char>()};
}

}  // namespace

bool StartOptions::Read(int count, char** arguments, std::string& message) {
    struct Option {
        std::string_view name;
        std::function<bool(const std::string&)> take;
    };
    const auto into = [](std::string& field) {
        return [&field](const std::string& value) { return !(field = value).empty(); };
    };
    double number = 0;
    const Option known[] = {
        {"--size",
         [&](const std::string& value) {
             // At 1280x1024 both sides of the comparison are 5120, which passes; 1000x900 gives
             // 4000 against 4500 and is refused.
             const bool good = ReadSize(value, width, height);
             // On a narrower one some windows would have their crosses outside.
             if (good && 4 * width < 5 * height)
                 message =
                     "--size: the game is wider than that, at least 5 to 4. Its window can have any shape";
             return good && message.empty();
         }},
        {"--seed",
         [&](const std::string& value) {
             if (!ReadWhole(value, number)) return false;
             seed = uint64_t(number);
             return true;
         }},
        {"--script",
         [&](const std::string& value) {
             script = FileOrText(value);
             // Parsed here only to find mistakes before the start; what is kept is the text.
             const std::string wrong = StageScript().Read(script);
             if (!wrong.empty()) message = "--script: can't read \"" + wrong + "\"";
             return wrong.empty();
         }},
        {"--storage", into(storage)},
        {"--data", into(data)},
        {"--pictures", into(pictures)},
        {"--fixed-step",
         [&](const std::string& value) {
             const bool good = ReadWhole(value, number) && number <= 1000;
             fixedStep = int(number);
             return good;
         }},
        {"--end", [&](const std::string& value) { return ReadWhole(value, end); }},
        {"--net-code",
         [&](const std::string& value) {
             const bool good = ReadWhole(value, number) && number <= 11;
             netCode = int(number);
             return good;
         }},
    };

    for (int i = 1; i < count; ++i) {
        const std::string name = arguments[i];
        if (name == "--help") {
            std::fputs(kHelp, stdout);
            return false;
        }
        if (name == "--trace" || name == "--dev-options") {
            (name == "--trace" ? trace : devOptions) = true;
            continue;
        }
        const Option* option = nullptr;
        for (const Option& candidate : known)
            if (candidate.name == name) option = &candidate;
        if (!option) {
            message = "Unknown option " + name + "; --help lists them";
            return false;
        }
        // The value is the next argument. The count is checked first, so nothing is read behind
        // the last one.
        if (++i >= count || !option->take(arguments[i])) {
            if (message.empty()) message = name + " needs something else; --help shows what";
            return false;
        }
    }
    // After the loop, so that the two options may come in either order.
    if (devOptions && netCode != 0) message = "--dev-options needs --net-code 0";
    return message.empty();
}
