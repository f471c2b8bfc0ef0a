// The engine with the recording GPU: what reaches the GPU, how files and pictures
// come and fail, the text strip.
#include "engine/GeoS.h"

#include <gtest/gtest.h>

#include <numbers>

#include "engine/GMesh.h"
#include "engine/OrbitCamera.h"
#include "platform/Codec.h"
#include "platform/TestPlatform.h"
#include "platform/TransportReal.h"

namespace {

Bytes Png(int width, int height, uint32_t color = 0xFFFFFFFF) {
    return Bitmap(width, height, color).EncodePng();
}

// Members are built from top to bottom, so machine and inits stand before geo, whose constructor
// takes the one and whose callback counts in the other. The log hook is set in the constructor's
// body, when log exists already.
class GeoSTest : public testing::Test {
protected:
    GeoSTest() {
        geo.pLogProcessFunc = [this](std::string_view line) { log += std::string(line) + "\n"; };
        geo.bMobile = true;
    }
    // Creating the context sends commands of its own. The recorder is emptied afterwards so that a
    // test sees what it caused itself.
    void StartGpu() {
        geo.onContext3DCreate(gpu);
        gpu.Reset();
    }
    // One turn of the main loop: answers of the workers first, then the engine's own work, then
    // drawing. A request sent out by ProcessFrame is therefore answered in the next turn at the
    // earliest, and the frame counts in the tests below rest on that.
    void Frames(int count = 1) {
        for (int i = 0; i < count; ++i) {
            machine.workers.Deliver();
            geo.ProcessFrame();
            geo.Render(nullptr, nullptr);
            Core::EmptyBin();
        }
    }

    TestPlatform machine;
    GpuRecorder& gpu = machine.stage.gpu;
    int inits = 0;
    GeoS geo{machine, [this](int) { ++inits; }};
    std::string log;
};

}  // namespace

// --- State

TEST_F(GeoSTest, OnlyChangesOfStateReachTheGpu) {
    StartGpu();
    gpu.keepLog = true;
    GTech *copy = geo.NewTech("copy"), *font = geo.NewTech("font"), *nozw = geo.NewTech("nozw");
    // A name that is known already gives back the same set, so sets can be compared by pointer.
    EXPECT_EQ(geo.NewTech("copy"), copy);
    const GpuTexture a = gpu.CreateTexture(1, 1, false, false), b = gpu.CreateTexture(1, 1, false, false);
    const GpuVertexBuffer q = gpu.CreateVertexBuffer(4, 5);
    const auto number = [](auto object) { return std::to_string(object.serial); };

    // The comparison with sent is exact, so a superfluous command fails a step just as a lacking
    // one does. The serial numbers in the expected lines come from the objects made above, which
    // is why the table is built at run time.
    const struct {
        const char* what;
        std::function<void()> call;
        std::vector<std::string> sent;
    } steps[] = {
        {"a set", [&] { geo.SetTech(copy); }, {"culling none", "depth keep always"}},
        {"the same set", [&] { geo.SetTech(copy); }, {}},
        {"a state past the set", [&] { geo.SetCulling("back"); }, {"culling back"}},
        {"the set again", [&] { geo.SetTech(copy); }, {"culling none"}},
        {"only what differs", [&] { geo.SetTech(font); }, {"blend sourceAlpha oneMinusSourceAlpha"}},
        {"only its own groups", [&] { geo.SetTech(nozw); }, {"depth keep less"}},
        {"the default set", [&] { geo.SetTech(); }, {"depth keep always"}},
        {"two textures",
         [&] { geo.SetTextures(a, b); },
         {"texture 0 " + number(a), "texture 1 " + number(b)}},
        {"one of them", [&] { geo.SetTextures(a); }, {"texture 1 0"}},
        {"no such stage", [&] { geo.SetTextureAt(4, b); }, {}},
        {"a buffer", [&] { geo.SetVBuffer(0, q, 0, 3); }, {"vertices 0 " + number(q) + " 0 3"}},
        {"the same, other format", [&] { geo.SetVBuffer(0, q, 0, 2); }, {}},
        {"all streams at once",
         [&] {
             // The step before asked for format 2 through SetVBuffer and nothing was sent, so
             // stream 0 still counts as offset 0, format 3. It matches the first entry here, and
             // stream 1 alone goes out.
             geo.SetStreams(q, {{0, 3}, {3, 2}});
         },
         {"vertices 1 " + number(q) + " 3 2"}},
        {"fewer streams",
         [&] {
             // SetStreams does compare the format: 3 becomes 2, so stream 0 is sent again. Stream
             // 1 is no longer named and must be unbound, or the next draw would still read from
             // it.
             geo.SetStreams(q, {{0, 2}});
         },
         {"vertices 0 " + number(q) + " 0 2", "vertices 1 0 0 0"}},
        {"another first vertex",
         [&] {
             // The third number is the first vertex. It doesn't show in the log line, but a change
             // of it has to send the stream again although offset and format stay as they were.
             geo.SetStreams(q, {{0, 2, 1}});
         },
         {"vertices 0 " + number(q) + " 0 2"}},
        {"none", [&] { geo.ClearVBuffers(); }, {"vertices 0 0 0 0"}},
        {"stencil reference", [&] { geo.SetStencilReferenceValue(1); }, {"stencil reference 1 255 255"}},
        {"a set puts it back",
         [&] { geo.SetTech(geo.NewTech("stencil_reset")); },
         {"stencil reference 0 255 255"}},
    };
    // Reset empties the log, not the state that geo remembers. Every step starts from what the one
    // before left, so the steps can't be reordered or run singly.
    for (const auto& step : steps) {
        gpu.Reset();
        step.call();
        EXPECT_EQ(gpu.log, step.sent) << step.what;
    }

    // A shader that was never made by NewShader has no program, and SetShader answers false for
    // it.
    GShader invalid;
    EXPECT_TRUE(geo.SetShader(geo.NewShader("sprite_copy")));
    EXPECT_FALSE(geo.SetShader(&invalid));

    // The number of living programs must fall to zero on release and come back to the same value
    // with a new context, because geo builds the shaders that it knows again.
    const int programs = gpu.programs;
    geo.ReleaseShaders();
    EXPECT_EQ(gpu.programs, 0);
    geo.onContext3DCreate(gpu);
    EXPECT_EQ(gpu.programs, programs);
}

// The index buffer holds three rows of 6 triangles, which is 18 indices a row, so the rows begin
// at index 0, 18 and 36. Mask 6 leaves out the first row: one draw from index 18 with 12
// triangles. Mask 4 is the last row: 6 triangles from index 36. Rows that follow each other share
// one draw call.
TEST_F(GeoSTest, RoundRectanglesDrawTheRowsAskedFor) {
    StartGpu();
    const struct {
        double radius, bottom;
        uint32_t mask;
        std::vector<std::pair<int, int>> draws;  // first index, triangles
        // The radius that the last draw was given. In the first case 40 is cut to 15, half of the
        // height 30. In the last case the bottom has a radius of its own, so the shape needs two
        // draws, and the second one carries the 12.
        float lastRadius;
    } cases[] = {
        {40, 0, ROUND_RECT_RENDER_MASK_ALL, {{0, 18}}, 15},  // limited to half the height
        {10, 0, 6, {{18, 12}}, 10},
        {10, 0, 4, {{36, 6}}, 10},
        {10, 0, 5, {{0, 12}}, 10},
        {10, 0, 0, {}, 10},
        {5, 12, 1, {{0, 12}, {36, 6}}, 12},
    };
    for (const auto& c : cases) {
        gpu.Reset();
        geo.DisplayRoundRect(0, 0, 60, 30, c.radius, c.bottom, c.mask);
        std::vector<std::pair<int, int>> draws;
        for (const auto& draw : gpu.draws) draws.emplace_back(draw.firstIndex, draw.triangles);
        EXPECT_EQ(draws, c.draws) << c.radius << " " << c.mask;
        EXPECT_EQ(gpu.vertexConstants[2][0], c.lastRadius);
    }
    gpu.Reset();
    // Without a width there is nothing to draw, whatever the radius is.
    geo.DisplayRoundRect(0, 0, 0, 30, 10);
    EXPECT_TRUE(gpu.draws.empty());
}

// --- Start and loss of the context

TEST_F(GeoSTest, TheGameStartsOnceTheLogoWasSeenOrHasFailed) {
    // Both ways must end with exactly one call: a missing logo may not keep the game from
    // starting, and a frame drawn later may not start it a second time.
    for (const bool exists : {true, false}) {
        TestPlatform computer;
        if (exists) computer.transport.files["logo.png"] = Png(8, 8);
        int calls = 0;
        GeoS engine(computer, [&](int) { ++calls; });
        engine.bMobile = true;
        engine.SetLogo(true, "logo.png");
        engine.onContext3DCreate(computer.stage.gpu);
        for (int i = 0; i < 20; ++i) {
            // Rendering comes before Deliver here, so the first picture drawn can't have the logo
            // yet. That is the state which the checks for i == 0 look at.
            engine.Render(nullptr, nullptr);
            if (i == 0) {  // the picture is still on its way
                EXPECT_TRUE(engine.bTextureRestoreMode);
                EXPECT_EQ(calls, 0);
            }
            computer.workers.Deliver();
        }
        EXPECT_EQ(calls, 1) << exists;
        EXPECT_FALSE(engine.bTextureRestoreMode);
    }
}

TEST_F(GeoSTest, AfterALossTexturesAreMadeAgainOneAFrame) {
    StartGpu();
    EXPECT_EQ(inits, 1);
    machine.transport.files["a.png"] = machine.transport.files["b.png"] = Png(4, 4);
    const auto a = geo.LoadTexture("a.png"), b = geo.LoadTexture("b.png", true);
    const auto missing = geo.LoadTexture("missing.png"), target = geo.NewRenderTexture("target", 8, 8);
    // A missing picture is asked for nine times before it counts as failed, so twelve frames are
    // enough for the good ones and for missing.png.
    Frames(12);
    EXPECT_TRUE(a->bValid && b->bValid && target->bValid && missing->HasFailed());
    // Set by hand as if something had been drawn into it. The content is lost with the context, so
    // the mark must be gone once the texture has been made again.
    target->bRendered = true;

    // The objects vanish first and the new context comes after that, as when a device is lost. The
    // start callback runs for each context, so inits goes from 1 to 2.
    gpu.LoseObjects();
    geo.onContext3DCreate(gpu);
    EXPECT_EQ(inits, 2);
    EXPECT_FALSE(a->bValid || b->bValid || target->bValid);
    // Not valid and failed are two different things: the picture is still known and its texture is
    // to be made again, whereas missing.png has no picture to make one from.
    EXPECT_FALSE(a->HasFailed());  // it only waits
    int progressFrames = 0;
    for (; geo.bTextureRestoreMode; ++progressFrames) Frames();
    EXPECT_EQ(progressFrames, 4);  // three textures, and the frame that finds none left
    EXPECT_TRUE(a->bValid && b->bValid && target->bValid);
    EXPECT_FALSE(target->bRendered);
    // The texture for missing.png is not among them. The engine's own count has to agree with what
    // the recorder holds.
    EXPECT_EQ(gpu.textures, 3);
    EXPECT_EQ(geo.lHWTexturesNum, 3);
}

TEST_F(GeoSTest, WithoutGpuMemoryAllPicturesAreHalvedOnce) {
    StartGpu();
    machine.transport.files["a.png"] = Png(256, 128);
    machine.transport.files["thin.png"] = Png(1, 64);
    const auto a = geo.LoadTexture("a.png"), thin = geo.LoadTexture("thin.png", true);
    Frames(4);
    EXPECT_EQ(a->lWidth, 256);

    // The next creation is refused once. The engine then raises lForceMip to 1, has the textures
    // made again at half size and tries the buffer a second time, which succeeds, so the caller
    // doesn't notice.
    gpu.refusals = 1;
    EXPECT_TRUE(geo.CreateVertexBuffer(4, 5));
    EXPECT_NE(log.find("RESAMPLE TEXTURES: to mip: 1\n"), std::string::npos);
    EXPECT_TRUE(geo.bTextureRestoreMode);
    Frames(4);
    EXPECT_EQ(std::pair(a->lWidth, a->lHeight), std::pair(128, 64));
    // A picture with a side of 1 can't be halved on that side, so it keeps both of its sizes.
    EXPECT_EQ(std::pair(thin->lWidth, thin->lHeight), std::pair(1, 64));
    // Now lForceMip is 1 already and pictures are not halved a second time. The creation fails,
    // the sizes asked for go to the log, and restore mode is not entered again.
    gpu.refusals = 2;
    EXPECT_FALSE(geo.CreateVertexBuffer(4, 5));
    EXPECT_TRUE(log.ends_with("error_on_vertex_buffer_create:  [ 4,5 ]\n"));
    EXPECT_EQ(geo.lForceMip, 1);
    EXPECT_FALSE(geo.bTextureRestoreMode);

    // The texture that finds the memory full is halved with the others.
    TestPlatform computer;
    GeoS engine(computer, nullptr);
    engine.onContext3DCreate(computer.stage.gpu);
    // The refusal hits the texture itself this time. It comes back as an object that isn't valid
    // yet, and the next Render makes it at 8 x 8 instead of 16 x 16.
    computer.stage.gpu.refusals = 1;
    const auto late = engine.NewTexture("late", std::make_shared<Bitmap>(16, 16));
    EXPECT_FALSE(late->bValid);
    engine.Render(nullptr, nullptr);
    EXPECT_TRUE(late->bValid);
    EXPECT_EQ(late->lWidth, 8);
    EXPECT_EQ(computer.stage.gpu.textures, 1);
}

// --- Textures

TEST_F(GeoSTest, TexturesAreSharedAndCounted) {
    StartGpu();
    machine.transport.files["fish.jpg"] = Png(4, 4, 0xFF102030);
    machine.transport.files["fish_a.jpg"] = Png(4, 4, 0xFF800000);
    // The letter a after the extension asks for a second picture with _a before the extension,
    // here fish_a.jpg. The texture is filed under the plain name, so asking for fish.jpg
    // afterwards finds the same object.
    auto fish = geo.LoadTexture("fish.jpga");
    EXPECT_EQ(geo.LoadTexture("fish.jpg"), fish);
    EXPECT_EQ(geo.LoadTexture(""), nullptr);
    Frames(3);
    ASSERT_TRUE(fish->bValid);
    EXPECT_EQ(fish->bitmapData->GetPixel(1, 1), 0x80102030);  // alpha from the red of the second picture

    // A weak pointer sees whether the bitmap is really freed without keeping it alive itself.
    const std::weak_ptr<const Bitmap> picture = fish->bitmapData;
    auto second = fish;
    fish = nullptr;
    EXPECT_TRUE(second->bValid);
    // The fill gets a plain pointer and doesn't own the texture. When the last owner lets go, the
    // fill has to be cleared too, or the DisplayRectX below would read freed memory.
    geo.SetTextureFill(second.get());
    second = nullptr;
    // The last shared pointer takes everything with it at once: the GPU texture, the entry in
    // TexturesList and the bitmap. No frame is needed for that.
    EXPECT_EQ(gpu.textures, 0);
    EXPECT_TRUE(geo.TexturesList.empty());
    EXPECT_TRUE(picture.expired());
    geo.DisplayRectX(0, 0, 1, 1);  // the fill has forgotten it

    EXPECT_TRUE(geo.KeepTexture("fish.jpga")->bValid) << "seen a moment ago, so it is there at once";
    EXPECT_EQ(gpu.textures, 1);
}

TEST_F(GeoSTest, PicturesThatWereLetGoStayWhileThereIsRoom) {
    StartGpu();
    // A picture takes four bytes a pixel: 512 x 512 is 1 MiB, and of twenty such pictures sixteen
    // stay, which is 16 MiB. One of 1024 x 1024 takes 4 MiB and isn't kept at all.
    const struct { int side, count, kept; } cases[] = {{512, 20, 16}, {1024, 1, 0}};
    for (const auto& c : cases) {
        geo.RecentImages.clear();
        const Bytes file = Png(c.side, c.side);
        for (int i = 0; i < c.count; ++i) {
            const std::string name = std::to_string(c.side) + "_" + std::to_string(i) + ".png";
            machine.transport.files[name] = file;
            // The texture lives until the end of this pass of the loop. Letting it go there is
            // what turns its picture into a recent one, and why no GPU texture is left after the
            // loop.
            const auto texture = geo.LoadTexture(name);
            Frames();
            EXPECT_TRUE(texture->bValid);
        }
        EXPECT_EQ(geo.RecentImages.size(), size_t(c.kept)) << c.side;
        EXPECT_EQ(gpu.textures, 0);
    }
}

TEST_F(GeoSTest, ATextureUploadsItsPictureAgain) {
    StartGpu();
    const auto picture = std::make_shared<Bitmap>(4, 2);
    const auto texture = geo.NewTexture("drawn", picture, true);
    EXPECT_EQ(gpu.uploads, 3);  // 4 x 2, 2 x 1, 1 x 1
    texture->Update();
    EXPECT_EQ(gpu.uploads, 6);
    // FreeGpu clears bValid but leaves the object usable, so a late Update must be a quiet no-op.
    texture->FreeGpu();
    texture->Update();  // not valid: nothing to upload to
    EXPECT_EQ(gpu.uploads, 6);

    // Both neighbours of a power of two are the number itself, as for 64. Zero isn't a power of
    // two, and its neighbours are zero, so callers have to expect a size of 0.
    const std::array<uint32_t, 4> powers[] = {
        // number, is a power of two, the one below, the one above
        {0, 0, 0, 0}, {1, 1, 1, 1}, {3, 0, 2, 4}, {64, 1, 64, 64}, {65, 0, 64, 128},
    };
    for (const auto& [n, is, below, above] : powers) {
        EXPECT_EQ(GTexture::Is2(n), is != 0) << n;
        EXPECT_EQ(GTexture::Power2ClosestMin(n), below);
        EXPECT_EQ(GTexture::Power2ClosestMax(n), above);
    }
}

TEST_F(GeoSTest, OddSizesAreRefusedPaddedOrRescaled) {
    StartGpu();
    machine.transport.files["odd.png"] = Png(100, 60, 0x80FFFFFF);
    // 100 x 60 grows to 128 x 64. Padding leaves the picture as it is and fills the rest with
    // opaque black, so (127, 63) lies outside the picture. Rescaling stretches it over the whole
    // area and blends it onto black: white with alpha 0x80 becomes opaque 0x808080, in the corner
    // as well.
    const struct {
        int mode;
        bool valid;
        uint32_t inside, corner;
    } cases[] = {
        {kPower2Refuse, false, 0, 0},
        {kPower2Pad, true, 0x80FFFFFF, 0xFF000000},
        {kPower2Rescale, true, 0xFF808080, 0xFF808080},
    };
    for (const auto& c : cases) {
        // The same name can be loaded with another mode because the texture of the previous pass
        // has been let go. While it lived, the name would have led to the old one.
        const auto texture = geo.LoadTexture("odd.png", false, false, c.mode);
        Frames(3);
        EXPECT_EQ(texture->bValid, c.valid) << c.mode;
        if (c.valid) {
            EXPECT_EQ(std::pair(texture->lWidth, texture->lHeight), std::pair(128, 64));
            // The size of the file stays known beside the size of the texture, so the part that
            // holds the picture can still be worked out.
            EXPECT_EQ(std::pair(texture->lSrcBitmapWidth, texture->lSrcBitmapHeight), std::pair(100, 60));
            EXPECT_EQ(texture->bitmapData->GetPixel(50, 30), c.inside);
            EXPECT_EQ(texture->bitmapData->GetPixel(127, 63), c.corner);
        }
    }
}

TEST_F(GeoSTest, BytesMustBeEnoughForTheirTexture) {
    StartGpu();
    // A texture of 4 x 4 needs 4 * 4 * 4 = 64 bytes, and one byte fewer is refused. The 48 bytes
    // are enough for 3 x 4, but 3 is not a power of two.
    const auto bytes = [](size_t count) { return std::make_shared<Bytes>(count); };
    EXPECT_TRUE(geo.NewTextureFromByteArray("a", bytes(64), 4, 4)->bValid);
    EXPECT_FALSE(geo.NewTextureFromByteArray("b", bytes(63), 4, 4)->bValid);
    EXPECT_FALSE(geo.NewTextureFromByteArray("c", bytes(48), 3, 4)->bValid);
    EXPECT_FALSE(geo.NewTextureFromByteArray("d", nullptr, 4, 4)->bValid);

    // Block-compressed: a header of two sizes, then two words for each block
    const auto sdxt = [&](std::initializer_list<uint8_t> sizes, size_t rest) {
        // The sizes stand at bytes 0 and 4. Only the low byte of each is filled in, which is
        // enough for small little-endian numbers.
        Bytes file(8 + rest);
        int i = 0;
        for (uint8_t size : sizes) file[4 * i++] = size;
        return LzmaCompress(file);
    };
    // The sizes count blocks of 8 bytes: 2 x 4 blocks need 64 bytes after the header, so 63 are
    // too few. With 3 x 4 the 96 bytes would do, but 3 is no power of two. The last file has the
    // right length of 72 bytes but was never compressed.
    const struct {
        const char* name;
        Bytes file;
        bool valid;
    } cases[] = {
        {"good.sdxt", sdxt({2, 4}, 64), true}, {"short.sdxt", sdxt({2, 4}, 63), false},
        {"odd.sdxt", sdxt({3, 4}, 96), false}, {"none.sdxt", sdxt({0, 4}, 64), false},
        {"plain.sdxt", Bytes(72, 1), false},
    };
    for (const auto& c : cases) {
        machine.transport.files[c.name] = c.file;
        const auto texture = geo.LoadTexture(c.name);
        Frames(2);
        EXPECT_EQ(texture->bValid, c.valid) << c.name;
    }
}

// --- Files and pictures

TEST_F(GeoSTest, AFileIsFetchedOnceForAllWhoWait) {
    machine.transport.files["a.txt"] = {1, 2, 3};
    std::string order;
    const auto note = [&](char who) {
        // A failure reaches the callback as a null pointer and is noted as a dash, so the string
        // shows order, number and outcome of the calls together.
        return [&order, who](std::shared_ptr<Bytes> bytes) { order += bytes ? who : '-'; };
    };
    geo.LoadFile("a.txt", note('1'));
    geo.LoadFile("a.txt", note('2'));
    EXPECT_EQ(order, "");
    Frames();
    EXPECT_EQ(order, "12");
    // A file that is loaded already is handed over inside the call itself. Callers must be ready
    // for their callback to run before LoadFile returns.
    geo.LoadFile("a.txt", note('3'));  // there already
    EXPECT_EQ(order, "123");
    EXPECT_EQ(machine.transport.requests.size(), 1u);
}

TEST_F(GeoSTest, AFailedFileIsTriedAgainAndThenGivenUp) {
    int answers = 0;
    const auto count = [&](std::shared_ptr<Bytes> bytes) { answers += bytes ? 100 : 1; };
    geo.LoadFile("late.txt", count);
    Frames(150);
    // The first request and a hundred repeats, one a frame. The waiting callback hears nothing of
    // the failures in between and gets a single null at the end.
    EXPECT_EQ(machine.transport.requests.size(), 101u);
    EXPECT_EQ(answers, 1);
    machine.transport.files["late.txt"] = {1};
    // Giving up isn't remembered for good: a new call asks again. The sum goes from 1 to 101, one
    // failure and one success.
    geo.LoadFile("late.txt", count);
    Frames();
    EXPECT_EQ(answers, 101);

    DataLoader loader(geo);
    loader.Post("https://host/api?key=secret", false, "body");
    Frames();
    // The test transport finds the file although the request carried a query, so names are looked
    // up there without the part after the question mark.
    machine.transport.files["https://host/api"] = {7};
    Frames(2);
    EXPECT_TRUE(loader.bLoaded);
    EXPECT_EQ(machine.transport.requests.back().body, "body");  // also the second time
}

TEST_F(GeoSTest, ADeadServerHasHalfAMinuteForAllTriesTogether) {
    DataLoader loader(geo);
    loader.Load("https://host/api", false);
    // The picture has a hundred repeats to spend but gets 32 frames, so it is the clock and not
    // the number of tries that ends it.
    const auto picture = geo.LoadImage("https://host/a.png", true, 100);
    for (int second = 0; second < 32; ++second) {
        // This is checked before the clock moves on. The loader is still busy after 29 seconds and
        // has given up once 30 have passed.
        EXPECT_EQ(loader.bBusy, second < 30) << second;
        machine.clock.Advance(1000);
        Frames(1);
    }
    EXPECT_TRUE(loader.bError);
    EXPECT_TRUE(picture->bError);
}

// Names come from item records, saved states and other players.
TEST_F(GeoSTest, ARefusedNameFailsAtOnceAndItsSecretsStayOutOfTheLog) {
    TransportReal transport(machine.workers, testing::TempDir());
    // The real transport checks names, which the test one doesn't. The other parts of the platform
    // are borrowed from the fixture, so the answers still arrive through machine.workers.
    Platform strict{machine.stage, machine.workers, transport,     machine.storage, machine.audio,
                    machine.clock, machine.random,  machine.games, machine.social};
    GeoS engine(strict, nullptr);
    engine.pLogProcessFunc = geo.pLogProcessFunc;
    int answers = 0;
    const DataLoader* file =
        engine.LoadFile("../secret", [&](std::shared_ptr<Bytes> bytes) { answers += bytes ? 100 : 1; });
    const auto picture = engine.LoadImage("file:///secret.png?key=1", true);
    // One delivery and no frame: a refused name isn't tried again, since a repeat couldn't end
    // differently.
    machine.workers.Deliver();
    EXPECT_EQ(answers, 1);
    EXPECT_EQ(file->Error, "A SecurityError has occurred.");
    EXPECT_TRUE(picture->bError && picture->bSetImageFailed);
    // The file's name helps to find the culprit and stays in the log. The query may hold keys and
    // must be cut off before anything is written.
    EXPECT_NE(log.find("secret.png"), std::string::npos);
    EXPECT_EQ(log.find("key"), std::string::npos);
}

TEST_F(GeoSTest, PicturesLoadOneByOneAndThoseFromTheWebApart) {
    geo.bSequentialImageLoad = true;
    for (const char* name : {"b.png", "c.png", "https://host/face.png"})
        machine.transport.files[name] = Png(2, 2);
    const auto broken = geo.LoadImage("broken.png");
    // The file can be put there after LoadImage because nothing has been requested yet: with
    // sequential loading the queue is first looked at in ProcessFrame.
    machine.transport.files["broken.png"] = {1, 2, 3};
    const auto b = geo.LoadImage("b.png"), c = geo.LoadImage("c.png");
    const auto face = geo.LoadImage("https://host/face.png", true);
    EXPECT_EQ(geo.LoadImage("b.png"), b);
    EXPECT_TRUE(machine.transport.requests.empty());

    Frames(1);
    EXPECT_EQ(machine.transport.requests.size(), 2u);  // one of each kind
    // The broken file arrives and fails at once, since bytes that are no picture won't get better
    // by fetching them again. That frees the place for b.png, which is requested now and arrives a
    // frame later, then c.png.
    Frames(1);
    EXPECT_TRUE(broken->bError && face->bLoaded);
    EXPECT_NE(log.find("broken.png"), std::string::npos);
    EXPECT_FALSE(b->bLoaded);
    Frames(2);
    EXPECT_TRUE(b->bLoaded && c->bLoaded);
    // GBitmap::GetPixel gives the colour without alpha, so opaque white reads as 0xFFFFFF.
    EXPECT_EQ(b->GetPixel(0, 0), 0xFFFFFFu);
    Frames(1);
    // Broken, b, c and face make four. The second LoadImage of b.png shared the first one's
    // picture and wasn't counted.
    EXPECT_EQ(geo.lSequentialLoadImagesNum, 4);
    EXPECT_EQ(geo.lSequentialLoadImagesLoadedNum, 4);  // the broken one, too
}

TEST_F(GeoSTest, APictureServerThatStaysSilentHoldsUpNobodyElse) {
    geo.bSequentialImageLoad = true;
    std::vector<std::shared_ptr<GBitmap>> faces;
    for (int i = 0; i < 5; ++i)
        faces.push_back(geo.LoadImage("https://host/" + std::to_string(i) + ".png", true));
    // ProcessFrame is called alone and nothing is delivered, so no answer can make room for the
    // next request. All five must go out in this one call even so.
    geo.ProcessFrame();
    ASSERT_EQ(machine.transport.requests.size(), faces.size());
    for (const FetchRequest& request : machine.transport.requests)
        EXPECT_TRUE(request.maxSilentSeconds > 0 && request.maxSilentSeconds < 6);
}

// A player leafs through a list faster than its pictures arrive.
TEST_F(GeoSTest, WhatIsLetGoWhileItLoadsMakesRoomForTheNext) {
    StartGpu();
    geo.bSequentialImageLoad = true;
    // Two pictures may be on their way together, so a.png and b.png are requested and the other
    // two wait.
    geo.lSequentialLoadImagesLoadLimit = 2;
    std::map<std::string, std::shared_ptr<GTexture>> page;
    for (const char* name : {"a.png", "b.png", "c.png", "d.png"}) {
        machine.transport.files[name] = Png(2, 2);
        page[name] = geo.LoadTexture(name);
    }
    geo.ProcessFrame();
    EXPECT_EQ(machine.transport.requests.size(), 2u);
    page.erase("a.png");  // on its way
    page.erase("c.png");  // waits for its turn
    Frames(6);
    // A picture nobody wants any more is dropped from the queue without being requested, and d.png
    // takes the free place.
    EXPECT_EQ(machine.transport.Count("c.png"), 0u);
    EXPECT_TRUE(page["b.png"]->bValid && page["d.png"]->bValid);
    EXPECT_EQ(gpu.textures, 2);
    // Those let go must leave the counters balanced too, or progress worked out from them would
    // never reach its end.
    EXPECT_EQ(geo.lSequentialLoadImagesLoadedNum, geo.lSequentialLoadImagesNum);
}

TEST_F(GeoSTest, APictureCanBeReplacedAndMirrored) {
    StartGpu();
    const auto image = geo.LoadImage("a.png");
    const auto texture = geo.LoadTexture("a.png");
    const auto picture = std::make_shared<Bitmap>(2, 1, 0x80112233);
    picture->SetPixel(1, 0, 0xFF445566);
    // The picture set by hand reaches the texture that was waiting for the same name, without a
    // file and without a frame.
    image->CopyImageFromBitmap(picture);
    EXPECT_TRUE(texture->bValid);
    image->FlipW();
    EXPECT_EQ(image->GetBitmapData()->GetPixel(0, 0), 0xFF445566);
    EXPECT_EQ(image->GetBitmapData()->GetPixel(1, 0), 0x80112233);
    // The request for a.png is still running while the picture is replaced. Its late failure may
    // not mark the image as broken.
    Frames(12);  // the file would have failed by now
    EXPECT_TRUE(image->bLoaded && !image->bError);
}

TEST_F(GeoSTest, AMissingPictureIsTriedEightTimesMoreThenItsFallback) {
    machine.transport.files["spare.png"] = Png(2, 2);
    const auto picture = geo.LoadImage("missing.png", false, -1, "spare.png");
    Frames(12);
    EXPECT_TRUE(picture->bLoaded);
    // The picture keeps the name it was asked for, not that of the fallback, so a later search by
    // name still finds it.
    EXPECT_EQ(picture->sFilename, "missing.png");
    EXPECT_EQ(machine.transport.Count("missing.png"), 9u);

    StartGpu();
    const auto texture = geo.LoadTexture("lost.png", false, false, kPower2Refuse, "", 1, "spare.png");
    Frames(4);
    EXPECT_TRUE(texture->bValid);
    // The limit counts the repeats and not the first try: 1 allows two requests before the
    // fallback's turn, and the default allows nine.
    EXPECT_EQ(machine.transport.Count("lost.png"), 2u);
}

// --- The scene

TEST_F(GeoSTest, ScreenAndWorldBelongTogether) {
    // The size has to be set before the context and the first frame, as the projection used below
    // is made for it.
    machine.stage.width = 1920;
    machine.stage.height = 1080;
    StartGpu();
    Frames();
    double x = 0, y = 0;
    geo.World2Screen({0, 0, 0}, x, y);
    EXPECT_NEAR(x, 960, 1e-6);
    EXPECT_NEAR(y, 962.9622753817615, 1e-6);
    CVector point;
    // The screen ends at 1919, so x = 1920 is outside already. Then there is no point to give, and
    // the answer is false.
    EXPECT_FALSE(geo.Screen2World(1920, 500, 100, point));
    EXPECT_FALSE(geo.Screen2World(500, -1, 100, point));
    ASSERT_TRUE(geo.Screen2World(500, 700, 100, point));
    EXPECT_NEAR(point.z, -50, 1e-9);  // the eye is 150 before the middle of the tank
    geo.World2Screen(point, x, y);
    EXPECT_NEAR(x, 500, 1e-6);
    EXPECT_NEAR(y, 700, 1e-6);
}

TEST_F(GeoSTest, ThePointerMovesTheCameraOnlyInADrag) {
    const CMatrix before = geo.Camera->viewMatrix;
    geo.onMouseDown(100, 100);
    geo.onMouseMove(300.7, 200);
    geo.onMouseUp(300.7, 200);
    EXPECT_EQ(geo.Camera->viewMatrix, before);
    // The pointer's place is followed without a drag too, cut to whole pixels: 300.7 becomes 300.
    EXPECT_EQ(geo.Camera->lMouseX, 300);

    // Pressing the button on the stage doesn't start a drag of the camera, as shown above, so the
    // flag is set here by hand. The lock outranks it.
    geo.Camera->bMouseDown = true;
    geo.bCameraLock = true;
    geo.onMouseMove(200, 100);
    EXPECT_EQ(geo.Camera->viewMatrix, before);
    geo.bCameraLock = false;
    geo.onMouseMove(200, 100);
    EXPECT_NE(geo.Camera->viewMatrix, before);
}

TEST_F(GeoSTest, APlacedModelHoldsItsHandleAndItsPlace) {
    class Library : public ModelLibrary {
    public:
        explicit Library(std::string& calls) : calls(calls) {}
        int LoadRCMesh(const std::string& name, ModelCallback, std::shared_ptr<Bytes>, bool) override {
            calls += "+" + name;
            return 7;
        }
        void ReleaseRCMesh(int handle) override { calls += "-" + std::to_string(handle); }
        void RenderRCMesh(int handle, GMesh&) override { calls += "*" + std::to_string(handle); }
        GRCMesh* GetRCMesh(int) override { return nullptr; }
        int GetSubobjectsNum(int) override { return 0; }
        AnimationTracks* LoadAnimation(const std::string&) override { return nullptr; }
        Bones* NewBones(const std::string&) override { return nullptr; }
        void ReleaseBones(Bones*) override {}
        void OnInit3D() override {}
        void ProcessAnimations() override {}
        void ProcessRCMeshOnLoadList() override {}
        void AddRCMeshToOnLoadProcessList(GRCMesh&) override {}
        std::string& calls;
    };
    std::string calls;
    geo.Models = std::make_unique<Library>(calls);
    StartGpu();
    const auto mesh = std::make_shared<GMesh>(geo);
    mesh->Render();
    mesh->SetGeometry("fish.obj");
    mesh->Render();
    mesh->SetGeometry("crab.obj");
    mesh->Release();
    mesh->Release();
    // The first Render finds no geometry and asks for nothing. Changing to crab.obj gives the old
    // handle back before it loads the new one, and the second Release finds nothing left to give
    // back, so a handle is never released twice.
    EXPECT_EQ(calls, "+fish.obj*7-7+crab.obj-7");

    mesh->SetAng(std::numbers::pi / 2, std::numbers::pi / 2, 0);
    mesh->SetPos(1, 2, 3);
    CVector point;
    mesh->worldMatrix.Mult2Dest({0, 1, 0}, point);  // about x it turns to z, about y from there to x
    EXPECT_LT(point.Dist({2, 2, 3}), 1e-9);
    // SetAng and SetPos must leave both matrices up to date, as no Render comes in between. The
    // inverse takes the same point back.
    mesh->worldMatrixInv.Mult2Dest({2, 2, 3}, point);
    EXPECT_LT(point.Dist({0, 1, 0}), 1e-9);
}

// --- The text strip

TEST_F(GeoSTest, TheTextStripHandsOverWhatIsTyped) {
    class Receiver : public Core {
    public:
        void OnSoftKeyboard(const std::string& text) override { texts += text + "|"; }
        std::string texts;
    };
    Receiver window;
    geo.OpenSoftKeyboard(true, &window, "ab", 4);
    EXPECT_TRUE(machine.stage.textInput);
    // The limit of 4 counts characters, not bytes: c and d still fit and the é is dropped. The
    // later "abéd" is five bytes long in UTF-8 and is accepted.
    geo.OnText("cdé");
    geo.OnText("\n");
    geo.OnKey(StageKey::Left);
    geo.OnKey(StageKey::Backspace);
    geo.OnText("é");
    // Selecting everything changes no text and hands nothing over. Cutting hands over the empty
    // text, pasting puts it back, and Enter hands it over once more and closes the strip.
    for (const StageKey key : {StageKey::SelectAll, StageKey::Cut, StageKey::Paste, StageKey::Enter})
        geo.OnKey(key);
    EXPECT_EQ(window.texts, "abcd|abd|abéd||abéd|abéd|");
    EXPECT_FALSE(machine.stage.textInput);
    EXPECT_FALSE(geo.OnText("x"));

    // Closing by call or losing the window hands nothing over; clicking beside the strip or
    // leaving the game does. The case that releases the window has to be the last, since the
    // others still need it.
    const struct {
        std::function<void()> close;
        const char* handedOver;
    } cases[] = {
        {[&] { geo.OpenSoftKeyboard(false); }, ""},
        {[&] { geo.onMouseDown(5, geo.lHeight - 1); }, "x|"},
        {[&] { geo.OnDeactivate(); }, "x|"},
        {[&] { window.Release(), geo.ProcessFrame(); }, ""},
    };
    for (const auto& c : cases) {
        window.texts.clear();
        geo.OpenSoftKeyboard(true, &window, "x");
        // A click into the strip must leave it open. If it closed it, the first case would find
        // "x|" where nothing is expected.
        geo.onMouseDown(5, geo.lHeight * 0.15);  // into the strip
        c.close();
        EXPECT_EQ(window.texts, c.handedOver);
        EXPECT_FALSE(geo.IsSoftKeyboardOpen());
    }
}

// --- Helpers

TEST(TextHelpers, NumbersAndFileNames) {
    // Groups after the first are filled up with zeros, as in 1,001, and the sign doesn't count as
    // a digit.
    const std::pair<int, const char*> numbers[] = {
        {0, "0"},
        {999, "999"},
        {1001, "1,001"},
        {100001, "100,001"},
        {-1500, "-1,500"},
        {1000000, "1,000,000"},
        {INT32_MIN, "-2147,483,648"},
    };
    for (const auto& [value, text] : numbers) EXPECT_EQ(Int2String(value), text);
    EXPECT_EQ(Int2String(16777215, " "), "16 777 215");

    // The last dot separates the extension, but a dot at the very start belongs to the name. In
    // the same way a slash at the very start isn't cut off. A backslash separates folders just as
    // a slash does.
    const struct {
        const char *name, *extension, *stem, *base;
    } names[] = {
        {"interface/tiles.s.png", "png", "interface/tiles.s", "tiles.s.png"},
        {".png", "", ".png", ".png"},
        {"/a", "", "/a", "/a"},
        {"", "", "", ""},
        {"a/b\\c", "", "a/b\\c", "c"},
    };
    for (const auto& n : names) {
        EXPECT_EQ(GetFilenameExtension(n.name), n.extension);
        EXPECT_EQ(DelFilenameExtension(n.name), n.stem);
        EXPECT_EQ(DelFilenamePath(n.name), n.base);
    }
}
