/*
 * Opens a window with an OpenGL ES context through SDL and turns SDL's events into the game's own.
 * Screen owns the SDL side: a window on the desktop makes one in its constructor, a headless one
 * only gets it in StartGraphics, shared with the other headless ones. PumpEvents passes each event
 * through Translate into the InputQueue. SDL mostly counts in units from the top left, the game in
 * pixels from the bottom left; density_, the pixels in a unit, leads from one to the other and is
 * kept up to date by ReadSize.
 */
#include "engine/graphics/Window.h"

#include <SDL.h>

#include <csignal>
#include <cstdlib>
#include <stdexcept>

#include "engine/graphics/Image.h"
#include "engine/input/InputEvents.h"

namespace engine {

// Whoever makes one gets a window with a context, or an exception. The order inside matters: hints
// come before SDL's video starts, and attributes before the window that is made by them.
struct Window::Screen {
    static constexpr int kSmallestWidth = 640, kSmallestHeight = 360;

    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    bool isShown = false;  ///< from the first picture on, so that nobody sees an empty window

    Screen(const Settings& settings) {
        if (settings.isHeadless) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
        // Else SDL would report each touch a second time, as a mouse.
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
        SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
        SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "0");
        // SDL would turn SIGINT and SIGTERM into an SDL_QUIT that nobody sees, as a headless
        // PumpEvents doesn't poll.
        if (settings.isHeadless) SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
        static const bool isReady = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;  // until the program ends
        if (!isReady) throw std::runtime_error(Reason("no screen"));
        // What SDL falls back on by itself shows nothing to anybody.
        if (!SDL_GetHint(SDL_HINT_VIDEODRIVER) && SDL_GetCurrentVideoDriver() == std::string_view("offscreen"))
            throw std::runtime_error("no screen: there is no desktop to open a window on");
        if (!settings.isHeadless) OutliveTerminal();
        if (!settings.isHeadless) HearOfLogout();
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
        // SDL counts who has loaded it; as this one is never given back, the driver outlasts each
        // window.
        static const bool isDriverKept = SDL_GL_LoadLibrary(nullptr) == 0;  // unloaded drivers leave memory behind
        if (!isDriverKept) throw std::runtime_error(Reason("no OpenGL ES 3"));
        unsigned flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | SDL_WINDOW_HIDDEN;
        const IVec2 size = SizeFor(settings);
        window = SDL_CreateWindow(settings.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.x,
                                  size.y, flags);
        if (window && !settings.isHeadless) SDL_SetWindowMinimumSize(window, kSmallestWidth, kSmallestHeight);
        if (window) context = SDL_GL_CreateContext(window);
        if (context) return;
        // Put together before Close, whose calls could change SDL's message.
        std::string reason = Reason(window ? "no OpenGL ES 3" : "no window");
        // No destructor runs for an object whose constructor throws.
        Close();
        throw std::runtime_error(reason);
    }
    ~Screen() { Close(); }
    Screen(const Screen&) = delete;
    Screen& operator=(const Screen&) = delete;

    void Close() {
        // Before the window, which the context was made for.
        if (context) SDL_GL_DeleteContext(context);
        if (window) SDL_DestroyWindow(window);
    }

    /// Closing it ends the game as any other wish to, so that it can save, even when nobody reads the log any more.
    static void OutliveTerminal() {
        // SDL's own handler makes an SDL_QUIT of SIGTERM, and on that PumpEvents returns false.
        std::signal(SIGHUP, [](int) { std::raise(SIGTERM); });
        // Writing to a closed pipe then fails instead of ending the program.
        std::signal(SIGPIPE, SIG_IGN);
    }

    /// X's own library ends the program at once when the desktop has ended; Wayland's closes the window.
    static void HearOfLogout() {
        using Handler = int (*)(void* display);
        if (SDL_GetCurrentVideoDriver() != std::string_view("x11")) return;
        void* library = SDL_LoadObject("libX11.so.6");  // the one that SDL uses
        // Looked up at run time, so that nothing needs to be linked with X11. Where it is missing,
        // there is simply no handler.
        void* set = library ? SDL_LoadFunction(library, "XSetIOErrorHandler") : nullptr;
        if (!set) return;
        reinterpret_cast<Handler (*)(Handler)>(set)([](void*) -> int {
            // The last chance to do anything: Xlib would exit by itself if this handler returned.
            if (Window::Exists()) Window::Get().onDesktopGone();
            std::_Exit(EXIT_FAILURE);  // at once: what an ordinary exit clears away is still in use by other threads
        });
    }

    /// A usual one leaves room for the window's frame, so that its cross can be reached.
    static IVec2 SizeFor(const Settings& settings) {
        constexpr IVec2 kUsual{1280, 720};
        constexpr int kPercent = 92;
        SDL_Rect desktop;
        // A size of 0 x 0 means that none was asked for.
        if (settings.size != IVec2(0)) return settings.size;
        if (settings.isHeadless || SDL_GetDisplayUsableBounds(0, &desktop) != 0) return kUsual;
        // A usable desktop of 1366 x 728 gives 1256 x 669; one of 1920 x 1040 has room for the
        // usual size. Each side is limited by itself.
        return glm::min(kUsual, IVec2(desktop.w, desktop.h) * kPercent / 100);
    }

    static std::string Reason(const char* what) { return std::string(what) + ": " + SDL_GetError(); }
};

namespace {

PointerEvent::Button ToButton(int button) {
    // Buttons beyond these three count as the left one.
    if (button == SDL_BUTTON_RIGHT) return PointerEvent::Button::Right;
    if (button == SDL_BUTTON_MIDDLE) return PointerEvent::Button::Middle;
    return PointerEvent::Button::Left;
}

PointerEvent::Button HeldButton(uint32_t buttons) {
    // A move names just one button even if several are held: left goes before right, right before
    // middle. It is also Left when none is held; isHover tells that apart.
    if (buttons & SDL_BUTTON_RMASK && !(buttons & SDL_BUTTON_LMASK)) return PointerEvent::Button::Right;
    if (buttons & SDL_BUTTON_MMASK && !(buttons & SDL_BUTTON_LMASK)) return PointerEvent::Button::Middle;
    return PointerEvent::Button::Left;
}

/// The system counts fingers with any numbers; the game from 1, lowest free one first.
int FingerNumber(SDL_FingerID id, bool isGone) {
    // A finger's number is its index plus 1, and an empty place is free. When 1 and 2 are down and
    // 1 is lifted, the next finger becomes 1, while 2 stays 2.
    static std::vector<std::optional<SDL_FingerID>> fingers;
    size_t index = 0;
    while (index < fingers.size() && fingers[index] != id) ++index;
    if (index == fingers.size()) {
        index = 0;
        while (index < fingers.size() && fingers[index]) ++index;
        if (index == fingers.size()) fingers.emplace_back();
        fingers[index] = id;
    }
    // Only after the index has been found, so that the Up event still carries the finger's number.
    if (isGone) fingers[index].reset();
    return static_cast<int>(index) + 1;
}

KeyEvent ToKey(const SDL_KeyboardEvent& event) {
    const std::string place = SDL_GetScancodeName(event.keysym.scancode);
    // Ctrl+C is where it is elsewhere, too, on a keyboard that writes Russian or Greek.
    const bool isForeign = event.keysym.sym > 0x7F && !(event.keysym.sym & SDLK_SCANCODE_MASK) && !place.empty();
    // SDL's symbol is the character's code, or has SDLK_SCANCODE_MASK for keys without one. A
    // Cyrillic letter such as 0x441 is therefore named by its place, `C`, while F1 has the mask
    // and keeps its own name.
    return {.key = isForeign ? place : SDL_GetKeyName(event.keysym.sym),
            .isDown = event.type == SDL_KEYDOWN,
            .isRepeat = event.repeat != 0,
            .hasControl = (event.keysym.mod & (KMOD_CTRL | KMOD_GUI)) != 0,
            .hasShift = (event.keysym.mod & KMOD_SHIFT) != 0,
            .place = place};
}

Vec2 ToPixels(int x, int y, IVec2 size, float density) {
    // Takes the middle of the unit and turns y over: with density 2 and a height of 1440, (10, 20)
    // becomes (21, 1399).
    return {(static_cast<float>(x) + 0.5f) * density, static_cast<float>(size.y) - (y + 0.5f) * density};
}

Vec2 MousePosition(IVec2 size, float density) {
    int x = 0, y = 0;
    SDL_GetMouseState(&x, &y);
    return ToPixels(x, y, size, density);
}

/// Nothing for events that the game doesn't know.
std::optional<InputEvent> Translate(const SDL_Event& event, IVec2 size, float density) {
    using Phase = PointerEvent::Phase;
    switch (event.type) {
        case SDL_MOUSEMOTION:
            return PointerEvent{.phase = Phase::Move,
                                .position = ToPixels(event.motion.x, event.motion.y, size, density),
                                .button = HeldButton(event.motion.state),
                                .isHover = event.motion.state == 0};
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            return PointerEvent{.phase = event.type == SDL_MOUSEBUTTONDOWN ? Phase::Down : Phase::Up,
                                .position = ToPixels(event.button.x, event.button.y, size, density),
                                .button = ToButton(event.button.button)};
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP: {
            // Fingers come as shares of the window, 0 to 1 from the top left, so density plays no
            // part.
            Vec2 place = Vec2(event.tfinger.x, 1 - event.tfinger.y) * Vec2(size);
            Phase phase = event.type == SDL_FINGERDOWN ? Phase::Down
                          : event.type == SDL_FINGERUP ? Phase::Up
                                                       : Phase::Move;
            int finger = FingerNumber(event.tfinger.fingerId, phase == Phase::Up);
            return PointerEvent{.phase = phase, .finger = finger, .position = place};
        }
        case SDL_MOUSEWHEEL: {
            // preciseY has parts of a notch, too, as touchpads send them. With the direction
            // flipped, SDL's numbers have the opposite sign, which is undone here.
            float notches = event.wheel.preciseY * (event.wheel.direction == SDL_MOUSEWHEEL_FLIPPED ? -1.0f : 1.0f);
            return WheelEvent{.position = MousePosition(size, density), .notches = notches};
        }
        case SDL_KEYDOWN:
        case SDL_KEYUP:
            return ToKey(event.key);
        // What was typed, after keyboard layout and input method; the key itself arrives
        // separately through ToKey.
        case SDL_TEXTINPUT:
            return TextEvent{.text = event.text.text, .isComposing = false};
        // Text that an input method is still putting together.
        case SDL_TEXTEDITING:
            return TextEvent{.text = event.edit.text, .isComposing = true};
        default:
            return std::nullopt;
    }
}

/// Another window has taken over; where the mouse's buttons are released now, nobody here may hear.
void LetGoOfMouse(InputQueue& queue, Vec2 position) {
    using Button = PointerEvent::Button;
    // All three, held or not, as losing the focus doesn't tell which are down.
    for (Button button : {Button::Left, Button::Right, Button::Middle})
        queue.Push(PointerEvent{.phase = PointerEvent::Phase::Cancelled, .position = position, .button = button});
}

}  // namespace

// SDL can't tell the desktop's size before its video has started, so size_ may begin as the usual
// one; ReadSize puts it right at the end.
Window::Window(const Settings& settings) : settings_(settings), size_(Screen::SizeFor(settings)) {
    if (settings_.isHeadless) return;
    screen_ = std::make_shared<Screen>(settings_);
    SDL_StopTextInput();  // else input methods take the keys of whoever isn't typing
    constexpr int kLateFramesAtOnce = -1;
    // With -1 a picture that comes late is shown at once instead of at the next refresh. Not every
    // driver can do that, so ordinary waiting is tried next; if both fail, IsPaced is false.
    waitsForScreen_ = SDL_GL_SetSwapInterval(kLateFramesAtOnce) == 0 || SDL_GL_SetSwapInterval(1) == 0;
    ReadSize();
}

Window::~Window() = default;

void Window::ReadSize() {
    IVec2 units{1}, pixels{1};
    SDL_GetWindowSize(screen_->window, &units.x, &units.y);
    SDL_GL_GetDrawableSize(screen_->window, &pixels.x, &pixels.y);
    // A window 1280 units wide with 2560 pixels has density 2. This comes before the comparison,
    // since density can change while the pixels stay the same.
    density_ = static_cast<float>(pixels.x) / static_cast<float>(std::max(units.x, 1));
    if (pixels == size_) return;
    size_ = pixels;
    onResized();
}

void Window::SetSize(IVec2 pixels) {
    if (!IsHeadless()) {
        SDL_SetWindowSize(screen_->window, static_cast<int>(pixels.x / density_),
                          static_cast<int>(pixels.y / density_));
        // The system may not grant the size that was asked for, so it is read back; onResized is
        // then called from there.
        return ReadSize();
    }
    if (pixels == size_) return;
    size_ = pixels;
    onResized();
}

bool Window::StartGraphics() {
    // A desktop window has had its Screen since the constructor. A failure is remembered, so it is
    // logged once and not tried again.
    if (screen_ || hasFailed_) return screen_ != nullptr;
    // Headless games of one program share it, so that textures and materials that outlive a game stay good.
    static std::shared_ptr<Screen>& shared = *new std::shared_ptr<Screen>;
    try {
        // Made with the settings of the first headless window that needs it; later ones take it as
        // it is.
        if (!shared) shared = std::make_shared<Screen>(settings_);
        screen_ = shared;
    } catch (const std::exception& error) {
        hasFailed_ = true;
        Log::Error("no pictures can be made: {}", error.what());
    }
    return screen_ != nullptr;
}

void Window::Swap() {
    if (!screen_) return;
    // The exchange tells whether it was shown before, so only the first Swap shows it.
    if (!std::exchange(screen_->isShown, true)) SDL_ShowWindow(screen_->window);
    SDL_GL_SwapWindow(screen_->window);
}

bool Window::IsMinimised() const {
    return !IsHeadless() && SDL_GetWindowFlags(screen_->window) & SDL_WINDOW_MINIMIZED;
}

bool Window::IsPaced() const {
    return waitsForScreen_ && IsSeen();
}

void Window::SetFullScreen(bool isFull) {
    // This kind of full screen keeps the desktop's resolution.
    if (!IsHeadless()) SDL_SetWindowFullscreen(screen_->window, isFull ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
}

void Window::SetIcon(const Image& icon) {
    if (IsHeadless()) return;
    constexpr int kBits = 32;
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, icon.size.x, icon.size.y, kBits, SDL_PIXELFORMAT_RGBA32);
    if (!surface) return;
    for (int y = 0; y < icon.size.y; ++y) {
        // A row of the surface may be longer than its pixels, so rows are found by the pitch.
        auto* row = static_cast<uint8_t*>(surface->pixels) + static_cast<size_t>(surface->pitch) * y;
        // SDL's rows begin at the top, those of Image at the bottom: of 32 rows, the surface's row
        // 0 is the image's row 31.
        std::copy_n(icon.At(0, icon.size.y - 1 - y), 4 * icon.size.x, row);
    }
    SDL_SetWindowIcon(screen_->window, surface);
    // SDL has made its own copy of the icon by now.
    SDL_FreeSurface(surface);
}

bool Window::PumpEvents(InputQueue& queue) {
    if (IsHeadless()) return true;
    SDL_Event event;
    bool isOpen = true;
    while (SDL_PollEvent(&event)) {
        // The loop goes on, so that events behind this one still reach the queue.
        if (event.type == SDL_QUIT) isOpen = false;
        // Before anything is translated, so that positions from here on fit the new size and
        // density.
        if (event.type == SDL_WINDOWEVENT) ReadSize();
        if (event.type == SDL_WINDOWEVENT && event.window.event == SDL_WINDOWEVENT_FOCUS_LOST)
            LetGoOfMouse(queue, MousePosition(size_, density_));
        if (std::optional<InputEvent> known = Translate(event, size_, density_)) queue.Push(std::move(*known));
    }
    return isOpen;
}

void Window::StartTextInput(const Rect& field) {
    if (IsHeadless()) return;
    // SDL wants the top left corner in units. With density 2 and a height of 1440, a field at y =
    // 100 that is 40 high begins at (1440 - 100 - 40) / 2 = 650.
    SDL_Rect area{static_cast<int>(field.x / density_), static_cast<int>((size_.y - field.y - field.height) / density_),
                  static_cast<int>(field.width / density_), static_cast<int>(field.height / density_)};
    // Tells input methods where the text goes, so that their suggestions appear beside it.
    SDL_SetTextInputRect(&area);
    SDL_StartTextInput();
}

void Window::StopTextInput() {
    if (!IsHeadless()) SDL_StopTextInput();
}

std::string Window::Clipboard() const {
    if (IsHeadless()) return clipboard_;
    char* text = SDL_GetClipboardText();
    std::string copy = text ? text : "";
    // The text belongs to the caller and has to go back by SDL's own function, hence the copy.
    SDL_free(text);
    return copy;
}

void Window::SetClipboard(const std::string& text) {
    // Read back only when headless; on a desktop other programs may have copied something since,
    // so Clipboard asks SDL.
    clipboard_ = text;
    if (!IsHeadless()) SDL_SetClipboardText(text.c_str());
}

}  // namespace engine
