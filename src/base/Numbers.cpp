/*
 * Reads numbers from text strictly, where one stray character spoils the whole, and brings reals
 * into 32 bits by wrapping instead of clamping.
 */
#include "base/Numbers.h"

#include <charconv>
#include <cmath>
#include <limits>

int32_t ToInt(double value) {
    if (!std::isfinite(value)) return 0;
    if (std::fabs(value) < 2147483648.0) return static_cast<int32_t>(value);
    // Casting a value outside the range directly would be undefined, so the remainder goes through
    // 64 bits and unsigned 32 bits first: 4294967301 gives 5, and 3000000000 gives -1294967296.
    const double wrapped = std::fmod(std::trunc(value), 4294967296.0);
    return static_cast<int32_t>(static_cast<uint32_t>(static_cast<int64_t>(wrapped)));
}

double ToNumber(std::string_view text) {
    constexpr std::string_view kSpaces = " \t\r\n\f\v";
    const size_t first = text.find_first_not_of(kSpaces);
    if (first == std::string_view::npos) return 0;
    text = text.substr(first, text.find_last_not_of(kSpaces) - first + 1);

    const double nothing = std::numeric_limits<double>::quiet_NaN();
    const bool negative = text[0] == '-';
    if (text[0] == '-' || text[0] == '+') text.remove_prefix(1);
    const bool hexadecimal = text.size() > 2 && text[0] == '0' && (text[1] == 'x' || text[1] == 'X');
    if (hexadecimal) text.remove_prefix(2);
    // Signs, "inf" and "nan" would be read by from_chars, too.
    const bool startsWell =
        !text.empty() && ((text[0] >= '0' && text[0] <= '9') || text[0] == '.' || hexadecimal);
    // After "0x" any character has passed so far, so a second minus, as in "0x-5", is refused
    // here.
    if (!startsWell || text[0] == '-') return nothing;

    double value = 0;
    const char* end = text.data() + text.size();
    const auto format = hexadecimal ? std::chars_format::hex : std::chars_format::general;
    const auto result = std::from_chars(text.data(), end, value, format);
    // The whole text must be used up: "12px" fails, and so does a number too large for a double.
    if (result.ptr != end || result.ec != std::errc()) return nothing;
    return negative ? -value : value;
}
