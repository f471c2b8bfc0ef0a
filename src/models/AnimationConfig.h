// Named states for a skeleton that plays its frames (Bones): ranges of frames with a speed of their own,
// which start over, stop at their end or go on to another state. They stand in a text file:
//
//     state idle   frame0 0   frame1 40   fps 15   flags 1   event blink 12
//     state turn   frame0 40  frame1 60   fps 20   gaestate idle
#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/DataLoader.h"

struct TrackEvent {
    std::string sName;
    int lFrame = 0;
    bool bProcessed = false;  // passed in this round
};

struct AnimationState {
    static constexpr int kLoop = 1,
                         kAtOnce = 2;  // of iFlag; without the second the frame shown plays to its end

    std::string sName;  // in lower case
    std::string sFile;
    std::string sGaeState;  // what follows at the end
    int iStartFrame = 0, iEndFrame = 0, iStateFps = 0, iFlag = 0;
    std::vector<TrackEvent> TrackEvents;
};

class AnimationConfig {
public:
    explicit AnimationConfig(GeoS& geo) : DLoaderA(geo) {}

    void Load(const std::string& filename) { DLoaderA.Load(filename); }
    void ProcessDataLoad();                        // every frame, until the states are there
    void LoadData(std::span<const uint8_t> data);  // once
    bool IsLoaded() const { return bLoaded; }

    int GetStatesNum() const { return int(States.size()); }
    const AnimationState* GetStateN(int index) const;             // null: there is none
    const AnimationState* GetState(std::string_view name) const;  // null: there is none

    bool bLoaded = false;
    bool bDataLoaded = false;  // from the file
    std::vector<AnimationState> States;

private:
    DataLoader DLoaderA;
};
