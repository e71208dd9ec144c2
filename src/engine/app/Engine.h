#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "engine/base/Math.h"
#include "engine/base/Service.h"
#include "engine/objects/Callback.h"

namespace engine {

struct Image;
class RenderTarget;

struct EngineSettings {
    std::string title = "Game";
    bool isHeadless = false;      ///< no window and no sound device; all else is the same
    IVec2 windowSize{0};          ///< none for a usual one that fits the desktop
    std::string dataFolder;       ///< for everything that the game stores; empty for the user's own
    std::string language;         ///< "en", "zh"; empty for the system's
    uint64_t seed = 0;            ///< 0 for a new one each time
    bool isFast = false;          ///< fixed frames, one after the other without waiting
    float fastFrame = 1.0f / 60;  ///< seconds of each of them
    std::string recording;        ///< a .wav file that takes what would be heard, also headless and fast
};

/// Owns all parts of the engine and runs the frames. One at a time.
class Engine : public Service<Engine> {
  public:
    static constexpr float kPhysicsStep = 0.02f;
    static constexpr float kFastFrame = 1.0f / 60;  ///< where the settings don't say otherwise

    explicit Engine(const EngineSettings& settings);
    ~Engine();

    const EngineSettings& Settings() const { return settings_; }

    /// Frames until somebody asks to quit; gives the program's exit code.
    int Run();
    void RunFrame(float realSeconds);

    /// What the player sees now, headless too; nothing when the machine can't draw.
    std::optional<Image> TakePicture();

    void RequestQuit(int exitCode = 0);
    bool IsQuitRequested() const { return isQuitRequested_; }
    Event<> onQuit;  ///< the program ends, but the scene still stands: for what must be saved

    /// Frames a second at most; 0 leaves it to the screen.
    void SetFrameLimit(int framesPerSecond) { frameLimit_ = framesPerSecond; }
    int FrameLimit() const { return frameLimit_; }

  private:
    struct Parts;

    void DrawPicture(RenderTarget* target);  // onto the window for null
    void ShowPicture();
    void WaitForNextFrame(double frameStart) const;

    EngineSettings settings_;
    std::unique_ptr<Parts> parts_;
    float unsimulated_ = 0;  // game seconds that the physics steps still owe
    int frameLimit_ = 0;
    int exitCode_ = 0;
    bool isQuitRequested_ = false;
};

}  // namespace engine
