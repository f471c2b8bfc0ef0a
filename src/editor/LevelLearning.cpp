#include "editor/LevelLearning.h"

#include <algorithm>

#include "editor/WinM3EditorSample.h"
#include "match3_view/WinM3Map.h"
#include "platform/Log.h"
#include "server/ServerSettings.h"

LevelLearning::LevelLearning(WinG& bar, WinM3Map& winmap)
    : learner(winmap.board, bar.geo.platform.random),
      server(ServerSettings::Read(bar.geo.platform.storage).sSampleServer),
      samples(bar.geo, winmap),
      winSample(bar.NewChild<WinM3EditorSample>()),
      winPattern(bar.NewChild<WinM3EditorPattern>()),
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

// One below the other, above the bar: the board with its four planes of answers, then the pattern.
void LevelLearning::PlaceViews(const WinG& bar) {
    constexpr int kGap = 4, kGrids = 5, kEdge = 8;
    const int cell = std::max(int(bar.Px(14)), 4);
    winSample->SetSize(MoveLearner::max_nodes_x * cell, MoveLearner::max_nodes_y * cell);
    winPattern->SetSize(MoveLearner::kPatternEdge * cell, MoveLearner::kPatternEdge * cell);
    const int left = bar.lWidth - winSample->lWidth - kEdge;
    const int top = -kEdge - winPattern->lHeight - kGrids * (winSample->lHeight + kGap);
    winSample->Move(left, top);
    winPattern->Move(left, -kEdge - winPattern->lHeight);
}

void LevelLearning::ProcessFrame() {
    server.ProcessServer();
    const bool bAtRest = board.bStaticFrame && !board.bSwapInProgress && !board.bJumpAnim;
    if (bAtRest && !bScanComplete) {
        learner.PatternsScan();
        AutoMove();
    }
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
    const bool bToken = learner.BuildPattern(board.lSelectedNode, pattern);
    if (bToken) winPattern->Set(MoveLearner::kPatternEdge, MoveLearner::kPatternEdge, pattern);
    winPattern->Off(!bToken);
}
