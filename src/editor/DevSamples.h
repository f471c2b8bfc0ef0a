// The samples that a developer has put into the data folder, samples/0.smp to samples/63.smp, and the board
// on which they are looked at.
#pragma once

#include <vector>

#include "editor/DevFile.h"
#include "editor/DevSample.h"

class WinM3Map;

class DevSamples {
public:
    DevSamples(GeoS& geo, WinM3Map& winmap) : geo(geo), winmap(winmap) {}

    // Lays the tokens of the sample so many further on onto the board, whose other things stay. As long as
    // there is no sample, it reads the files first.
    void ViewDevSample(int delta = 1);

    std::vector<DevSample> dev_samples;  // those that could be read
    int dev_sample_view_index = 0;       // shown last

private:
    void LoadDevSamples();
    void onDevSampleLoad(const Bytes* bytes);
    void ShowSample(const DevSample& sample);

    GeoS& geo;
    WinM3Map& winmap;
    DevFile file;
    bool bLoading = false;
    int dev_sample_index = 0;  // next file
    int wanted = 0;            // the delta that waits for the files
};
