// The OpenGL context of the window, and the pace of the display that it is on.
#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <SDL.h>

#include <algorithm>
#include <stdexcept>
#include <string>
#include <utility>

#include "platform/StageSdl.h"

namespace {

// SDL can't ask to be told when the driver resets the GPU. This makes a context like the current one that is
// told; none where the driver can't.
EGLContext MakeWatchedContext() {
    const EGLDisplay display = eglGetCurrentDisplay();
    if (display == EGL_NO_DISPLAY) return EGL_NO_CONTEXT;
    EGLint id = 0, count = 0;
    EGLConfig config{};
    eglQueryContext(display, eglGetCurrentContext(), EGL_CONFIG_ID, &id);
    const EGLint same[] = {EGL_CONFIG_ID, id, EGL_NONE};
    if (!eglChooseConfig(display, same, &config, 1, &count) || count < 1) return EGL_NO_CONTEXT;
    const EGLint wishes[] = {EGL_CONTEXT_CLIENT_VERSION, 3,
                             EGL_CONTEXT_OPENGL_RESET_NOTIFICATION_STRATEGY_EXT,
                             EGL_LOSE_CONTEXT_ON_RESET_EXT, EGL_NONE};
    return eglCreateContext(display, config, EGL_NO_CONTEXT, wishes);
}

}  // namespace

bool StageSdl::OpenContext() {
    context = SDL_GL_CreateContext(window);
    if (!context) return false;
    const SDL_GLContext watched = MakeWatchedContext();
    if (watched && SDL_GL_MakeCurrent(window, watched) == 0) {
        SDL_GL_DeleteContext(std::exchange(context, watched));
        resetStatus = reinterpret_cast<uint32_t (*)()>(SDL_GL_GetProcAddress("glGetGraphicsResetStatusKHR"));
    }
    SetPace();
    return true;
}

void StageSdl::Swap() {
    SDL_GL_SwapWindow(window);
    if (resetStatus && resetStatus() != 0) gpuLost = true;
}

// The driver may still be busy with its reset.
void StageSdl::LoseGpu() {
    gpuLost = false;
    SDL_GL_DeleteContext(context);
    for (int tries = 0; !OpenContext(); ++tries) {
        if (tries == 50) throw std::runtime_error(std::string("The GPU is gone: ") + SDL_GetError());
        SDL_Delay(100);
    }
    gpu->StartContext();
    gpuWanted = true;
}

// The display sets the pace; fast ones show each frame twice or more, but never less than 60 a second. The
// waiting of our own is a little shorter than that, or the two would get into each other's way.
void StageSdl::SetPace() {
    SDL_DisplayMode mode{};
    const int display = SDL_GetWindowDisplayIndex(window);
    const bool known = SDL_GetCurrentDisplayMode(display, &mode) == 0 && mode.refresh_rate >= 50;
    const int interval = known ? std::max(1, (mode.refresh_rate + 1) / 60) : 1;  // 59 stands for 59.94
    const bool paced = SDL_GL_SetSwapInterval(interval) == 0 && known;
    frameMilliseconds = paced ? 900.0 * interval / mode.refresh_rate : 1000.0 / 60;
}
