#include "platform/TestPlatform.h"

// Made and destroyed here, so that not every test builds the code of all these parts.
TestPlatform::TestPlatform(uint64_t seed) : random(seed) {}

TestPlatform::~TestPlatform() = default;

void TestPlatform::Frame(StageListener& listener, int milliseconds) {
    clock.Advance(milliseconds);
    stage.PumpEvents(listener);
    workers.Deliver();
}
