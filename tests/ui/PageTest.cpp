// Draws texts, buttons and frames with the real GPU into build/pictures/, to be looked at.
#include <gtest/gtest.h>

#include "SourceDir.h"
#include "platform/GlStage.h"
#include "screens/ScreenLook.h"
#include "ui/ConnectUi.h"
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
        machine.transport.folder = SourceDir() / "data";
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

    template <class T = WinG>
    std::shared_ptr<T> Window(WinG& parent, double x, double y, double width, double height) {
        auto win = parent.NewChild<T>();
        win->SetSize(width, height);
        win->Move(x, y);
        return win;
    }
    std::shared_ptr<WinText> Text(WinG& parent, double x, double y, const std::string& text, double height,
                                  uint32_t color = 0xFFFFFF) {
        auto win = Window<WinText>(parent, x, y, 0, 0);
        win->SetColor(color);
        win->SetText(text, height);
        return win;
    }
    std::shared_ptr<WinButton> Button(WinG& parent, double x, double y, double width, double height,
                                      const std::string& text, ButtonColor color) {
        auto button = Window<WinButton>(parent, x, y, width, height);
        SetButtonFill(*button, color);
        button->SetText(text, height * 0.6);
        return button;
    }
    void Picture(WinG& parent, double x, double y, double side, const std::string& name) {
        const auto win = Window(parent, x, y, side, side);
        win->SetTech("font");
        win->SetImage(name);
    }
};

}  // namespace

TEST(Page, Texts) {
    Page page;
    page.root->SetSize(1920, 1080);
    page.root->SetBackColor(0x1C6FA8);
    double y = 10;
    for (int height : {14, 16, 18, 20, 24, 28, 32, 40, 50, 60, 80, 100, 140}) {
        page.Text(*page.root, 20, y, std::to_string(height) + " Qualität, Рыбка, żółw", height);
        y += height;
    }
    y = 10;
    for (const char* text : kLanguages) {
        page.Text(*page.root, 1020, y, text, 34)->SetShadow(0x121A21);
        page.Text(*page.root, 20, 720 + y, text, 22);
        page.Text(*page.root, 620, 720 + y, text, 50, 0xE4F66B);
        y += 42;
    }
    page.Save("ui_texts");
}

TEST(Page, LettersDrawnOnce) {
    Page page;
    page.geo.bFontSdfMode = false;
    page.geo.sLanguageID = "fr";
    page.geo.InitFontmap();
    page.machine.workers.Deliver();
    ASSERT_TRUE(page.geo.fm && page.geo.fm_shadow);
    const Fontmap& font = *page.geo.fm;
    EXPECT_TRUE(font.Find(U'é') && font.Find(U'Ж') && font.Find(U'’'));
    EXPECT_FALSE(font.Find(U'ł'));

    page.root->SetSize(1920, 1080);
    page.root->SetBackColor(0x1C6FA8);
    for (int i = 1; i < 10; ++i)
        page.Text(*page.root, 20, 10 * i * i, kLanguages[2], 15 * i)->SetShadow(0x121A21);
    page.Save("ui_texts_plain");
    page.geo.fm_shadow->FontBitmap->SavePng("build/pictures/ui_fontmap.png");
}

// A message, a list in the style of the game and one in that of the teams, and a row of buttons.
TEST(Page, Dialogs) {
    Page page;
    WinG& root = *page.root;
    root.SetSize(1920, 1080);
    root.SetImage("backs/reef_1.jpg");

    const auto dialog = page.Window(root, 60, 90, 800, 350);
    const auto back = dialog->NewChild<WinStyleBack>();
    back->Set(128, page.geo.sWinStyleDialog, 128, 256, "sprite_copy_a", false);
    back->SetSize(800, 350);
    const auto text = dialog->NewChild<WinText>();
    text->SetParagraph();
    text->SetSize(672, 172);
    text->SetColor(0x4A6C8D);
    text->SetText("You don't have enough coins yet. Play a level, and your fish will thank you!", 50);
    text->Move(64, 74);
    page.Button(*dialog, 560, 260, 170, 90, "OK", ButtonColor::Green)->SetTextColor(0xE4F66B);
    page.Picture(*dialog, 690, -70, 180, "interface/tutorial_dolphin.png");

    const auto panel = page.Window<WinStyleBack>(root, 960, 80, 900, 650);
    const auto tab = page.Button(*panel, 150, -62, 600, 100, "Достижения", ButtonColor::Green);
    tab->SetImage("interface/tab_active.png");
    tab->SetTextColor(0x1566B0);
    const struct {
        const char *picture, *text, *number;
    } rows[] = {
        {"interface/coin.png", "Собрать монеты", "1,250/2,000"},
        {"interface/star.png", "Wszystkie gwiazdki żółwia", "12/15"},
        {"interface/clocks_s.png", "Größte Übung ohne Pause", "7/10"},
        {"interface/achiev_cup_s.png", "Gagner la coupe du récif", "0/1"},
    };
    for (int i = 0; i < 4; ++i) {
        const auto row = page.Window(*panel, 60, 70 + 130 * i, 780, 116);
        SetPanelFill(*row);
        page.Picture(*row, 18, 18, 80, rows[i].picture);
        page.Text(*row, 120, 33, rows[i].text, 50);
        const auto number = page.Text(*row, 0, 33, rows[i].number, 50, 0xF8DB4F);
        number->Move(750 - number->lWidth, 33);
    }

    const auto teams = page.Window<WinStyleBack2>(root, 60, 520, 800, 480);
    teams->SetUseMask(false);
    teams->SetGradientColors(0xFFFFFF, 0x9FD8FF);
    double y = 56;
    for (const char* name : {"Łódź podwodna", "Les poissons-clowns", "Die Süßwasserhaie", "Морские ежи"}) {
        page.Text(*teams, 60, y, name, 56, 0x17539F);
        page.Button(*teams, 560, y, 180, 64, "Join", ButtonColor::Grey);
        y += 100;
    }

    const struct {
        const char* text;
        ButtonColor color;
    } buttons[] = {
        {"Jouer", ButtonColor::Green}, {"Weiter", ButtonColor::Green}, {"Выйти", ButtonColor::Red}};
    for (int i = 0; i < 3; ++i)
        page.Button(root, 980 + 300 * i, 800, 270, 120, buttons[i].text, buttons[i].color)
            ->SetTextShadow(0x121A21);
    page.Save("ui_dialogs");
    page.geo.OpenSoftKeyboard(true, dialog.get(), "Морской волк 77");
    page.Save("ui_text_strip");
}

// A dialog that has hardly begun to fade in doesn't show the full green of its buttons.
TEST(Page, AButtonFadesWithItsDialog) {
    Page page;
    page.root->SetSize(1920, 1080);
    page.root->SetBackColor(0x000000);
    page.root->SetTech("font");
    auto dialog = page.Window(*page.root, 0, 0, 400, 400);
    auto button = page.Window(*dialog, 100, 100, 200, 100);
    SetButtonFill(*button, ButtonColor::Green);
    button->SetTech("font");
    const auto green = [&](double alpha) {
        dialog->SetImageAlpha(alpha);
        page.geo.Render(nullptr, page.root.get());
        return int(page.gl.Pixel(200, 150) >> 8 & 255);
    };
    const int full = green(1);
    EXPECT_GT(full, 150);
    EXPECT_NEAR(green(0.5), full / 2, 3);
    EXPECT_LT(green(0), 3);
}
