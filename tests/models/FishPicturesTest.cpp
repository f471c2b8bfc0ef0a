// Every kind of fish in the light of the tank, on the real GPU: pictures for the eye in build/pictures/, and
// what can be told without one.
#include <gtest/gtest.h>

#include <filesystem>

#include "SourceDir.h"
#include "aquarium/AquaBack.h"
#include "aquarium/SwimOnTheSpot.h"
#include "db/Records.h"
#include "models/RCMeshLibrary.h"
#include "platform/GlStage.h"
#include "platform/TestPlatform.h"

namespace {

class FishPictures : public testing::Test {
protected:
    void SetUp() override {
        machine.transport.folder = SourceDir() / "data";
        machine.stage.width = 1920;
        machine.stage.height = 1080;
        geo.Models = std::make_unique<RCMeshLibrary>(geo);
        geo.onContext3DCreate(*gl.gpu);
        back = std::make_shared<AquaBack>(geo);
        back->SetBack("backs/reef_1.jpg", "backs/reef_light_1.png", "r");
        scene.Link(back);
    }

    void Add(const ItemDesc& kind, const CVector& place, double scale = 1) {
        auto fish = std::make_shared<AquaFish>(geo);
        fish->Set(kind);
        fish->fFishScale *= scale;
        fish->SetPosV(place);
        scene.Link(fish);
        fishes.push_back(fish);
    }
    void Clear() {
        for (const auto& fish : fishes) scene.Unlink(fish.get());
        fishes.clear();
    }
    void Frame(double seconds, const CVector& direction, double speed = 0) {
        machine.workers.Deliver();
        geo.fDeltaTime = seconds;
        geo.ProcessFrame();
        back->ProcessFrame();
        for (const auto& fish : fishes) SwimOnTheSpot(*fish, seconds, direction, speed);
    }
    void Swim(double seconds, const CVector& direction) {
        for (int i = 0; i < 100 && !back->IsLoaded(); ++i) Frame(0, direction);
        for (double t = 0; t < seconds; t += 0.05) Frame(0.05, direction);
    }
    void Draw() {
        geo.dwObjectsRendered = 0;
        geo.Render(&scene, nullptr);
        EXPECT_GE(size_t(geo.dwObjectsRendered), fishes.size());
    }
    void Save(const std::string& name) {
        Draw();
        gl.Save("fish_" + name);
    }

    GlStage gl{1920, 1080};
    TestPlatform machine;
    GeoS geo{machine, nullptr};
    Core scene;
    std::shared_ptr<AquaBack> back;
    std::vector<std::shared_ptr<AquaFish>> fishes;
    const std::vector<ItemDesc> kinds = ReadTable(SourceDir() / "content/db/fish.tsv");
};

}  // namespace

TEST_F(FishPictures, FacesAndFins) {
    constexpr size_t kOnPage = 6;
    for (size_t first = 0; first < kinds.size(); first += kOnPage) {
        Clear();
        for (size_t i = first; i < std::min(first + kOnPage, kinds.size()); ++i) {
            const int place = int(i - first);
            Add(kinds[i], {(place % 3 - 1) * 44.0, place < 3 ? 49.0 : 15.0, 0}, 2.1);
        }
        const std::string page = std::to_string(first / kOnPage + 1);
        Swim(4, {-1, 0.1, -0.2});
        Save(page + "_left");
        for (int i = 0; i < 14; ++i) Frame(0.05, {-std::cos(0.1 * i), 0.1, -std::sin(0.1 * i)});
        Save(page + "_turning");
    }
}

TEST_F(FishPictures, SwimNearAndFar) {
    const int columns = 6;
    for (int i = 0; i < int(kinds.size()); ++i)
        Add(kinds[i], {(i % columns - 2.5) * 25.0, 58 - 12.5 * (i / columns), i % 4 * 25.0});
    struct {
        const char* name;
        CVector direction;
    } ways[] = {
        {"right", {1, 0, 0}}, {"left", {-1, 0, 0}}, {"front", {-0.6, 0.1, -0.8}}, {"away", {0.7, -0.2, 0.7}}};
    for (const auto& way : ways) {
        Swim(4, way.direction);
        Save(way.name);
    }
}

// Three rows for each kind, ten pictures a second: the head leads, the body follows, the tail comes last.
TEST_F(FishPictures, TurnRound) {
    scene.Unlink(back.get());  // most of the time would go into it
    constexpr int kOnPage = 4, kColumns = 10, kRows = 3, kWidth = 192, kHeight = 84;
    for (size_t first = 0; first < kinds.size(); first += kOnPage) {
        Clear();
        const size_t end = std::min(first + kOnPage, kinds.size());
        for (size_t i = first; i < end; ++i) Add(kinds[i], {0, 55.0 - 15 * double(i - first), 50});
        Swim(3, {1, 0, 0.2});
        for (int i = 0; i < 20; ++i) Frame(0.05, {1, 0, 0.2}, 0.7);
        Bitmap page(kColumns * kWidth, kRows * kOnPage * kHeight);
        for (int moment = 0; moment < kColumns * kRows; ++moment) {
            Draw();
            const Bitmap screen = gl.gpu->ReadBackBuffer();
            for (size_t i = first; i < end; ++i) {
                double x, y;
                geo.World2Screen(fishes[i - first]->vPos, x, y);
                Bitmap cell(2 * kWidth, 2 * kHeight);
                cell.Copy(screen, kWidth - int(x), kHeight - int(y));
                page.Copy(cell.Scaled(kWidth, kHeight, true), moment % kColumns * kWidth,
                          (int(i - first) * kRows + moment / kColumns) * kHeight);
            }
            for (int i = 0; i < 6; ++i) Frame(1 / 60., {-1, 0, 0.2}, 0.7);
        }
        for (int y = 0; y < page.Height(); ++y)  // nobody sees the alpha that blending left
            for (int x = 0; x < page.Width(); ++x) page.Row(y)[x * 4 + 3] = 255;
        const std::filesystem::path folder = SourceDir() / "build/pictures";
        std::filesystem::create_directories(folder);
        EXPECT_TRUE(page.SavePng(folder / ("fish_turn_" + std::to_string(first / kOnPage + 1) + ".png")));
    }
}
