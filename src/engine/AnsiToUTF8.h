// Russian texts of before Unicode: one byte for each letter, after the code page Windows-1251.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

class AnsiToUTF8 {
public:
    static std::string Convert(std::string_view textdata);  // bytes
    // UTF-8 whose letters stand for bytes, as in "Ðûáà"
    static std::string ConvertS(std::string_view textdata);
    static std::string ConvertByte(uint8_t sym);
};
