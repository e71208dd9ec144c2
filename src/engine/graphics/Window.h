#pragma once
#include <memory>
#include <string>

#include "engine/base/Math.h"
#include "engine/base/Service.h"
#include "engine/objects/Callback.h"

namespace engine {

class InputQueue;
struct Image;

/// The window with its GPU, or the space that stands for it when the game runs headless. All sizes and points are in
/// pixels of the screen, from the bottom left.
class Window : public Service<Window> {
  public:
    struct Settings {
        std::string title;
        IVec2 size{0};  ///< in the desktop's units; none for a usual one that fits there
        bool isHeadless = false;
    };

    explicit Window(const Settings& settings);  ///< throws std::runtime_error when there is no screen
    ~Window();

    bool IsHeadless() const { return settings_.isHeadless; }
    IVec2 Size() const { return size_; }
    void SetSize(IVec2 pixels);  ///< for the headless game and for tests
    Event<> onResized;
    Event<> onDesktopGone;  ///< the last call before the program is ended from outside: for what must be saved

    /// Makes the GPU usable from this call on; a headless game starts a software one at the first call. False, and
    /// logged once, when there is none.
    bool StartGraphics();
    void Swap();               ///< shows what was drawn
    bool IsMinimised() const;  ///< the player has put the window away
    bool IsSeen() const { return !IsHeadless() && !IsMinimised(); }
    bool IsPaced() const;  ///< Swap waits for the screen, which keeps the frames apart
    void SetFullScreen(bool isFull);
    void SetIcon(const Image& icon);  ///< for the desktop

    /// Puts what the user did into the queue. False when the user has closed the window.
    bool PumpEvents(InputQueue& queue);

    /// Shows the screen's keyboard and lets input methods compose, beside `field`.
    void StartTextInput(const Rect& field);
    void StopTextInput();
    std::string Clipboard() const;
    void SetClipboard(const std::string& text);

  private:
    struct Screen;

    void ReadSize();

    Settings settings_;
    std::shared_ptr<Screen> screen_;  // headless: only when there are graphics
    IVec2 size_;
    float density_ = 1;      ///< pixels a unit of the desktop
    std::string clipboard_;  // of the headless game
    bool hasFailed_ = false;
    bool waitsForScreen_ = false;
};

}  // namespace engine
