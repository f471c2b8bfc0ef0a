// What the head of a picture file tells, without unpacking it.
#pragma once

#include <string_view>

struct PictureInfo {
    int width = 0, height = 0;  // 0: neither PNG nor JPEG
    bool hasAlpha = false;
};

PictureInfo ReadPictureInfo(std::string_view bytes);
