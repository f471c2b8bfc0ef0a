// The font of all texts. Its picture holds distances to the outline in place of colours, so that one size
// serves all. GeoS::fmsdf is the current font; WinText lays texts out with it.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/DataLoader.h"
#include "ui/Font.h"

class FontSdf : public Font, public DataLoadProcessor, public std::enable_shared_from_this<FontSdf> {
public:
    using Callback = std::function<void(FontSdf&)>;

    explicit FontSdf(GeoS& geo) : geo(geo) {}

    void Load(const std::string& filename);  // the table; its picture is "interface/font_sdf.png"
    void PushCallBack(Callback callback);    // once the font is there: now, or later

    // What part of the distances shows: from nothing at `edge` to all at edge + 1 / gain.
    struct Ramp {
        float edge, gain;
    };
    static Ramp EdgeAt(double scale);  // for letters drawn at so many real pixels for a texel

    // Reads the table. Of one that is cut short the whole records are kept.
    void onDataLoad(std::shared_ptr<Bytes> bytes) override;

    bool bLoaded = false;
    bool bLoadError = false;
    int margin = 1;  // around each letter, in texels
    std::string sFileName;
    DataLoader* DLoader = nullptr;  // of the table

private:
    bool ReadTable(const Bytes& bytes);
    void CallOnLoadCallback();

    GeoS& geo;
    std::vector<Callback> onLoadCallback;
};
