#include <vector>

#include "Sheets.h"
#include "font/TextPainter.h"

void DrawTextSheet(const std::filesystem::path& data, const std::filesystem::path& file) {
    const TextPainter painter(data);
    cairo_surface_t* sheet = cairo_image_surface_create(CAIRO_FORMAT_RGB24, 1600, 1500);
    cairo_t* cairo = cairo_create(sheet);
    cairo_set_source_rgb(cairo, 0.05, 0.32, 0.62);
    cairo_paint(cairo);
    cairo_set_source_rgb(cairo, 0.93, 0.97, 1);
    cairo_rectangle(cairo, 800, 0, 800, 1500);
    cairo_fill(cairo);
    cairo_destroy(cairo);

    const std::vector<std::string> texts = {
        "Level 128: 3,750 coins!", "Swap these two \u2013 «Boom»", "Уровень пройден! Щука ёж",
        "Größe Übung äöüß ÄÖÜ",    "À bientôt, ça brûle! Œuf",     "¡Año nuevo! ¿Dónde está?",
        "Não há mais ações: ÃÕ",   "Więcej żółtych gwiazd: ŹŚĆĄĘ", "Perché no? È più bello così",
    };
    int y = 10;
    for (int height : {14, 18, 24, 32, 40, 56, 80, 110, 140}) {
        const std::string& text = texts[size_t(height / 2) % texts.size()];
        for (const std::string& line : {text, texts[size_t(height / 2 + 4) % texts.size()]}) {
            painter.Draw(sheet, line, 10, y, height, 0xFFFFFF, true);
            painter.Draw(sheet, line, 810, y, height, 0x4A6C8D, false);
            y += height;
        }
        y += 8;
    }
    cairo_surface_write_to_png(sheet, file.c_str());
    cairo_surface_destroy(sheet);
}
