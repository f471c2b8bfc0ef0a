// The registries of pictures and textures.

#include <algorithm>

#include "base/NetCode.h"
#include "engine/GeoS.h"
#include "engine/RSPNode.h"
#include "platform/Log.h"

// --- Textures

std::shared_ptr<GTexture> GeoS::FindTexture(const std::string& filename) const {
    // The list holds plain pointers and keeps no texture alive. shared_from_this turns the entry
    // into a share of the ownership that the other holders already have.
    const auto found = TexturesList.find(filename);
    return found == TexturesList.end() ? nullptr : found->second->shared_from_this();
}

// An entry of the same name would be overwritten, so callers look the name up with FindTexture
// first. The returned pointer is the only owner until someone copies it.
std::shared_ptr<GTexture> GeoS::RegisterTexture(const std::string& filename) {
    const auto texture = std::make_shared<GTexture>(*this, filename);
    TexturesList[filename] = texture.get();
    return texture;
}

std::shared_ptr<GTexture> GeoS::LoadTexture(const std::string& filename, bool bMips, bool bFullPath,
                                            int lConvertSizeToPower2Mode, const std::string& sAlphaBitmapFile,
                                            int lRetriesNum, const std::string& sErrorImageFallback) {
    if (filename.empty()) return nullptr;

    // These endings stand for a JPEG picture with its alpha in a second file.
    const std::string extension = bFullPath ? "" : GetFilenameExtension(filename);
    // With "tank.jpga" the colour comes from "tank.jpg" and the alpha from "tank_a.jpg"; with
    // "tank.jpgap" the alpha is "tank_a.png". Both replace an alpha file given by the caller. A
    // full path has its extension left unread, so it is loaded under exactly the name given.
    std::string colorFile = filename, alphaFile = sAlphaBitmapFile;
    if (extension == "jpga" || extension == "jpgap") {
        const std::string stem = DelFilenameExtension(filename);
        colorFile = stem + ".jpg";
        alphaFile = stem + (extension == "jpga" ? "_a.jpg" : "_a.png");
    }

    // The lookup goes by the colour file, so "tank.jpga" and "tank.jpg" share one entry. Whoever
    // loads it first decides on mips, size conversion and alpha; later calls get that texture
    // unchanged.
    if (auto texture = FindTexture(colorFile)) return texture;
    auto texture = RegisterTexture(colorFile);
    texture->bMips = bMips;
    texture->lConvertSizeToPower2Mode = lConvertSizeToPower2Mode;
    if (extension == "sdxt") {
        texture->LoadSDXT(filename);
    } else {
        if (!alphaFile.empty())
            texture->g_bitmap_alpha = LoadImage(alphaFile, false, lRetriesNum, sErrorImageFallback);
        texture->g_bitmap = LoadImage(colorFile, bFullPath, lRetriesNum, sErrorImageFallback);
        // LoadImage may return an image that is already loaded, which will not report again, so
        // the texture has to be tried here as well as in OnLoadImage.
        MakeFromImages(*texture);
    }
    return texture;
}

GTexture* GeoS::KeepTexture(const std::string& filename) {
    const auto texture = LoadTexture(filename, true);
    // This extra share keeps the texture alive after all other holders let go, which is why a
    // plain pointer can be returned. An empty name gives null and is not stored.
    if (texture) KeptTextures.insert(texture);
    return texture.get();
}

// Makes the texture now, or has its images say when they are there.
void GeoS::MakeFromImages(GTexture& texture) {
    GBitmap* const color = texture.g_bitmap.get();
    GBitmap* const alpha = texture.g_bitmap_alpha.get();
    // Colour and alpha are needed together. If the colour arrives first, OnLoadImage comes back
    // here, finds the alpha missing and marks both again; the arrival of the alpha then makes the
    // texture.
    if (!color->bLoaded || (alpha && !alpha->bLoaded)) {
        color->bTextureUpdate = true;
        if (alpha) alpha->bTextureUpdate = true;
    } else if (!texture.Make(color->GetBitmapData(), texture.bMips,
                             alpha ? alpha->GetBitmapData() : nullptr)) {
        Trace("Error on make texture: " + WithoutQuery(texture.sFilename) +
              (alpha ? " [alpha: " + WithoutQuery(alpha->sFilename) + "]" : ""));
    }
}

std::shared_ptr<GTexture> GeoS::NewTexture(const std::string& filename, std::shared_ptr<const Bitmap> bitmap,
                                           bool bMips, bool bUpdateBitmap) {
    auto texture = FindTexture(filename);
    // With bUpdateBitmap an existing texture is filled anew in place, so everyone who holds it
    // sees the new picture.
    if (texture && !bUpdateBitmap) return texture;
    if (!texture) texture = RegisterTexture(filename);
    texture->Make(std::move(bitmap), bMips);
    return texture;
}

std::shared_ptr<GTexture> GeoS::NewRenderTexture(const std::string& filename, int width, int height) {
    // A known name wins over the size: asking for it again with other dimensions returns the
    // texture as it was first made.
    if (auto texture = FindTexture(filename)) return texture;
    auto texture = RegisterTexture(filename);
    texture->MakeRenderTexture(width, height);
    return texture;
}

std::shared_ptr<GTexture> GeoS::NewTextureFromByteArray(const std::string& filename,
                                                        std::shared_ptr<Bytes> bytes, int width, int height) {
    if (auto texture = FindTexture(filename)) return texture;
    auto texture = RegisterTexture(filename);
    texture->MakeFromByteArray(std::move(bytes), width, height);
    return texture;
}

void GeoS::ReleaseTexture(GTexture& texture) {
    ForgetFill(&texture);
    TexturesList.erase(texture.sFilename);
    // The images are handed on before the texture is released. A share in RecentImages lets
    // LoadImage find them by name if the same picture is wanted again soon.
    for (const auto& image : {texture.g_bitmap, texture.g_bitmap_alpha}) AddRecentImage(image);
    texture.Release();
}

// The picture of a tank would push out those of many dialogs, so large ones go at once.
void GeoS::AddRecentImage(const std::shared_ptr<GBitmap>& image) {
    const auto bytes = [](const GBitmap& image) { return image.GetBitmapData()->Bytes().size(); };
    if (!image || !image->bLoaded || bytes(*image) > kRecentImagesBytes / 8) return;
    // Erasing and appending moves a known image to the newest end, so the front is always the one
    // unused for longest.
    std::erase(RecentImages, image);
    RecentImages.push_back(image);
    size_t sum = 0;
    for (const auto& recent : RecentImages) sum += bytes(*recent);
    // The oldest go first, each subtracted before it is erased. The newest is at most an eighth of
    // the limit, so the loop ends before reaching it.
    for (; sum > kRecentImagesBytes; RecentImages.erase(RecentImages.begin())) sum -= bytes(*RecentImages[0]);
}

void GeoS::DisplayTexturesAsAtlas() {
    constexpr int kShrink = 8;
    std::vector<const GTexture*> textures;
    std::vector<DynamicRect> rects;
    for (const auto& [name, texture] : TexturesList) {
        // A render target that has not been drawn to yet has no picture to show.
        const bool empty = texture->bOptimizeForRenderToTexture && !texture->bRendered;
        if (!texture->bValid || empty) continue;
        textures.push_back(texture);
        rects.emplace_back(0, 0, texture->lWidth, texture->lHeight);
    }
    std::vector<DynamicRect*> bySize, overLimit;
    // Pointers are taken only after rects is complete, as growth would move its elements. Sorting
    // rearranges the pointers alone, so rects[i] still belongs to textures[i] when drawing.
    for (DynamicRect& rect : rects) bySize.push_back(&rect);
    std::stable_sort(bySize.begin(), bySize.end(),
                     [](const auto* a, const auto* b) { return RECT::SortOrderDes(*a, *b) < 0; });
    RSPNode packing;
    // The square doubles until everything fits. At an eighth of the size, a side of 4096 takes 512
    // pixels on the screen and 8192 takes 1024.
    for (int side = 4096; !packing.Pack(side, side, bySize, overLimit);) side *= 2;

    SetTech(RectTextureTech);
    for (size_t i = 0; i < rects.size(); ++i) {
        const DynamicRect& rect = rects[i];
        SetTextures(textures[i]->HWTexture);
        DisplayRect(rect.cache_u / kShrink, rect.cache_v / kShrink, rect.Width() / kShrink,
                    rect.Height() / kShrink, RectTextureShader, true);
    }
}

// --- Pictures

std::shared_ptr<GBitmap> GeoS::LoadImage(const std::string& name, bool bFullPath, int tries,
                                         const std::string& fallback) {
    // BitmapsList holds weak pointers, so an image lives only as long as a texture, RecentImages
    // or another holder wants it. A miss leaves an empty entry, which the next line clears away
    // with the other expired ones.
    if (auto image = BitmapsList[name].lock()) return image;
    std::erase_if(BitmapsList, [](const auto& entry) { return entry.second.expired(); });
    auto image = std::make_shared<GBitmap>(*this);
    BitmapsList[name] = image;
    // The callback is set before loading starts, so that it is in place however soon the image is
    // ready.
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
    // The mark is cleared before the loop because MakeFromImages sets it again when the partner
    // image is still missing. The whole list is searched, since several textures can share one
    // image.
    image.bTextureUpdate = false;
    for (const auto& [name, texture] : TexturesList)
        if (texture->g_bitmap.get() == &image || texture->g_bitmap_alpha.get() == &image)
            MakeFromImages(*texture);
}

void GeoS::ReleaseImage(const std::string& name) {
    // Only the name is forgotten. Textures keep the image they hold, and the next LoadImage of
    // this name starts a new one.
    BitmapsList.erase(name);
}

// The first pictures of a queue load; one that has failed, or that nobody wants any
// more, makes room for the next, too. Servers let us wait, so several are asked at a time.
void GeoS::ProcessSequentialLoad(ImageQueue& queue) {
    const auto isDone = [](const std::weak_ptr<GBitmap>& entry) {
        const auto image = entry.lock();
        return !image || image->IsFinished();
    };
    // Failed and abandoned images count as loaded too, so the count can still reach
    // lSequentialLoadImagesNum.
    lSequentialLoadImagesLoadedNum += int(std::erase_if(queue, isDone));
    constexpr int kWebLimit = 8;
    const int limit = &queue == &WebSequentialQueue ? kWebLimit : lSequentialLoadImagesLoadLimit;
    const size_t count = std::min(queue.size(), size_t(limit));
    // This relies on the purge above, which leaves no expired entry to lock. With 20 web images
    // waiting, the first 8 are processed on each call, and the ninth moves up when one of them is
    // done.
    for (size_t i = 0; i < count; ++i) queue[i].lock()->ProcessSequentialLoad();
}

void GeoS::ClearSequentialLoad() {
    if (net_code == kNetStore) {
        lSequentialLoadImagesLoadLimit = 1;  // one by one: its frames count more than its loading times
        return;
    }
    // Switched off before the queues are walked, so that a LoadImage call from here on loads
    // directly and adds nothing to them. Then all waiting images are started at once, without a
    // limit.
    bSequentialImageLoad = false;
    lSequentialLoadImagesNum = lSequentialLoadImagesLoadedNum = 0;
    for (auto* queue : {&SequentialQueue, &WebSequentialQueue}) {
        for (const auto& entry : *queue)
            if (const auto image = entry.lock()) image->ProcessSequentialLoad();
        queue->clear();
    }
}
