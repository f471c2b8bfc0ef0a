#include "ui/FontSdf.h"

#include <algorithm>
#include <utility>

#include "base/Numbers.h"
#include "base/Utf8.h"
#include "engine/GeoS.h"

namespace {
constexpr size_t kHeaderSize = 20;
constexpr size_t kRecordSize = 24;

uint32_t ReadInt(const uint8_t* at) {
    return at[0] | at[1] << 8 | at[2] << 16 | uint32_t(at[3]) << 24;
}

FontSymDesc ReadSym(const uint8_t* record) {
    std::string_view name(reinterpret_cast<const char*>(record), 4);
    return {TakeChar(name),       ReadInt(record + 4),  ReadInt(record + 8),
            ReadInt(record + 12), ReadInt(record + 16), ReadInt(record + 20)};
}

bool FitsInto(const FontSymDesc& sym, int width, int height) {
    return sym.w > 0 && sym.h > 0 && uint64_t(sym.x) + sym.w <= uint64_t(width) &&
           uint64_t(sym.y) + sym.h <= uint64_t(height);
}
}  // namespace

void FontSdf::Load(const std::string& filename) {
    sFileName = filename;
    Texture = geo.LoadTexture("interface/font_sdf.png");
    DLoader = geo.LoadFile(filename, [font = weak_from_this()](const std::shared_ptr<Bytes>& bytes) {
        if (const auto self = font.lock()) self->onDataLoad(bytes);
    });
}

void FontSdf::PushCallBack(Callback callback) {
    if (bLoaded)
        callback(*this);
    else
        onLoadCallback.push_back(std::move(callback));
}

// The edge is a pixel wide, whatever the size of the letters: wider looks blurred, narrower jagged. At 45
// pixels of height that is the part from 0.35 to 0.6 of the distances in the font's picture. Below half of
// that size the halo around the letters would begin to count as ink.
FontSdf::Ramp FontSdf::EdgeAt(double scale) {
    constexpr double kOutline = 0.475;
    constexpr double kScale = 0.375;  // at 45 pixels
    const double gain = std::max(4 * scale / kScale, 2.0);
    return {float(kOutline - 0.5 / gain), float(gain)};
}

void FontSdf::onDataLoad(std::shared_ptr<Bytes> bytes) {
    if (!bytes || !ReadTable(*bytes)) {
        bLoadError = true;
        geo.Log("Font " + sFileName + (bytes ? ": not a font table" : ": not found"));
        return;
    }
    bLoaded = true;
    CallOnLoadCallback();
}

void FontSdf::CallOnLoadCallback() {
    const auto callbacks = std::exchange(onLoadCallback, {});
    for (const Callback& callback : callbacks) callback(*this);
}

bool FontSdf::ReadTable(const Bytes& bytes) {
    if (bytes.size() < kHeaderSize) return false;
    const auto header = [&](int i) { return int(ReadInt(&bytes[i * 4])); };
    tw = header(0);
    th = header(1);
    margin = header(3);
    lFontHeight = ToInt(header(2) + 2.0 * margin);
    if (tw < 1 || th < 1 || lFontHeight < 1) return false;

    const size_t count = std::min<size_t>(ReadInt(&bytes[16]), (bytes.size() - kHeaderSize) / kRecordSize);
    for (size_t i = 0; i < count; ++i) {
        const FontSymDesc sym = ReadSym(&bytes[kHeaderSize + i * kRecordSize]);
        if (FitsInto(sym, tw, th)) AddSym(sym);
    }
    return true;
}
