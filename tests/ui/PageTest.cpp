// Draws texts, buttons and frames with the real GPU into build/pictures/, to be looked at.
#include <gtest/gtest.h>

#include "platform/GlStage.h"
#include "ui/Fontmap.h"
#include "ui/UiStage.h"
#include "ui/WinButton.h"
#include "ui/WinStyleBack2.h"
#include "ui/WinText.h"

namespace {

const char* const kLanguages[] = {
    "English: Feed the fish, collect coins & gems!",
    "Deutsch: Füttere die Fische, größere Übung, süß",
    "Français: Nourrissez les poissons, ça va être génial",
    "Español: ¡Alimenta a los peces! ¿Otra vez, señor?",
    "Português: Alimente os peixes, coração não é avião",
    "Italiano: Nutri i pesci, è più facile così, perché no",
    "Русский: Накорми рыбок, собери жемчуг и ещё щётку",
    "Polski: Nakarm rybki, złóż żółtą gęś i źdźbło",
};

class Page {
public:
    GlStage gl{1920, 1080};
    TestPlatform machine;
    GeoS geo{machine, nullptr};
    std::shared_ptr<WinG> root = std::make_shared<WinG>(geo);

    Page() {
        machine.transport.folder = std::string(SOURCE_DIR) + "/data";
        geo.ui = root;
        geo.onContext3DCreate(*gl.gpu);
        geo.SetScreenSize(1920, 1080);
        ConnectUi(geo);
        geo.InitFontmap();
        machine.workers.Deliver();
    }
    ~Page() {
        root->Release();
        Core::EmptyBin();
    }

    void Save(const std::string& name) {
        for (int i = 0; i < 5; ++i) {  // until every picture has come
            machine.workers.Deliver();
            geo.ProcessFrame();
            geo.Render(nullptr, root.get());
        }
        gl.Save(name);
    }

    std::shared_ptr<WinText> Text(double x, double y, const std::string& text, double height,
                                  uint32_t color = 0xFFFFFF) {
        auto win = root->NewChild<WinText>();
        win->SetColor(color);
        win->SetText(text, height);
        win->Move(x, y);
        return win;
    }
};

}  // namespace

TEST(Page, Texts) {
    Page page;
    if (!page.geo.fmsdf->bLoaded) GTEST_SKIP() << "there is no data folder yet";
    page.root->SetSize(1920, 1080);
    page.root->SetBackColor(0x1C6FA8);
    double y = 10;
    for (int height : {14, 16, 18, 20, 24, 28, 32, 40, 50, 60, 80, 100, 140}) {
        page.Text(20, y, std::to_string(height) + " Qualität, Рыбка, żółw", height);
        y += height;
    }
    y = 10;
    for (const char* text : kLanguages) {
        page.Text(1020, y, text, 34)->SetShadow(0x121A21);
        page.Text(20, 720 + y, text, 22);
        page.Text(620, 720 + y, text, 50, 0xE4F66B);
        y += 42;
    }
    page.Save("ui_texts");
}

TEST(Page, LettersDrawnOnce) {
    Page page;
    if (!page.geo.fmsdf->bLoaded) GTEST_SKIP() << "there is no data folder yet";
    page.geo.bFontSdfMode = false;
    page.geo.sLanguageID = "fr";
    page.geo.InitFontmap();
    page.machine.workers.Deliver();
    ASSERT_TRUE(page.geo.fm && page.geo.fm_shadow);
    const Fontmap& font = *page.geo.fm;
    EXPECT_EQ(font.SymList.size(), 189u);
    EXPECT_TRUE(font.Find(U'é') && font.Find(U'Ж'));
    EXPECT_FALSE(font.Find(U'ł'));

    page.root->SetSize(1920, 1080);
    page.root->SetBackColor(0x1C6FA8);
    for (int i = 1; i < 10; ++i) page.Text(20, 10 * i * i, kLanguages[2], 15 * i)->SetShadow(0x121A21);
    page.Save("ui_texts_plain");
    page.geo.fm_shadow->FontBitmap->SavePng("build/pictures/ui_fontmap.png");
}

TEST(Page, Dialog) {
    Page page;
    if (!page.geo.fmsdf->bLoaded) GTEST_SKIP() << "there is no data folder yet";
    page.root->SetSize(1920, 1080);
    page.root->SetBackColor(0x1C6FA8);

    const auto dialog = page.root->NewChild<WinG>();
    dialog->SetSize(800, 420);
    dialog->Move(60, 60);
    const auto back = dialog->NewChild<WinStyleBack>();
    back->Set(128, page.geo.sWinStyleDialog, 128, 256, "sprite_copy_a", false);
    back->SetSize(800, 420);
    const auto text = dialog->NewChild<WinText>();
    text->bMultyline = text->bWordWrap = text->bAlignCenter = text->bAjustHeight = true;
    text->SetSize(672, 172);
    text->SetColor(0x4A6C8D);
    text->SetText("You don't have enough coins yet. Play a level, and your fish will thank you!", 50);
    text->Move(64, 64);
    const auto ok = dialog->NewChild<WinButton>();
    ok->SetSize(170, 90);
    ok->SetGradientFill4(0xFF8FE03A, 0xFF5DBB22, 0xFF3E9A12, 0xFF2F7D0C, 0, 0.2, 0.8, 1);
    ok->lRoundRect = 30;
    ok->SetText("OK", 54);
    ok->SetTextColor(0xE4F66B);
    ok->Move(800 - 170 - 70, 420 - 90);

    const auto panel = page.root->NewChild<WinStyleBack>();
    panel->SetSize(900, 620);
    panel->Move(960, 40);
    const auto header = page.Text(0, 0, "Достижения", 80);
    header->SetShadow(0x121A21);
    header->Move(960 + (900 - header->lWidth) / 2, 60);
    const auto teams = page.root->NewChild<WinStyleBack2>();
    teams->SetUseMask(false);
    teams->SetGradientColors(0xFFFFFF, 0x9FD8FF);
    teams->SetSize(800, 540);
    teams->Move(60, 520);
    double x = 1000;
    for (const auto& [label, color] :
         {std::pair{"Jouer", 0x2A92FE}, {"Weiter", 0xE08A1C}, {"Kup", 0xB13AC9}}) {
        const auto button = page.root->NewChild<WinButton>();
        button->SetSize(260, 110);
        button->SetGradientFill(0xFFFFFFFF, 0xFF000000 | color);
        button->lRoundRect = 55;
        button->SetText(label, 70);
        button->SetTextShadow(0x121A21);
        button->Move(x, 720);
        x += 290;
    }
    page.Save("ui_dialog");
    page.geo.OpenSoftKeyboard(true, dialog.get(), "Морской волк 77");
    page.Save("ui_text_strip");
}
