// What the level tester has besides for those who work on its automatic player: a network that learns from
// the boards that are played, and a way for these boards to a developer's server and back. What the network
// thinks stands at the left edge of the screen, where the editor has its buttons at other times. It begins
// with the weights in data/samples/network.weights, if there are any, else it knows nothing.
#pragma once

#include <memory>

#include "editor/DevSamples.h"
#include "editor/MoveLearner.h"
#include "editor/SampleServer.h"

class M3Board;
class WinG;
class WinM3EditorPattern;
class WinM3EditorSample;

class LevelLearning {
public:
    // The bar along the lower edge of the screen carries the views. From now on each drag on the board is a
    // sample for the server. Whoever owns this takes that back (M3Board::pLearnCallback_BuildInput).
    LevelLearning(WinG& bar, WinM3Map& winmap);

    void ProcessFrame();

    MoveLearner learner;
    SampleServer server;
    DevSamples samples;
    std::shared_ptr<WinM3EditorSample> winSample;    // the board as the network sees it, and its answers
    std::shared_ptr<WinM3EditorPattern> winPattern;  // of the selected token

private:
    void LoadNN(const std::string& filename);
    void PlaceViews(WinG& bar);
    void AutoMove();
    void ShowPattern();

    GeoS& geo;
    M3Board& board;
    DevFile weights;
    bool bScanComplete = false;  // the board rests, and has given its samples
};
