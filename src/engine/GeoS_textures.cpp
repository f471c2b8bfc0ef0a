// The registries of pictures and textures.

#include <algorithm>

#include "engine/GeoS.h"
#include "engine/RSPNode.h"
#include "platform/Log.h"

// --- Textures

GTexture* GeoS::FindTexture(std::string_view filename) {
    for (const auto& texture : TexturesList)
        if (texture->sFilename == filename) return texture.get();
    return nullptr;
}

GTexture* GeoS::RegisterTexture(const std::string& filename) {
    GTexture* texture = TexturesList.emplace_back(std::make_unique<GTexture>(*this)).get();
    texture->sFilename = filename;
    return texture;
}

GTexture* GeoS::LoadTexture(const std::string& filename, bool bMips, bool bFullPath,
                            int lConvertSizeToPower2Mode, const std::string& sAlphaBitmapFile,
                            int lRetriesNum, const std::string& sErrorImageFallback) {
    if (filename.empty()) return nullptr;

    // These endings stand for a JPEG picture with its alpha in a second file.
    const std::string extension = bFullPath ? "" : GetFilenameExtension(filename);
    std::string colorFile = filename, alphaFile = sAlphaBitmapFile;
    if (extension == "jpga" || extension == "jpgap") {
        const std::string stem = DelFilenameExtension(filename);
        colorFile = stem + ".jpg";
        alphaFile = stem + (extension == "jpga" ? "_a.jpg" : "_a.png");
    }

    GTexture* texture = FindTexture(colorFile);
    if (!texture) {
        texture = RegisterTexture(colorFile);
        texture->bMips = bMips;
        texture->lConvertSizeToPower2Mode = lConvertSizeToPower2Mode;
        if (extension == "sdxt") {
            texture->LoadSDXT(filename);
        } else {
            if (!alphaFile.empty())
                texture->g_bitmap_alpha = LoadImage(alphaFile, false, lRetriesNum, sErrorImageFallback);
            texture->g_bitmap = LoadImage(colorFile, bFullPath, lRetriesNum, sErrorImageFallback);
            MakeFromImages(*texture);
        }
    }
    ++texture->lReferenceNum;
    return texture;
}

// Makes the texture now, or has its images say when they are there.
void GeoS::MakeFromImages(GTexture& texture) {
    GBitmap* const color = texture.g_bitmap;
    GBitmap* const alpha = texture.g_bitmap_alpha;
    if (!color->bLoaded || (alpha && !alpha->bLoaded)) {
        color->bTextureUpdate = true;
        if (alpha) alpha->bTextureUpdate = true;
    } else if (!texture.Make(color->GetBitmapData(), texture.bMips,
                             alpha ? alpha->GetBitmapData() : nullptr)) {
        Trace("Error on make texture: " + WithoutQuery(texture.sFilename) +
              (alpha ? " [alpha: " + WithoutQuery(alpha->sFilename) + "]" : ""));
    }
}

GTexture* GeoS::NewTexture(const std::string& filename, std::shared_ptr<const Bitmap> bitmap, bool bMips,
                           bool bUpdateBitmap) {
    GTexture* texture = FindTexture(filename);
    if (texture && !bUpdateBitmap) return texture;
    if (!texture) texture = RegisterTexture(filename);
    texture->Make(std::move(bitmap), bMips);
    return texture;
}

GTexture* GeoS::NewRenderTexture(const std::string& filename, int width, int height) {
    GTexture* texture = FindTexture(filename);
    if (texture) return texture;
    texture = RegisterTexture(filename);
    texture->MakeRenderTexture(width, height);
    return texture;
}

GTexture* GeoS::NewTextureFromByteArray(const std::string& filename, std::shared_ptr<Bytes> bytes, int width,
                                        int height) {
    GTexture* texture = FindTexture(filename);
    if (texture) return texture;
    texture = RegisterTexture(filename);
    texture->MakeFromByteArray(std::move(bytes), width, height);
    return texture;
}

void GeoS::ReleaseTexture(const std::string& filename) {
    const auto place = std::find_if(TexturesList.begin(), TexturesList.end(),
                                    [&](const auto& texture) { return texture->sFilename == filename; });
    if (place == TexturesList.end() || --(*place)->lReferenceNum > 0) return;
    const std::shared_ptr<GTexture> texture = std::move(*place);
    *place = std::move(TexturesList.back());
    TexturesList.pop_back();
    ForgetFill(texture.get());
    if (CausticTex == texture.get()) CausticTex = nullptr;
    texture->Release();
    Core::KeepUntilFrameEnd(texture);  // a window may hold it to the end of its own frame step
}

void GeoS::ReleaseTexture(GTexture*& texture) {
    if (texture) ReleaseTexture(std::string(texture->sFilename));
    texture = nullptr;
}

void GeoS::DisplayTexturesAsAtlas() {
    constexpr int kShrink = 8;
    std::vector<DynamicRect> rects;
    for (size_t i = 0; i < TexturesList.size(); ++i) {
        const GTexture& texture = *TexturesList[i];
        const bool empty = texture.bOptimizeForRenderToTexture && !texture.bRendered;
        if (!texture.bValid || empty) continue;
        rects.emplace_back(0, 0, texture.lWidth, texture.lHeight);
        rects.back().lAnimationListState = int(i);
    }
    std::vector<DynamicRect*> bySize, overLimit;
    for (DynamicRect& rect : rects) bySize.push_back(&rect);
    std::stable_sort(bySize.begin(), bySize.end(),
                     [](const auto* a, const auto* b) { return RECT::SortOrderDes(*a, *b) < 0; });
    RSPNode packing;
    for (int side = 4096; !packing.Pack(side, side, bySize, overLimit);) side *= 2;

    SetTech(RectTextureTech);
    for (const DynamicRect& rect : rects) {
        SetTextures(TexturesList[rect.lAnimationListState]->HWTexture);
        DisplayRect(rect.cache_u / kShrink, rect.cache_v / kShrink, rect.Width() / kShrink,
                    rect.Height() / kShrink, RectTextureShader, true);
    }
}

// --- Pictures

GBitmap* GeoS::LoadImage(const std::string& name, bool bFullPath, int tries, const std::string& fallback) {
    for (const auto& image : BitmapsList)
        if (image->sFilename == name) return image.get();
    GBitmap* image = BitmapsList.emplace_back(std::make_unique<GBitmap>(*this)).get();
    image->pOnLoaded = [this](GBitmap& loaded) { OnLoadImage(loaded); };
    if (bSequentialImageLoad) {
        image->SetSequentialLoad(name, bFullPath, tries, fallback);
        (bFullPath ? WebSequentialQueue : SequentialQueue).push_back(image);
        ++lSequentialLoadImagesNum;
    } else {
        image->SetImage(name, bFullPath, tries, fallback);
    }
    return image;
}

void GeoS::OnLoadImage(GBitmap& image) {
    if (!image.bTextureUpdate) return;
    image.bTextureUpdate = false;
    for (size_t i = 0; i < TexturesList.size(); ++i) {
        GTexture& texture = *TexturesList[i];
        if (texture.g_bitmap == &image || texture.g_bitmap_alpha == &image) MakeFromImages(texture);
    }
}

// One that still waits for its turn stays.
void GeoS::ReleaseImage(const std::string& name) {
    const auto place = std::find_if(BitmapsList.begin(), BitmapsList.end(),
                                    [&](const auto& image) { return image->sFilename == name; });
    if (place == BitmapsList.end()) return;
    const GBitmap* image = place->get();
    const bool waits = image->bSequentialLoad && !image->bSequentialLoadProcessed;
    const bool isUsed = std::any_of(TexturesList.begin(), TexturesList.end(), [&](const auto& texture) {
        return texture->g_bitmap == image || texture->g_bitmap_alpha == image;
    });
    if (waits || isUsed) return;
    for (auto* queue : {&SequentialQueue, &WebSequentialQueue})
        lSequentialLoadImagesLoadedNum += int(std::erase(*queue, image));
    std::swap(*place, BitmapsList.back());
    BitmapsList.pop_back();
}

// The first pictures of a queue load; one that has failed makes room for the next, too.
void GeoS::ProcessSequentialLoad(std::deque<GBitmap*>& queue) {
    const auto isFinished = [](const GBitmap* image) { return image->IsFinished(); };
    lSequentialLoadImagesLoadedNum += int(std::erase_if(queue, isFinished));
    const size_t count = std::min(queue.size(), size_t(lSequentialLoadImagesLoadLimit));
    for (size_t i = 0; i < count; ++i) queue[i]->ProcessSequentialLoad();
}

void GeoS::ClearSequentialLoad() {
    constexpr int kStoreBuild = 10;  // goes on one by one: its frames count more than its loading times
    if (net_code == kStoreBuild) {
        lSequentialLoadImagesLoadLimit = 1;
        return;
    }
    bSequentialImageLoad = false;
    lSequentialLoadImagesNum = lSequentialLoadImagesLoadedNum = 0;
    for (auto* queue : {&SequentialQueue, &WebSequentialQueue}) {
        for (GBitmap* image : *queue) image->ProcessSequentialLoad();
        queue->clear();
    }
}
