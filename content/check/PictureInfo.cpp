/*
 * Finds size and transparency of a PNG or JPEG in its raw bytes. Bytes past the end read as 0, so
 * a file cut short doesn't lead outside the buffer.
 */
#include "check/PictureInfo.h"

namespace {

int Byte(std::string_view bytes, size_t at) {
    return at < bytes.size() ? static_cast<unsigned char>(bytes[at]) : 0;
}

int TwoBytes(std::string_view bytes, size_t at) {
    return Byte(bytes, at) << 8 | Byte(bytes, at + 1);
}

// A JPEG is a chain of segments; the one that begins the frame holds the size.
PictureInfo ReadJpeg(std::string_view bytes) {
    // A segment's length counts its own two bytes but not the two of the marker, hence the extra
    // 2.
    for (size_t at = 2; at + 8 < bytes.size() && Byte(bytes, at) == 0xFF; at += 2 + TwoBytes(bytes, at + 2)) {
        const int kind = Byte(bytes, at + 1);
        const bool isFrame = kind >= 0xC0 && kind <= 0xCF && kind != 0xC4 && kind != 0xC8 && kind != 0xCC;
        if (isFrame) return {TwoBytes(bytes, at + 7), TwoBytes(bytes, at + 5), false};
    }
    return {};
}

}  // namespace

PictureInfo ReadPictureInfo(std::string_view bytes) {
    if (bytes.starts_with("\xFF\xD8")) return ReadJpeg(bytes);
    if (!bytes.starts_with("\x89PNG\r\n\x1A\n")) return {};
    const int colourType = Byte(bytes, 25);
    const bool hasClearColour = bytes.substr(0, bytes.find("IDAT")).find("tRNS") != std::string_view::npos;
    // PNG sizes have four bytes; these are the lower two, enough up to 65535.
    return {TwoBytes(bytes, 18), TwoBytes(bytes, 22), colourType >= 4 || hasClearColour};
}
