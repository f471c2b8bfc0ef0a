// The real machine: everything in Platform, opened as the command line asks.
//
//     Machine machine(options);
//     if (!machine.IsAlone()) return machine.Tell("The game is open already");
//     Game game(machine);
//     while (machine.NextFrame(game)) game.Frame();
#pragma once

#include "base/Random.h"
#include "platform/AudioSdl.h"
#include "platform/ClockReal.h"
#include "platform/Platform.h"
#include "platform/ServicesLocal.h"
#include "platform/StageScript.h"
#include "platform/StageSdl.h"
#include "platform/StartOptions.h"
#include "platform/StorageFolder.h"
#include "platform/TransportReal.h"
#include "platform/WorkersThreads.h"

class Machine {
public:
    // Throws std::runtime_error with a line for the user when the game can't run here.
    explicit Machine(StartOptions options);

    operator Platform&() { return platform; }

    bool IsAlone() const { return alone; }  // false: another game has this player's folder, leave it alone
    bool HasLetters() const;                // without them the game couldn't say what is wrong with its data
    void Tell(const std::string& text);     // the player, before the game can

    // Waits until the next frame is due, hands over events and then what workers and loads have finished.
    // False: it is time to end, and nothing is heard any more.
    bool NextFrame(StageListener& listener);

private:
    StageSdl stage;
    const StartOptions options;
    ClockReal clock;
    Random random;
    AudioSdl audio;
    WorkersThreads workers;
    StorageFolder storage;
    TransportReal transport;
    GamesServiceLocal games;
    SocialNetworkLocal social;
    StageScript script;
    Platform platform;
    const bool alone;
};
