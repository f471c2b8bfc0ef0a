/*
 * Opens a window with an OpenGL ES 3 context, or the same offscreen where no display can be used,
 * and turns SDL's events into calls on a StageListener. PumpEvents settles the GPU context first,
 * then empties SDL's queue through Deliver, and last looks for a press that SDL has missed.
 * Pointer places pass through scale, left and top, which FitWindow computes, so the listener gets
 * stage pixels whatever the size of the window. Close only hides the window; it and the context
 * last until the destructor.
 */
#include "platform/StageSdl.h"

#include <SDL.h>
#ifdef __GLIBC__
#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>
#endif

#include <algorithm>
#include <clocale>
#include <cstdlib>
#include <filesystem>
#include <stdexcept>

#include "platform/Bitmap.h"
#include "platform/Log.h"

namespace {

constexpr int kMinWidth = 800;
constexpr int kMinHeight = 480;

struct Key {
    SDL_Keycode code;
    uint16_t modifiers;  // any of these must be held; 0: doesn't matter
    StageKey key;
};
constexpr uint16_t kCommand = KMOD_CTRL | KMOD_GUI;  // whichever the system uses
// The first entry that fits wins, so one with a modifier must stand before the plain one for the
// same key. Otherwise Shift+Left would only move, and Alt+Enter would count as Enter.
constexpr Key kKeys[] = {{SDLK_RETURN, KMOD_ALT, StageKey::FullScreen},
                         {SDLK_RETURN, 0, StageKey::Enter},
                         {SDLK_KP_ENTER, 0, StageKey::Enter},
                         {SDLK_ESCAPE, 0, StageKey::Escape},
                         {SDLK_AC_BACK, 0, StageKey::Escape},
                         {SDLK_BACKSPACE, 0, StageKey::Backspace},
                         {SDLK_DELETE, 0, StageKey::Delete},
                         {SDLK_LEFT, KMOD_SHIFT, StageKey::SelectLeft},
                         {SDLK_LEFT, 0, StageKey::Left},
                         {SDLK_RIGHT, KMOD_SHIFT, StageKey::SelectRight},
                         {SDLK_RIGHT, 0, StageKey::Right},
                         {SDLK_UP, KMOD_SHIFT, StageKey::SelectUp},
                         {SDLK_UP, 0, StageKey::Up},
                         {SDLK_DOWN, KMOD_SHIFT, StageKey::SelectDown},
                         {SDLK_DOWN, 0, StageKey::Down},
                         {SDLK_HOME, KMOD_SHIFT, StageKey::SelectHome},
                         {SDLK_HOME, 0, StageKey::Home},
                         {SDLK_END, KMOD_SHIFT, StageKey::SelectEnd},
                         {SDLK_END, 0, StageKey::End},
                         {SDLK_a, kCommand, StageKey::SelectAll},
                         {SDLK_c, kCommand, StageKey::Copy},
                         {SDLK_x, kCommand, StageKey::Cut},
                         {SDLK_v, kCommand, StageKey::Paste},
                         {SDLK_F11, 0, StageKey::FullScreen},
                         {SDLK_F9, KMOD_CTRL, StageKey::LoseContext}};

// OpenGL in software takes some megabytes for each frame and gives them back. The C library would
// hand them to the system every time, which costs more than all drawing: 20 ms a frame in place of
// 1. And as new memory is slow to touch in small pages, which doubled the time of making a
// texture, a first part comes in large ones.
void KeepFreedMemory() {
#ifdef __GLIBC__
    constexpr uintptr_t kLargePage = 2 << 20;
    mallopt(M_MMAP_THRESHOLD, 32 << 20);
    mallopt(M_TRIM_THRESHOLD, 512 << 20);
    // The next growth of the heap asks for 256 MB more than it needs. The allocation of 1 MB below
    // is under the mmap threshold, so it can set off that growth.
    mallopt(M_TOP_PAD, 256 << 20);
    void* const first = std::malloc(1 << 20);
    // Large pages begin at multiples of 2 MB, so this goes to the next one: from 5 MB to 6 MB.
    const uintptr_t begin = uintptr_t(first) / kLargePage * kLargePage + kLargePage;
    const uintptr_t end = uintptr_t(sbrk(0));
    // If the block came from somewhere above the heap, begin lies past end and nothing is advised.
    if (begin < end) madvise(reinterpret_cast<void*>(begin), end - begin, MADV_HUGEPAGE);
    // The heap keeps its new size, as the free part at its end is below the trim threshold of 512
    // MB.
    std::free(first);
    mallopt(M_TOP_PAD, 64 << 20);
#endif
}

}  // namespace

StageSdl::StageSdl(int width, int height) : width(width), height(height) {
    KeepFreedMemory();
    SDL_SetHint(SDL_HINT_OPENGL_ES_DRIVER, "1");
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");  // the click that brings the window back counts

    std::string error = "no display";
    const bool mayHaveDisplay =
        std::getenv("DISPLAY") || std::getenv("WAYLAND_DISPLAY") || std::getenv("SDL_VIDEODRIVER");
    // Without a display in the environment the first try is left out, and error keeps its "no
    // display".
    if (!mayHaveDisplay || !OpenWindow(error)) {
        // SDL chooses its driver when video starts, so the first try must be shut down before the
        // hint can count.
        CloseWindow();
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
        std::string again;
        if (!OpenWindow(again)) {
            // A constructor that throws gets no destructor call, so it has to clean up here.
            CloseWindow();
            throw std::runtime_error("No way to draw with OpenGL ES 3: " + error + "; " + again);
        }
    }
    // SDL_VIDEODRIVER may itself have named the offscreen driver, so the one in use is asked.
    hasDisplay = std::string(SDL_GetCurrentVideoDriver()) != "offscreen";
    FitDisplay();

    gpu = std::make_unique<GpuGl>([this] { Swap(); });
    // Needs gpu, and comes after FitDisplay, which may have changed the window's size.
    FitWindow();
    // SDL turns text input on by itself where there is no screen keyboard; here it waits for
    // SetTextInput.
    SDL_StopTextInput();
}

StageSdl::~StageSdl() {
    // Members are destroyed only after this body, when the context would already be gone.
    gpu.reset();
    CloseWindow();
}

// On failure error gets SDL's reason, and whatever was already made stays for the caller to remove
// with CloseWindow.
bool StageSdl::OpenWindow(std::string& error) {
    const auto failed = [&] {
        error = SDL_GetError();
        return false;
    };
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return failed();
    // SDL reads these attributes when it creates the window and the context, so they must be set
    // before both.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);  // the game draws into a buffer of its own
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 0);
    window = SDL_CreateWindow("Coralvina", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                              SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!window) return failed();
    if (!OpenContext()) return failed();
    // The minimum never exceeds the size asked for: a stage 640 wide gets 640, not 800.
    SDL_SetWindowMinimumSize(window, std::min(width, kMinWidth), std::min(height, kMinHeight));
    return true;
}

// Also clears up after an OpenWindow that stopped halfway. The pointers become null so that a
// later call deletes nothing twice.
void StageSdl::CloseWindow() {
    if (context) SDL_GL_DeleteContext(context);
    if (window) SDL_DestroyWindow(window);
    context = nullptr;
    window = nullptr;
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

// What is still to be finished needs no window.
void StageSdl::Close() {
    closed = true;
    SDL_HideWindow(window);
}

void StageSdl::FitWindow() {
    int drawnWidth = 0, drawnHeight = 0, windowWidth = 0, windowHeight = 0;
    SDL_GL_GetDrawableSize(window, &drawnWidth, &drawnHeight);
    SDL_GetWindowSize(window, &windowWidth, &windowHeight);
    if (windowWidth <= 0 || windowHeight <= 0) return;  // minimized
    gpu->ResizeWindow(drawnWidth, drawnHeight);
    // The larger ratio lets the whole stage fit, and the rest is split into two equal strips. A
    // stage of 800 x 600 in a window of 1600 x 900 gives ratios of 1/2 and 2/3, so scale is 2/3,
    // left 200 and top 0; window x 500 is then stage x 200. Points in the strips come out below 0
    // or beyond the stage.
    scale = std::max(double(width) / windowWidth, double(height) / windowHeight);
    left = (windowWidth - width / scale) / 2;
    top = (windowHeight - height / scale) / 2;
}

// Title bar and corners stay within reach, on a small screen and after a monitor was unplugged.
void StageSdl::FitDisplay() {
    constexpr uint32_t kFills = SDL_WINDOW_FULLSCREEN | SDL_WINDOW_MAXIMIZED | SDL_WINDOW_MINIMIZED;
    SDL_Rect room;
    if (!hasDisplay || (SDL_GetWindowFlags(window) & kFills)) return;
    if (SDL_GetDisplayUsableBounds(std::max(0, SDL_GetWindowDisplayIndex(window)), &room) != 0) return;
    int above = 0, before = 0, below = 0, behind = 0;  // the window's frame; 0 where nobody knows it
    SDL_GetWindowBordersSize(window, &above, &before, &below, &behind);
    // SDL's window size and position leave out the frame, so the room is reduced to what the
    // inside may take.
    room = {room.x + before, room.y + above, room.w - before - behind, room.h - above - below};

    int oldWidth = 0, oldHeight = 0, x = 0, y = 0;
    SDL_GetWindowSize(window, &oldWidth, &oldHeight);
    SDL_GetWindowPosition(window, &x, &y);
    // One factor for both sides keeps the shape, and the 1.0 keeps a small window from growing.
    // Room of 1500 x 750 for a window of 1600 x 1000 gives 0.75, thus 1200 x 750.
    const double shrink = std::min({1.0, double(room.w) / oldWidth, double(room.h) / oldHeight});
    const int newWidth = int(oldWidth * shrink), newHeight = int(oldHeight * shrink);
    if (shrink < 1) {
        // The old minimum must go down first, or it would hold the window above its new size.
        SDL_SetWindowMinimumSize(window, std::min(newWidth, kMinWidth), std::min(newHeight, kMinHeight));
        SDL_SetWindowSize(window, newWidth, newHeight);
    }
    // The size now fits the room, so the upper limit isn't below the lower one, as clamp requires.
    // With 1500 of room from 0 and a width of 1200, an x of 900 becomes 300.
    const int newX = std::clamp(x, room.x, room.x + room.w - newWidth);
    const int newY = std::clamp(y, room.y, room.y + room.h - newHeight);
    if (newX != x || newY != y) SDL_SetWindowPosition(window, newX, newY);
}

void StageSdl::WaitForFrame() {
    // Who isn't seen draws seldom; a closed game only waits for its server.
    if (IsOpen() && (SDL_GetWindowFlags(window) & SDL_WINDOW_MINIMIZED)) SDL_WaitEventTimeout(nullptr, 100);
    const uint64_t second = SDL_GetPerformanceFrequency();
    const uint64_t now = SDL_GetPerformanceCounter();
    if (now < nextFrame) SDL_Delay(uint32_t((nextFrame - now) * 1000 / second));
    // Counts from the time that was due, not from the waking, so small errors of the delay don't
    // add up. With 16 ms a frame, one due at 100 and reached at 95 is followed by 116; one reached
    // late, at 130, by 146, without a rush to catch up.
    nextFrame = std::max(now, nextFrame) + uint64_t(frameMilliseconds * double(second) / 1000);
}

bool StageSdl::PumpEvents(StageListener& listener) {
    if (gpuLost) LoseGpu();
    if (gpuWanted) {
        // Cleared before the call, so that a request made inside OnGpuContext still counts for the
        // next round.
        gpuWanted = false;
        listener.OnGpuContext(*gpu);
    }
    for (SDL_Event event; SDL_PollEvent(&event);) Deliver(event, listener);
    // After the queue, so that a press SDL did report has already set button to Down and isn't
    // delivered again.
    FindPress(listener);
    return !closed;
}

void StageSdl::Press(int windowX, int windowY, StageListener& listener) {
    button = Button::Down;
    listener.OnPointerDown((windowX - left) * scale, (windowY - top) * scale);
}

void StageSdl::LosePress(StageListener& listener) {
    if (button == Button::Down) button = Button::Lost;
    listener.OnPointerLost();
}

// SDL has not heard the button come up over another window, and takes the next press for the old one. So the
// button itself is asked until it has been pressed again.
void StageSdl::FindPress(StageListener& listener) {
    if (button != Button::Lost && button != Button::Free) return;
    const bool down = SDL_GetGlobalMouseState(nullptr, nullptr) & SDL_BUTTON_LMASK;
    if (!down) button = Button::Free;
    // A button still down in state Lost belongs to the old press. Only after it was seen up, which
    // makes it Free, does the next one count, and only over this window.
    if (!down || button == Button::Lost || SDL_GetMouseFocus() != window) return;
    int x = 0, y = 0;
    SDL_GetMouseState(&x, &y);
    Press(x, y, listener);
}

void StageSdl::Deliver(const SDL_Event& event, StageListener& listener) {
    const auto x = [this](int windowX) { return (windowX - left) * scale; };
    const auto y = [this](int windowY) { return (windowY - top) * scale; };
    switch (event.type) {
        case SDL_QUIT:
            listener.OnQuit();
            Close();
            break;
        case SDL_MOUSEBUTTONDOWN:
            if (event.button.button == SDL_BUTTON_LEFT) Press(event.button.x, event.button.y, listener);
            break;
        case SDL_MOUSEBUTTONUP:
            if (event.button.button != SDL_BUTTON_LEFT) break;
            // The release came before FindPress saw the button down, so the listener gets the
            // press first and then its end.
            if (button == Button::Free) Press(event.button.x, event.button.y, listener);
            button = Button::Up;
            listener.OnPointerUp(x(event.button.x), y(event.button.y));
            break;
        case SDL_MOUSEMOTION:
            listener.OnPointerMove(x(event.motion.x), y(event.motion.y));
            break;
        case SDL_MOUSEWHEEL:
            if (event.wheel.y != 0)
                listener.OnWheel(event.wheel.direction == SDL_MOUSEWHEEL_FLIPPED ? -event.wheel.y
                                                                                 : event.wheel.y);
            break;
        case SDL_TEXTINPUT:
            listener.OnText(event.text.text);
            break;
        case SDL_KEYDOWN:
            for (const Key& key : kKeys) {
                if (key.code != event.key.keysym.sym) continue;
                if (key.modifiers && !(event.key.keysym.mod & key.modifiers)) continue;
                // What switches or closes something does it once, however long its key is held.
                const bool once = key.key == StageKey::FullScreen || key.key == StageKey::LoseContext ||
                                  key.key == StageKey::Escape;
                // Ends the search instead of trying the next entry, or a held Alt+Enter would go
                // on to match plain Enter.
                if (once && event.key.repeat) break;
                listener.OnKey(key.key);
                break;
            }
            break;
        case SDL_WINDOWEVENT:
            // A window that only lost the focus is still looked at; one that is out of sight sleeps.
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) LosePress(listener);
            if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) listener.OnDeactivate();
            if (event.window.event == SDL_WINDOWEVENT_RESTORED) listener.OnActivate();
            if (event.window.event == SDL_WINDOWEVENT_SHOWN) FitDisplay();  // now it has its frame
            if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) FitWindow();
            if (event.window.event == SDL_WINDOWEVENT_DISPLAY_CHANGED) SetPace();
            break;
        case SDL_DISPLAYEVENT:  // one has come, gone or turned
            FitDisplay();
            break;
        case SDL_RENDER_DEVICE_RESET:  // a phone that woke up without the old context
            // Only noted here; the next PumpEvents acts on it before it delivers anything.
            gpuLost = true;
            break;
        default:
            break;
    }
}

bool StageSdl::IsFullScreen() const {
    return SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN;
}

void StageSdl::SetFullScreen(bool on) {
    if (SDL_SetWindowFullscreen(window, on ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0) != 0)
        Warn(std::string("Full screen: ") + SDL_GetError());
    FitWindow();
}

std::string StageSdl::SystemLanguage() const {
    std::string language = "en";
    if (SDL_Locale* preferred = SDL_GetPreferredLocales()) {
        // The list begins with the language liked best, and only that one is considered. "de" is
        // taken, while a code of three letters leaves "en".
        if (preferred[0].language && std::string(preferred[0].language).size() == 2)
            language = preferred[0].language;
        SDL_free(preferred);
    }
    return language;
}

void StageSdl::SetTextInput(bool on) {
    if (on)
        SDL_StartTextInput();
    else
        SDL_StopTextInput();
}

void StageSdl::SetClipboard(const std::string& text) {
    if (SDL_SetClipboardText(text.c_str()) != 0) Warn(std::string("Clipboard: ") + SDL_GetError());
}

std::string StageSdl::Clipboard() const {
    char* text = SDL_GetClipboardText();
    std::string copy = text ? text : "";
    // SDL hands the text over to the caller, so it is copied and then freed.
    SDL_free(text);
    return copy;
}

void StageSdl::OpenAddress(const std::string& address) {
    // SDL_OpenURL would open other things too, such as local files; anything but a web address is
    // ignored.
    if (!address.starts_with("https://") && !address.starts_with("http://")) return;
    if (SDL_OpenURL(address.c_str()) != 0) Warn(std::string("No browser: ") + SDL_GetError());
}

void StageSdl::ShowMessage(const char* text) {
    if (!hasDisplay) return;
    SDL_HideWindow(window);   // nothing has been drawn in it yet
    setlocale(LC_CTYPE, "");  // or the system's letters end at the first accent
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, "Coralvina", text, nullptr);
}

void StageSdl::SetIcon(const Bitmap& picture) {
    auto* const pixels = const_cast<uint8_t*>(picture.Row(0));  // SDL only reads them
    // The surface borrows the bitmap's pixels, four bytes each and rows without gaps, so freeing
    // it leaves them alone.
    SDL_Surface* const icon = SDL_CreateRGBSurfaceWithFormatFrom(
        pixels, picture.Width(), picture.Height(), 32, picture.Width() * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(window, icon);
    SDL_FreeSurface(icon);
}

bool StageSdl::SavePicture(const std::string& path) {
    std::error_code error;
    // An error here is ignored, as with a bare file name, which has no folder to create; the
    // result of SavePng decides.
    std::filesystem::create_directories(std::filesystem::path(path).parent_path(), error);
    Bitmap picture = gpu->ReadBackBuffer();
    for (int y = 0; y < picture.Height(); ++y)  // nobody sees the alpha that blending left
        for (int x = 0; x < picture.Width(); ++x) picture.Row(y)[x * 4 + 3] = 255;
    return picture.SavePng(path);
}
