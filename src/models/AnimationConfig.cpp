/*
 * Turns a text of keywords into a list of states and finds them again by place or by name.
 * ProcessDataLoad waits for the loader and hands its bytes to LoadData, which reads word by word
 * and gives each value to the state opened last. The lookups return pointers into States, so these
 * hold only as long as that list is left alone.
 */
#include "models/AnimationConfig.h"

#include <algorithm>

#include "base/Numbers.h"
#include "engine/Parser.h"
#include "platform/Log.h"

void AnimationConfig::ProcessDataLoad() {
    if (bDataLoaded || !DLoaderA.bLoaded) return;
    LoadData(*DLoaderA.bdata);
    // The states own copies of their texts, so the loader's bytes are no longer needed.
    DLoaderA.bdata = nullptr;
    bDataLoaded = true;
}

// Whatever stands before the first state, or is no keyword, is passed over word by word.
void AnimationConfig::LoadData(std::span<const uint8_t> data) {
    static constexpr std::pair<std::string_view, int AnimationState::*> numbers[] = {
        {"frame0", &AnimationState::iStartFrame},
        {"frame1", &AnimationState::iEndFrame},
        {"fps", &AnimationState::iStateFps},
        {"flags", &AnimationState::iFlag}};
    static constexpr std::pair<std::string_view, std::string AnimationState::*> texts[] = {
        {"file", &AnimationState::sFile}, {"gaestate", &AnimationState::sGaeState}};

    if (bLoaded) return;
    Trace("load ac started...");
    bLoaded = true;
    Parser parser;
    parser.Load(data);
    while (!parser.IsEOF()) {
        const std::string keyword = parser.GetToken();
        if (keyword == "state") {
            std::string& name = States.emplace_back().sName = parser.GetToken();
            // GetState compares letter for letter, so callers must ask in lower case.
            std::transform(name.begin(), name.end(), name.begin(),
                           [](unsigned char c) { return char(std::tolower(c)); });
            continue;
        }
        if (States.empty()) continue;
        AnimationState& state = States.back();
        // A value is read only after its keyword has matched; otherwise the next keyword would be
        // swallowed. If a keyword comes twice in a state, the later value stays.
        for (const auto& [name, field] : numbers)
            if (keyword == name) state.*field = ToInt(parser.GetNumber());
        for (const auto& [name, field] : texts)
            if (keyword == name) state.*field = parser.GetToken();
        if (keyword == "event") {
            std::string name = parser.GetToken();
            state.TrackEvents.push_back({std::move(name), ToInt(parser.GetNumber())});
        }
    }
}

const AnimationState* AnimationConfig::GetStateN(int index) const {
    return index >= 0 && index < GetStatesNum() ? &States[index] : nullptr;
}

const AnimationState* AnimationConfig::GetState(std::string_view name) const {
    const auto found = std::find_if(States.begin(), States.end(),
                                    [&](const AnimationState& state) { return state.sName == name; });
    return found != States.end() ? &*found : nullptr;
}
