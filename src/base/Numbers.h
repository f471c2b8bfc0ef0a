// Conversions between texts, real numbers and integers, the same for the whole program.
#pragma once

#include <cstdint>
#include <string_view>

// Cuts toward zero and wraps to 32 bits. Not-a-number and infinity give 0.
int32_t ToInt(double value);

// White space around a decimal number (sign, digits, fraction, exponent) or a hexadecimal one (0x...).
// An empty text gives 0, any other text not-a-number.
double ToNumber(std::string_view text);

inline int32_t TextToInt(std::string_view text) {
    return ToInt(ToNumber(text));
}
