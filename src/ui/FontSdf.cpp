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
}  // namespace

void FontSdf::Load(const std::string& filename) {
    sFileName = filename;
    Texture = HaloTexture = geo.LoadTexture("interface/font_sdf.png");
    geo.LoadFile(filename, [font = weak_from_this()](const std::shared_ptr<Bytes>& bytes) {
        if (const auto self = font.lock()) self->onDataLoad(bytes.get());
    });
}

void FontSdf::PushCallBack(Callback callback) {
    if (bLoaded)
        callback(*this);
    else
        onLoadCallback.push_back(std::move(callback));
}

const FontSymDesc* FontSdf::Find(char32_t code) const {
    const uint16_t place = code < SymOfCode.size() ? SymOfCode[code] : 0;
    return place ? &SymList[place - 1] : nullptr;
}

void FontSdf::onDataLoad(const Bytes* bytes) {
    if (!bytes || !ReadTable(*bytes)) {
        bLoadError = true;
        geo.Log("Font " + sFileName + (bytes ? ": not a font table" : ": not found"));
        return;
    }
    SetLoaded();
}

void FontSdf::SetLoaded() {
    bLoaded = true;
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
    for (size_t i = 0; i < count; ++i) AddSym(ReadSym(&bytes[kHeaderSize + i * kRecordSize]));
    return true;
}

void FontSdf::AddSym(const FontSymDesc& sym) {
    SymList.push_back(sym);
    if (SymOfCode.size() <= sym.code) SymOfCode.resize(sym.code + 1);
    // The first letter of a code counts.
    if (!SymOfCode[sym.code] && SymList.size() <= UINT16_MAX) SymOfCode[sym.code] = uint16_t(SymList.size());
}
