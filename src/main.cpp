#include <cstdio>
#include <exception>

#include "core/Morvane.h"
#include "engine/GeoS.h"
#include "platform/Machine.h"

int main(int count, char** arguments) {
    StartOptions options;
    std::string message;
    if (!options.Read(count, arguments, message)) {
        if (!message.empty()) std::fprintf(stderr, "%s\n", message.c_str());
        return message.empty() ? 0 : 2;
    }
    try {
        Machine machine(options);
        Morvane game(machine, options.netCode);
        game.geo->bShowDevOptions = options.devOptions;
        while (machine.NextFrame(game)) game.onFrameEnter();
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
    return 0;
}
