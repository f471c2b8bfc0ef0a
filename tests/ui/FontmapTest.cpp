#include "ui/Fontmap.h"

#include <gtest/gtest.h>

#include "ui/FontmapSdf.h"
#include "ui/UiStage.h"
#include "ui/WinText.h"

TEST(Fontmap, TextsTakeItWithoutTheDistanceFont) {
    UiStage stage;
    stage.machine.transport.files["interface/font_sdf.png"] = Bitmap(1024, 1024).EncodePng();
    stage.geo.bFontSdfMode = false;
    const auto early = stage.root->NewChild<WinText>();
    early->SetText("abc", 65);  // waits for the letters
    stage.geo.InitFontmap();
    stage.machine.workers.Deliver();
    ASSERT_TRUE(stage.geo.fm);
    EXPECT_EQ(stage.geo.fm->lFontHeight, 65);

    early->SetShadow(0);
    stage.Draw();
    EXPECT_EQ(stage.gpu.draws.size(), 2u);
    EXPECT_EQ(early->lWidth, 3 * 20 + 4 + 1);  // cells 24 wide, each 4 over the next
    EXPECT_EQ(early->GetTextLen("abc"), early->lWidth);
    early->FitToWidth(40);
    EXPECT_LE(early->lWidth, 40);
    early->SetText("abc", 0);  // the font's own height
    EXPECT_EQ(early->lHeight, 65);

    stage.geo.fm->ExportFontLayout(stage.machine.storage);
    const Bytes xml = stage.machine.storage.Read("font_k7.xml").value();
    EXPECT_TRUE(
        std::string(xml.begin(), xml.end())
            .starts_with("<xml><objects>\r\n<obj c=\"32\" w=\"24\" h=\"65\" x=\"0.0117\" y=\"0.0117\" "
                         "u=\"0.0234\" v=\"0.0635\" ></obj>\r\n<obj c=\"33\""));
}

TEST(Fontmap, DistancesOfATrialShape) {
    FontmapSdf font;
    font.MakeFont();
    const auto grey = [&](int x, int y) { return int(font.FontBitmap->GetPixel(x, y) & 0xFF); };
    EXPECT_EQ(grey(0, 511), 0);          // as far from the discs as can be
    EXPECT_NEAR(grey(204, 76), 128, 2);  // the uppermost point of the left one
    EXPECT_GT(grey(204, 204), grey(204, 140));
    EXPECT_EQ(grey(300, 200), grey(200, 300));
}
