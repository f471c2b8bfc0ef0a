// What a player has made of an aquarium, to tell whether one state of it has gone on since another. Levels,
// trades, decorations and achievements count. What time, hunger, options and a look around change doesn't.
#pragma once

#include <array>
#include <cstdint>
#include <string>

class VudaDB;

struct Progress {
    static Progress Of(VudaDB& state);
    static Progress Read(const std::string& text);  // of Text; for any other one a state that nobody has made
    std::string Text() const;
    static Progress Less(const Progress& a, const Progress& b);  // what both have won, after the same deeds

    // Whether somebody would miss what was done since
    bool HasGoneOnSince(const Progress& before) const;
    // The copy of a state on the server grows by uploads. Whether that one is part of this state
    bool HasGrownFrom(const Progress& upload) const;
    bool operator==(const Progress& other) const { return deeds == other.deeds && gains == other.gains; }

    // What can come without a deed, as the gift of the day does, and a meal brings. It needs no question: what two
    // devices have won adds up. Who has less than before has used or spent it, and that is a deed.
    enum Gain { COINS, GEMS, FED, BOOSTERS, GAINS_NUM = BOOSTERS + 6 };  // the boosters by their codes

    std::string deeds;  // a digest of everything else
    std::array<int32_t, GAINS_NUM> gains{};

    // Each upload has a number, higher than those of all states that it has grown from.
    int32_t lUpload = 0;  // the last one; 0: none
    int32_t lOther = 0;   // the last one that was another device's
};
