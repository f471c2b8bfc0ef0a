/*
 * Runs the learning network beside a board in play. In each frame it handles the server
 * connection, takes samples if the board has just come to rest, trains a few steps, then hands the
 * answers and the pattern of the selected token to the views. The picture of the board is renewed
 * only on coming to rest, the answers in every frame.
 */
#include "editor/LevelLearning.h"

#include "editor/WinM3EditorPattern.h"
#include "editor/WinM3EditorSample.h"
#include "match3_view/WinM3Map.h"
#include "platform/Log.h"
#include "platform/Settings.h"

namespace {

std::string ServerAddress(Storage& storage) {
    const std::string address = Settings(storage).Get("CORALVINA_SAMPLE_SERVER");
    return address.empty() ? "127.0.0.1:7096" : address;
}

}  // namespace

// The learner and the samples get board and geo from the parameters, because the members of these
// names are declared later and are not bound yet.
LevelLearning::LevelLearning(WinG& bar, WinM3Map& winmap)
    : learner(winmap.board, bar.geo.platform.random),
      server(ServerAddress(bar.geo.platform.storage)),
      samples(bar.geo, winmap),
      geo(bar.geo),
      board(winmap.board) {
    PlaceViews(bar);
    winSample->Off();
    winPattern->Off();
    board.pLearnCallback_BuildInput = [this](int host, int target) {
        server.SendSample(BuildSampleFileData(board, host, target));
    };
    LoadNN("samples/network.weights");
}

// A trained network to begin with, if there is one.
void LevelLearning::LoadNN(const std::string& filename) {
    weights.Load(geo, filename, [this, filename](const Bytes* bytes) {
        if (bytes && !learner.nnet->Load(*bytes)) Trace(filename + ": no weights of a network");
    });
}

// One below the other: the board, its four planes of answers, the pattern. Pixels of every screen, like the
// column of buttons.
void LevelLearning::PlaceViews(WinG& bar) {
    constexpr int kColumn = 128, kCell = 9, kGap = 4, kGrids = 5, kEdge = 5;
    const auto back = bar.NewChild<WinG>();
    back->SetBackColor(0x1C1C1C);
    back->SetSize(kColumn, bar.y);
    back->Move(0, -bar.y);
    winSample = back->NewChild<WinM3EditorSample>();
    winSample->SetSize(MoveLearner::max_nodes_x * kCell, MoveLearner::max_nodes_y * kCell);
    winSample->Move(kEdge, kEdge);
    winPattern = back->NewChild<WinM3EditorPattern>();
    winPattern->SetSize(MoveLearner::kPatternEdge * kCell, MoveLearner::kPatternEdge * kCell);
    // Leaves room for five grids above: with 9 rows of 9 pixels each is 81 high, so the pattern
    // begins at 5 + 5 * (81 + 4) = 430.
    winPattern->Move(kEdge, kEdge + kGrids * (winSample->lHeight + kGap));
}

void LevelLearning::ProcessFrame() {
    server.ProcessServer();
    const bool bAtRest = board.bStaticFrame && !board.bSwapInProgress && !board.bJumpAnim;
    if (bAtRest && !bScanComplete) {
        learner.PatternsScan();
        AutoMove();
    }
    // Set in every frame, so that movement clears it and the next rest is scanned again, once.
    bScanComplete = bAtRest;
    learner.Learn_new();
    winSample->SetNNOutput(learner.output_vector);
    ShowPattern();
}

// Shows which moves the network would make, and makes none.
void LevelLearning::AutoMove() {
    winSample->Set(MoveLearner::max_nodes_x, MoveLearner::max_nodes_y, MoveLearner::kInputNorm,
                   learner.GetCurrentInputVector(), 0, 0);
    winSample->Off(false);
}

void LevelLearning::ShowPattern() {
    MoveLearner::Pattern pattern;
    // On false the pattern has not been filled, so the view is only hidden and gets nothing.
    const bool bToken = learner.BuildPattern(board.lSelectedNode, pattern);
    if (bToken) winPattern->Set(MoveLearner::kPatternEdge, MoveLearner::kPatternEdge, pattern);
    winPattern->Off(!bToken);
}
