#include "screens/GameScreen.h"

#include <algorithm>

#include "SourceDir.h"

namespace {

Platform& Prepare(TestPlatform& machine, int width, int height, std::map<std::string, Bytes> saved,
                  Transport* web, std::map<std::string, Bytes> data) {
    machine.transport.web = web;
    machine.transport.files = std::move(data);
    machine.storage.files = std::move(saved);
    machine.stage.width = width;
    machine.stage.height = height;
    machine.transport.folder = GameScreen::DataFolder();
    return machine;
}

WinG* Find(WinG& root, Core& node, const std::string& command) {
    auto& win = static_cast<WinG&>(node);
    if (!win.bVisible) return nullptr;
    for (size_t i = win.List.size(); i-- > 0;)
        if (WinG* found = Find(root, *win.List[i], command)) return found;
    const int x = int(win.screen_pos.x + win.lWidth / 2.), y = int(win.screen_pos.y + win.lHeight / 2.);
    return win.sCommand == command && root.GetCursorWin(x, y) == &win ? &win : nullptr;
}

}  // namespace

GameScreen::GameScreen(int width, int height, Gpu* gpu, int net_code, std::map<std::string, Bytes> saved,
                       Transport* web, std::map<std::string, Bytes> data)
    : entry(Prepare(machine, width, height, std::move(saved), web, std::move(data)), net_code),
      geo(*entry.geo) {
    if (gpu) {
        step = 50;                     // frames that are really drawn take their time
        machine.stage.events.clear();  // the recorder's context
        entry.OnGpuContext(*gpu);
    }
    for (int i = 0; i < 2000 && !IsReady(); ++i) Frame();
    if (!IsReady()) return;
    entry.gamecore->bShowDailyGiftOnLoaded = false;  // it would lie over what a test opens
    EndTutorial();
}

GameScreen::~GameScreen() = default;

void GameScreen::EndTutorial() {
    if (entry.gamecore->bTutorial) {
        entry.gamecore->SetTutorialState();
        entry.gamecore->OpenOptionsLang(false);
    }
    Frame();
}

std::filesystem::path GameScreen::DataFolder() {
    return SourceDir() / "data";
}

bool GameScreen::IsReady() const {
    return entry.gamecore && entry.gamecore->bLoaderCompleted && entry.gamecore->bServerStateLoaded;
}

void GameScreen::Frame() {
    machine.stage.gpu.Reset();
    machine.Frame(entry, step);
    entry.onFrameEnter();
}

void GameScreen::Run(double seconds) {
    for (double time = 0; time < seconds; time += step / 1000.) Frame();
}

bool GameScreen::WaitFor(const std::function<bool()>& what, double seconds) {
    for (; seconds > 0 && !what(); seconds -= 0.1) Run(0.1);
    return what();
}

void GameScreen::Click(double x, double y) {
    machine.stage.Click(x, y);
    Frame();
}

void GameScreen::Click(const WinG& win) {
    const Weak<const WinG> there(&win);
    while (there && !there->StoodAt(geo.fShownTime)) Frame();
    if (!there) return;
    Click(win.screen_pos.x + win.lWidth / 2., win.screen_pos.y + win.lHeight / 2.);
}

void GameScreen::Drag(WinG::Point from, WinG::Point to) {
    entry.OnPointerDown(from.x, from.y);
    Frame();
    entry.OnPointerMove(to.x, to.y);
    Frame();
    entry.OnPointerUp(to.x, to.y);
    Frame();
}

WinG* GameScreen::FindButton(const std::string& command) const {
    return Find(static_cast<WinG&>(*geo.ui), *geo.ui, command);
}

void GameScreen::OpenLevel(int level) {
    entry.gamecore->SetLevel(level);
    geo.bPlayMode = true;
    entry.gamecore->UpdateInterfaceOnPlayMode();
    entry.gamecore->OpenLevel(true);
    EndTutorial();
}

void GameScreen::CloseLevel() {
    entry.gamecore->OpenMainInterface(true);
    Frame();
}

std::string GameScreen::AnyItem(std::string_view cclass) const {
    const auto class_of = [](const ItemDesc& item) { return item.Text("cclass"); };
    return std::ranges::find(entry.gamecore->DBList, cclass, class_of)->Text("id");
}
