// The board's window as the game opens it, beside a panel, with the game's own data folder. Time moves by
// hand, and the pointer goes the way of real events.
//
//     BoardScreen screen(1920, 1080);               // on the recording GPU
//     screen.Open(5);                               // the opening wave is over
//     screen.Drag(12, 13);                          // from cell to cell
//     screen.Run(0.5);                              // seconds
#pragma once

#include <filesystem>
#include <fstream>
#include <functional>
#include <iterator>
#include <memory>
#include <string>
#include <vector>

#include "SourceDir.h"
#include "base/NetCode.h"
#include "engine/GeoS.h"
#include "match3_view/WinM3Map.h"
#include "platform/TestPlatform.h"
#include "platform/Xml.h"

// What the game core is to a board: the records of the data folder, and a list of what it was told.
class TestBoardHost : public M3BoardHost {
public:
    TestBoardHost() {
        std::ifstream file(DataFolder() / "db/k7db.xml", std::ios::binary);
        const Bytes bytes(std::istreambuf_iterator<char>(file), {});
        XmlRecords xml;
        if (xml.Parse(bytes, "objects")) records = std::move(xml.records);
        for (const ItemDesc& record : records)
            if (record.Text("cclass") == "token") tokens.Add(record);
    }
    static std::filesystem::path DataFolder() { return SourceDir() / "data"; }

    const TokenDescs& GetTokenDescs() override { return tokens; }
    const ItemDesc* GetLevelRecord(int level) override {
        for (const ItemDesc& record : records)
            if (record.Text("cclass") == "level" && record.Int("id") == level) return &record;
        return nullptr;
    }
    void OpenNoTurns(bool, bool) override { ++noTurns; }

    std::vector<ItemDesc> records;
    TokenDescs tokens;
    int noTurns = 0;
};

class BoardScreen {
public:
    explicit BoardScreen(int width = 1920, int height = 1080, Gpu* gpu = nullptr) {
        machine.stage.width = width;
        machine.stage.height = height;
        machine.transport.folder = TestBoardHost::DataFolder();
        geo.ui = root;
        geo.net_code = kNetStore;
        geo.onContext3DCreate(gpu ? *gpu : machine.stage.gpu);
        geo.SetScreenSize(width, height);
        root->SetSize(width, height);
        root->SetBackColor(0x0D3556);
        geo.fDeltaTime = kStep;

        map = root->NewChild<WinM3Map>(host);
        panel = root->NewChild<M3PanelListener>();
        panel->SetSize(panel->Px(M3PanelListener::lRefWidth), height);
        panel->SetBackColor(0x1C6FA8);
        map->winpanel = panel;
    }
    ~BoardScreen() {
        root->Release();
        Core::EmptyBin();
    }

    void Open(int level, bool bWave = false) {
        map->SetLevel(level);
        map->OnResizeUpdate();
        for (int i = 0; i < 40; ++i) LoadPictures();
        if (!bWave) Run(M3Board::fAnimOpenTimeMax + 0.1);
    }
    void LoadPictures() {
        machine.workers.Deliver();
        geo.ProcessFrame();
    }

    void Step() {
        root->ProcessFrame();
        Core::EmptyBin();
    }
    void Run(double seconds) {
        for (double time = 0; time < seconds; time += kStep) Step();
    }
    // Until the test is true; false when that takes longer than 20 seconds.
    bool RunUntil(const std::function<bool()>& test) {
        for (double time = 0; time < 20; time += kStep) {
            if (test()) return true;
            Step();
        }
        return false;
    }
    // Until nothing has moved or flown for a while.
    bool Settle() {
        const M3Board& board = map->board;
        Step();  // what was just begun is seen by now
        return RunUntil([&] {
            return board.lStaticFramesNum > 20 && board.Sparks.empty() && board.ToolsInFlight.empty() &&
                   board.PrismRays.empty();
        });
    }
    void Draw() {
        LoadPictures();
        machine.stage.gpu.Reset();
        geo.Render(nullptr, root.get());
    }

    // --- The pointer
    WinG::Point Centre(int node) const { return map->CentreOf(node); }
    void Drag(int from, int to) {
        const WinG::Point start = Centre(from), end = Centre(to);
        if (WinG* win = root->GetCursorWin(int(start.x), int(start.y)))
            win->onMouseDown(int(start.x), int(start.y));
        if (WinG* win = root->GetCursorWin(int(end.x), int(end.y))) win->onMouseMove(int(end.x), int(end.y));
    }
    void Tap(int node) {
        const WinG::Point place = Centre(node);
        WinG* win = root->GetCursorWin(int(place.x), int(place.y));
        if (!win) return;
        win->onMouseDown(int(place.x), int(place.y));
        win->ProcessClick(int(place.x), int(place.y));
    }

    // --- The board
    void Put(int node, int id) {
        map->board.DeleteToken(node, true);
        map->board.MakeToken(id, node);
    }
    // A swap that brings a match, as two cells; the one with the largest.
    std::pair<int, int> FindMove() {
        M3Board& board = map->board;
        std::pair<int, int> best = {-1, -1};
        int value = 0;
        for (int node = 0; node < int(board.map_config.size()); ++node)
            for (const int next : {node + 1, node + board.map_nodes_x}) {
                if (next == node + 1 && next % board.map_nodes_x == 0) continue;
                if (!board.GetToken(node) || !board.GetToken(next)) continue;
                const int found = board.TestSwapNodesComboX(node, next).value;
                if (found > value) value = found, best = {node, next};
            }
        return best;
    }

    static constexpr double kStep = 1.0 / 60;

    TestPlatform machine;
    GeoS geo{machine, nullptr};
    TestBoardHost host;
    std::shared_ptr<WinG> root = std::make_shared<WinG>(geo);
    std::shared_ptr<WinM3Map> map;
    std::shared_ptr<M3PanelListener> panel;
};
