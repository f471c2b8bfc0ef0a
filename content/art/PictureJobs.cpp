/*
 * Registers pictures as build jobs and writes each finished one in the format its file name asks
 * for. A job paints on a canvas finer than the file, shrinks the result to the file's size and
 * hands it to SavePicture, which picks JPEG, PNG without alpha or PNG with alpha. A failed
 * encoding or PNG write ends in an exception.
 */
#include "art/PictureJobs.h"

#include <png.h>
#include <turbojpeg.h>

#include <algorithm>
#include <fstream>
#include <memory>
#include <stdexcept>
#include <vector>

#include "Files.h"
#include "platform/Bitmap.h"

// The best quality that still is a good deal smaller than PNG; colours at full resolution, since glows are
// enlarged a lot.
static void SaveJpeg(const Bitmap& picture, const std::string& path) {
    const std::unique_ptr<void, int (*)(tjhandle)> jpeg(tjInitCompress(), tjDestroy);
    unsigned char* bytes = nullptr;
    unsigned long size = 0;
    const int result = tjCompress2(jpeg.get(), picture.Row(0), picture.Width(), 0, picture.Height(),
                                   TJPF_RGBX, &bytes, &size, TJSAMP_444, 95, TJFLAG_ACCURATEDCT);
    // The library allocates the buffer, since bytes starts out null, so tjFree has to release it.
    // Taking hold of it before the check frees it on the throw as well.
    const std::unique_ptr<unsigned char, void (*)(unsigned char*)> release(bytes, tjFree);
    if (result != 0) throw std::runtime_error("cannot encode " + path);
    WriteFile(path, {reinterpret_cast<const char*>(bytes), size});
}

static void SavePngWithoutAlpha(const Bitmap& picture, const std::string& path) {
    std::vector<uint8_t> rgb;
    rgb.reserve(picture.Bytes().size() / 4 * 3);
    // Each fourth byte is alpha and is dropped, not blended: the colours must already lie on an
    // opaque ground, which AddPicture provides with its black fill.
    for (size_t i = 0; i < picture.Bytes().size(); ++i)
        if (i % 4 != 3) rgb.push_back(picture.Bytes()[i]);
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = png_uint_32(picture.Width());
    png.height = png_uint_32(picture.Height());
    png.format = PNG_FORMAT_RGB;
    if (!png_image_write_to_file(&png, path.c_str(), 0, rgb.data(), 0, nullptr))
        throw std::runtime_error("cannot write " + path);
}

void SavePicture(const Bitmap& picture, const std::string& path, bool hasAlpha) {
    if (path.ends_with(".jpg"))
        SaveJpeg(picture, path);
    else if (!hasAlpha)
        SavePngWithoutAlpha(picture, path);
    else if (!picture.SavePng(path))
        throw std::runtime_error("cannot write " + path);
}

void AddPicture(ContentBuilder& builder, PictureJob job) {
    const std::vector<std::string> outputs = {job.file};
    builder.Add(
        {outputs, {"art", "package-lock.json"}, [job](const ContentPaths& paths) {
             UseArtPackages(paths.packages);
             const bool hasAlpha = !job.isData && !job.file.ends_with(".jpg");
             // Two to four painted pixels for each pixel of the file, for smooth edges.
             const float fileScale = std::max(job.width / job.shownWidth, job.height / job.shownHeight);
             // A file of 256 x 256 that shows 128 units has a fileScale of 2; with 3 here the
             // canvas gets 6 pixels a unit, 768 across, before Shrink.
             const float finer = job.finer > 0                           ? job.finer
                                 : std::max(job.width, job.height) > 300 ? 2
                                 : std::max(job.width, job.height) > 200 ? 3
                                                                         : 4;
             Picture picture(job.shownWidth, job.shownHeight, fileScale * finer);
             if (!hasAlpha) picture.Fill(Color(0x000000));
             job.paint(picture);
             SavePicture(picture.Shrink(job.width, job.height), (paths.data / job.file).string(), hasAlpha);
         }});
}
