// What differs from one place where the game runs to the next, such as the address of its server. A value
// comes from the environment or, under the same name, from a line NAME=value of the file "coralvina.settings"
// in the player's folder. The README lists the names.
#pragma once

#include <string>

class Storage;

class Settings {
public:
    explicit Settings(Storage& storage);

    std::string Get(const std::string& name) const;  // "" for none

private:
    std::string file;
};
