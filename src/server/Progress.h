// What a player has made of an aquarium, to tell whether one state of it has gone on since another. Levels
// won, trades, decorations and prizes count. What time, hunger, options, a look around and a lost level
// change doesn't.
#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>

#include "server/PlayerTables.h"

struct Progress {
    static Progress Of(VudaDB& state);
    static std::optional<Progress> Read(const std::string& text);  // of Text
    std::string Text() const;
    static Progress Less(const Progress& a, const Progress& b);  // what both have won, after the same deeds

    // Whether somebody would miss what was done since
    bool HasGoneOnSince(const Progress& before) const;
    // The copy of a state on the server grows by uploads. Whether that one is part of this state
    bool HasGrownFrom(const Progress& upload) const;
    bool operator==(const Progress& other) const { return deeds == other.deeds && gains == other.gains; }

    // What comes and goes without a deed: with the gift of the day, a meal or a lost level. It needs no
    // question, since what two devices have won and used adds up. Only who has less coins than before has
    // bought something that is still there, and that is a deed.
    enum Gain {
        COINS,
        GEMS,
        BOOSTERS,  // by their codes
        COUNTS = BOOSTERS + 6,
        GAINS_NUM = COUNTS + PlayerTables::kCounts.size()
    };

    std::string deeds = "none";  // a digest of everything else
    std::array<int32_t, GAINS_NUM> gains{};

    // Each upload has a number, higher than those of all states that it has grown from.
    int32_t lUpload = 0;  // the last one; 0: none
    int32_t lOther = 0;   // the last one that was another device's
};

// Which of two states goes on, when both have grown from a third. What the one that gives way has won without
// a deed is still to be added.
enum class Verdict { SAME, KEEP, TAKE, ASK };
Verdict Judge(const Progress& here, const Progress& there, const Progress& since);
