// What the level editor has besides with the options for developers, in the running game.
#include <gtest/gtest.h>

#include "SourceDir.h"
#include "devshots/DevShots.h"
#include "editor/EditorScreen.h"
#include "editor/LevelDetector.h"
#include "editor/SamplePeer.h"
#include "editor/WinM3EditorLevelDetector.h"
#include "editor/WinM3EditorLevelTest.h"
#include "platform/RunUntil.h"
#include "ui/WinText.h"

namespace {

class DevOptions : public GameTest {
protected:
    // The editor is opened twice: without the options it must not have "auto_gen", then the flag
    // is set while it is closed, and it opens again with them.
    void Open() {
        game.emplace();
        ASSERT_TRUE((*game)->winEditor);
        EXPECT_FALSE(game->Editor().GetButton("auto_gen"));
        game->Press("close_editor");
        game->geo.bShowDevOptions = true;
        game->Open();
        ASSERT_TRUE((*game)->winEditor);
    }
    bool RunUntil(const std::function<bool()>& test) {
        // The colons are needed: the bare name would find this member and not the free function.
        return ::RunUntil(test, [this] { game->Frame(); });
    }
    void Drag(int from, int to) {
        game->Drag((*game)->winmap->CentreOf(from), (*game)->winmap->CentreOf(to));
    }

    // Empty until Open, so a test can prepare the environment or the pictures before the game
    // exists.
    std::optional<EditorScreen> game;
};

}  // namespace

TEST_F(DevOptions, TheTesterLearnsAndSendsBoardsToAServer) {
    SamplePeer peer;
    // The port is known only once the peer exists, and the variable must be there before the
    // tester opens. It is removed right after that, so that no later test finds it.
    setenv("CORALVINA_SAMPLE_SERVER", ("127.0.0.1:" + std::to_string(peer.port)).c_str(), 1);
    Open();
    game->Press("auto_test");
    unsetenv("CORALVINA_SAMPLE_SERVER");
    const auto bar = game->Editor().winLevelTest;
    const auto caption = [](const WinButton& button) { return button.winText->sText; };
    EXPECT_EQ(caption(*bar->winLearnButton), "AUTO: OFF");
    EXPECT_EQ(caption(*bar->winServerConnect), "SERVER (D)");
    EXPECT_EQ(caption(*bar->winViewDevSampleN), "0 VS>");
    EXPECT_EQ(caption(*bar->winViewDevSampleP), "<VS 0");

    game->Click(*bar->winServerConnect);
    ASSERT_TRUE(RunUntil([&] { return caption(*bar->winServerConnect) == "SERVER (C)"; }));
    Drag(0, 1);
    Drag(20, 21);
    ASSERT_TRUE(RunUntil([&] { return peer.Samples().size() == 2; }));
    for (int i = 0; i < 2; ++i) {
        // What the peer received is handed back as files, each with four zero bytes ahead of the
        // sample.
        Bytes& file = game->machine.transport.files["samples/" + std::to_string(i) + ".smp"];
        file.assign(4, 0);
        // Copied once, so that begin and end belong to the same object.
        const Bytes sample = peer.Samples()[i];
        file.insert(file.end(), sample.begin(), sample.end());
    }
    game->Click(*bar->winViewDevSampleN);
    EXPECT_TRUE(RunUntil([&] { return caption(*bar->winViewDevSampleN) == "1 VS>"; }));

    // Both buttons tell of the same player.
    game->Click(*bar->winLearnButton);
    EXPECT_EQ(caption(*bar->winLearnButton), "AUTO: ON ");
    EXPECT_EQ(caption(*bar->winStartButton), "STOP");
    game->Run(5);
    int samples = 0, cycles = 0;
    const std::string stats = bar->winStatsText->sText;
    // A number that can't be read stays 0, and the expectations below then fail and print the
    // text.
    std::sscanf(stats.c_str() + stats.find("SAMPLES"), "SAMPLES: %d (%d)", &samples, &cycles);
    EXPECT_GT(samples, 100) << stats;
    EXPECT_GT(cycles, 1000) << stats;
    game->Click(*bar->winExitButton);
    Drag(0, 1);  // nobody listens any more
    game->Run(1);
}

TEST_F(DevOptions, AutoGenRebuildsALevelFromItsPicture) {
    std::map<std::string, Bitmap> shots;
    {
        const DataFolder data(SourceDir() / "content", SourceDir() / "data");
        BoardCamera camera(data);
        const std::vector<Bitmap> tokens = TakeTokenPictures(camera);
        camera.OpenLevel(7);
        shots = NameDevShots(tokens, camera.TakePicture());
    }
    Open();
    // They must lie ready before the button is pressed, as the detector works from these files.
    for (const auto& [name, shot] : shots) game->machine.transport.files[name] = shot.EncodePng();
    game->Press("auto_gen");
    ASSERT_TRUE(game->Editor().winLevelDetector);
    // The detector works on while frames go by; the limit ends the wait if it doesn't finish.
    for (int i = 0; i < 1000 && !game->Editor().winLevelDetector->bFinished; ++i) game->Frame();
    EXPECT_EQ(game->Editor().winLevelDetector->sError, "");
    EXPECT_EQ(game->Button("edit_width").lNumValue, 12);
    EXPECT_EQ(game->Button("edit_height").lNumValue, 8);
    // The same button closes the detector.
    game->Press("auto_gen");
    EXPECT_FALSE(game->Editor().winLevelDetector);
}
