// Brings painted pictures into the files of the data folder.
#pragma once

#include <functional>
#include <string>

#include "Builder.h"
#include "art/Picture.h"

struct PictureJob {
    std::string file;   // such as "interface/light.png"; .jpg has no alpha and is painted on black
    int width, height;  // of the file, in pixels: powers of two
    float shownWidth, shownHeight;  // units of the picture that is painted
    std::function<void(Picture&)> paint;
    bool isData = false;  // a mask: the PNG is saved without alpha, on black
    float finer = 0;      // painted pixels for each one of the file; 0: as many as smooth edges need
};

void AddPicture(ContentBuilder& builder, PictureJob job);

void SavePicture(const Bitmap& picture, const std::string& path,
                 bool hasAlpha);  // the ending tells the format

// The pictures of each subject
void AddBoardArt(ContentBuilder& builder);
