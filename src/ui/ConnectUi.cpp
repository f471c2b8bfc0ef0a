/*
 * Gives the engine two functions: one makes the fonts, the other draws the line of text being
 * typed. In the distance font mode the font goes to geo.fmsdf as it is; otherwise it is only the
 * source from which a plain and a shadowed Fontmap are drawn for the current language.
 */
#include "ui/ConnectUi.h"

#include "engine/GeoS.h"
#include "platform/Clock.h"
#include "ui/FontSdf.h"
#include "ui/Fontmap.h"
#include "ui/WinText.h"

namespace {

// The letters are drawn from the distance font, so they come once that has loaded.
void MakeFontmaps(GeoS& geo) {
    // Its own loader holds the font only weakly; the capture in the callback below keeps it alive
    // until the picture comes.
    const auto source = std::make_shared<FontSdf>(geo);
    source->Load("interface/font.sdf");
    geo.LoadFile("interface/font_sdf.png", [&geo, source](const std::shared_ptr<Bytes>& bytes) {
        const auto distances = bytes ? Bitmap::Decode(*bytes) : std::nullopt;
        if (!distances) return;
        source->PushCallBack([&geo, distances](const FontSdf& font) {
            const auto make = [&](bool bShadow, const char* texture) {
                auto map = std::make_shared<Fontmap>(font, *distances, bShadow, geo.sLanguageID);
                map->Texture = geo.NewTexture(texture, map->FontBitmap, false, true);
                return map;
            };
            geo.fm = make(false, "font0");
            geo.fm_shadow = make(true, "font0shadow");
        });
    });
}

void MakeFonts(GeoS& geo) {
    if (!geo.bFontSdfMode) return MakeFontmaps(geo);
    geo.fmsdf = std::make_shared<FontSdf>(geo);
    geo.fmsdf->Load("interface/font.sdf");
}

// `place` counts bytes of the text. The text must already have its size and position, so
// DrawTextInput sets them before it draws selection or cursor.
double CaretX(const WinText& text, const TextInput& input, size_t place) {
    return text.screen_pos.x + text.GetCaretX(std::string_view(input.Text()).substr(0, place));
}

void DrawSelection(WinText& text, const TextInput& input) {
    const double left = CaretX(text, input, input.SelectionBegin());
    text.geo.SetColorFill(0xFF2F80DA);
    text.geo.DisplayRectX(left, text.screen_pos.y, CaretX(text, input, input.SelectionEnd()) - left,
                          text.lFontHeight);
}

void DrawCursor(WinText& text, const TextInput& input) {
    const double height = text.lFontHeight * 0.8;
    text.geo.SetColorFill(0xFFFFFFFF);
    text.geo.DisplayRectX(CaretX(text, input, input.Cursor()),
                          text.screen_pos.y + (text.lFontHeight - height) / 2, text.Px(3), height);
}

// White, in the middle of the strip. `text` stands in the tree, so that it survives a loss of the GPU
// context, and is visible only here.
void DrawTextInput(WinText& text, const TextInput& input, const RECT& place) {
    text.SetText(input.Text(), place.Height() * 0.8);
    text.FitToWidth(place.Width() * 0.95);
    // An empty text counts as 0 wide, which puts the cursor in the middle of the strip.
    const int width = input.Text().empty() ? 0 : text.lWidth;
    text.Move(place.x1 + (place.Width() - width) / 2, place.y1 + (place.Height() - text.lFontHeight) / 2);
    // The selection is drawn before the letters, so that it lies behind them.
    if (input.Anchor() != input.Cursor()) DrawSelection(text, input);
    text.bVisible = true;
    text.Render();
    text.bVisible = false;
    constexpr int kBlink = 500;  // milliseconds
    // Shown from 0 to 499 ms, hidden from 500 to 999, and so on.
    if (text.geo.platform.clock.Milliseconds() / kBlink % 2 == 0) DrawCursor(text, input);
}

}  // namespace

void ConnectUi(GeoS& geo) {
    geo.pInitFontmap = [&geo] { MakeFonts(geo); };
    // The handle lives in the function itself, hence mutable. The window is made at the first call
    // that finds a root, and made anew if it has gone.
    geo.pDrawTextInput = [&geo, text = Weak<WinText>()](const TextInput& input, const RECT& place) mutable {
        auto* root = static_cast<WinG*>(geo.ui.get());
        if (!text && root) text = root->NewChild<WinText>();
        if (text) DrawTextInput(*text.Get(), input, place);
    };
}
