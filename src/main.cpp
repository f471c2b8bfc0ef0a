#include <cstdio>
#include <exception>

#include "platform/Gpu.h"
#include "platform/Machine.h"

namespace {

// Stands in for the game until it is there: the colour of deep water.
class Water : public StageListener {
public:
    void OnGpuContext(Gpu& context) override {
        gpu = &context;
        gpu->ConfigureBackBuffer(1280, 720);
        gpu->SetRenderToBackBuffer();
    }
    void Frame() {
        gpu->Clear(0.035f, 0.17f, 0.33f);
        gpu->Present();
    }

private:
    Gpu* gpu = nullptr;
};

}  // namespace

int main(int count, char** arguments) {
    StartOptions options;
    std::string message;
    if (!options.Read(count, arguments, message)) {
        if (!message.empty()) std::fprintf(stderr, "%s\n", message.c_str());
        return message.empty() ? 0 : 2;
    }
    try {
        Machine machine(options);
        Platform& platform = machine;
        platform.stage.RequestGpu();
        Water water;
        while (machine.NextFrame(water)) water.Frame();
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
    return 0;
}
