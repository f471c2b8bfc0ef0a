/*
 * Reads the start options, checks that the game can run here, and then alternates the machine's
 * NextFrame with the game's onFrameEnter until NextFrame returns false. The exit code is 2 for
 * options refused with a message, 1 for a failed start or an exception, and 0 otherwise.
 */
#include <cstdio>
#include <exception>

#include "core/Morvane.h"
#include "engine/GeoS.h"
#include "platform/Machine.h"
#include "records/CDictionary.h"

int main(int count, char** arguments) {
    StartOptions options;
    std::string message;
    if (!options.Read(count, arguments, message)) {
        if (!message.empty()) std::fprintf(stderr, "%s\n", message.c_str());
        return message.empty() ? 0 : 2;
    }
    try {
        Machine machine(options);
        const char* const problem =
            !machine.IsAlone()      ? "Coralvina is already open. Please go on in its other window."
            : !machine.HasLetters() ? "The game’s data can’t be read. Please install the game again."
                                    : nullptr;
        if (problem) {
            const std::string language = CDictionary::ForSystem(Platform(machine).stage.SystemLanguage());
            machine.Tell(CDictionary::ReadString(options.data, language, problem));
            return 1;
        }
        // Declared after the machine it is given, so it is destroyed first.
        Morvane game(machine, options.netCode);
        game.geo->bShowDevOptions = options.devOptions;
        while (machine.NextFrame(game)) game.onFrameEnter();
        constexpr int kPatience = 120;  // frames that the closed game waits for its server
        // Ends early once FinishRequests returns false; onFrameEnter is no longer called here.
        for (int frame = 0; frame < kPatience && game.FinishRequests(); frame++) machine.NextFrame(game);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
    return 0;
}
