/*
 * Builds the parts of the engine, runs them frame by frame and takes them down. RunFrame fixes the
 * order: input and network first, then physics in fixed steps, the updates of objects and
 * interface, the picture, and last a requested change of scene. Run repeats that by the wall
 * clock, or with a fixed frame length in fast mode, until RequestQuit has been called. TakePicture
 * draws the same picture into a target of its own.
 */
#include "engine/app/Engine.h"

#include <chrono>
#include <nlohmann/json.hpp>
#include <random>
#include <thread>

#include "engine/base/Random.h"
#include "engine/drive/Drive.h"
#include "engine/files/AssetNames.h"
#include "engine/files/Assets.h"
#include "engine/files/Storage.h"
#include "engine/frame/Clock.h"
#include "engine/frame/Delays.h"
#include "engine/frame/MainThread.h"
#include "engine/frame/Routine.h"
#include "engine/frame/WorkBudget.h"
#include "engine/graphics/GpuMesh.h"
#include "engine/graphics/RenderTarget.h"
#include "engine/graphics/Window.h"
#include "engine/input/Actions.h"
#include "engine/input/Gestures.h"
#include "engine/input/InputEvents.h"
#include "engine/model/ModelPictures.h"
#include "engine/model/Models.h"
#include "engine/nav/Navigation.h"
#include "engine/net/Net.h"
#include "engine/objects/ObjectLoop.h"
#include "engine/objects/Scenes.h"
#include "engine/objects/Templates.h"
#include "engine/os/System.h"
#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"
#include "engine/sound/Sounds.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Theme.h"
#include "engine/ui/Ui.h"
#include "engine/ui/UiCommands.h"
#include "engine/ui/text/Texts.h"
#include "engine/web/WebClient.h"

namespace engine {
namespace {

/// Real seconds. A connection that comes back needs about as long as it was away until it is heard again: ten seconds
/// of those shall not end a game.
constexpr float kLongestSilence = 25;

// A steady clock, so that setting the system's time can't make a frame jump or run backwards. Only
// differences between two readings mean something.
double SecondsOnTheWall() {
    using namespace std::chrono;
    return duration<double>(steady_clock::now().time_since_epoch()).count();
}

uint64_t SeedOrNew(uint64_t seed) {
    return seed ? seed : std::random_device{}();
}

/// Reads the files of a folder by their short names.
std::function<std::optional<std::string>(const std::string&)> FilesIn(std::string_view folder,
                                                                      const std::string& pattern = "*.txt") {
    // The names are held by the returned function, so they aren't gathered again for each file. An
    // unknown name gives nothing, just as a file that can't be read may.
    return [names = AssetNames(folder, pattern)](const std::string& name) -> std::optional<std::string> {
        const std::string* path = names.Find(name);
        return path ? Assets::Read(*path) : std::nullopt;
    };
}

}  // namespace

/// In the order of creation; destroyed in the opposite one.
struct Engine::Parts {
    explicit Parts(const EngineSettings& settings)
        : window({settings.title, settings.windowSize, settings.isHeadless}),
          random(SeedOrNew(settings.seed)),
          storage(settings.dataFolder.empty() ? Storage::DefaultRoot() : std::filesystem::path(settings.dataFolder)),
          sounds({.folder = Assets::Folder() / "sounds",
                  .silent = settings.isHeadless || settings.isFast,
                  .recording = settings.recording}),
          navigation(settings.isFast ? Navigation::Answers::NextUpdate : Navigation::Answers::Later),
          net({.protocol = settings.title + " " + GameVersion(), .timeOut = kLongestSilence}) {}

    DrawCount lastPicture;
    Window window;
    Renderer renderer;
    Clock clock;
    Random random;
    MainThread mainThread;
    Storage storage;
    WebClient web;
    InputQueue input;
    Gestures gestures;
    Actions actions;
    Sounds sounds;
    Templates templates{FilesIn("templates")};
    Navigation navigation;
    Scenes scenes;
    Routines routines;
    Delays delays;
    Tweens tweens;
    Physics physics;
    Drive drive;
    Models models{FilesIn("models"), FilesIn("models", "*.baked")};
    ModelPictures modelPictures;
    Net net;  // only games of the same name and version meet
    Theme theme;
    // Reads the settings through Engine::Get() while the engine is still being built. That relies
    // on the Service base and `settings_` coming before `parts_`, which is itself still null at
    // this point.
    Texts texts{Engine::Get().Settings().language};
    Ui ui;
    // Declared last and so destroyed first, while the other parts still stand.
    ObjectLoop objects;
};

Engine::Engine(const EngineSettings& settings) : settings_(settings), parts_(std::make_unique<Parts>(settings_)) {
    AddUiCommands(parts_->drive);
    // Calls the listeners at once and doesn't wait for Run to reach its end, so that they can
    // still save.
    parts_->window.onDesktopGone.Add(Callback<>::Unowned([this] { onQuit(); }));
    parts_->drive.AddState([this](nlohmann::json& state) {
        const DrawCount& last = parts_->lastPicture;
        state["picture"] = {{"drawCalls", last.drawCalls}, {"triangles", last.triangles}};
    });
}

Engine::~Engine() {
    parts_->sounds.SetMasterVolume(0);  // glides there meanwhile, so that nothing clicks at the end
    // Here rather than in the destructor of Parts, so that `parts_` is still whole when the
    // objects quit.
    parts_->objects.Quit();
}

void Engine::RunFrame(float realSeconds) {
    Parts& parts = *parts_;
    parts.clock.Advance(realSeconds);

    // A request to quit doesn't cut the frame short: the rest still runs, and Run looks at the
    // flag afterwards.
    if (!parts.window.PumpEvents(parts.input)) RequestQuit();
    parts.ui.SetScreen(parts.window.Size());
    parts.ui.HandleInput();
    // What the interface has left goes to the scene.
    for (const InputEvent& event : parts.input.TakeAll()) {
        // A pointer event goes to both, the actions and the gestures.
        parts.actions.Handle(event);
        if (const auto* pointer = std::get_if<PointerEvent>(&event)) parts.gestures.Handle(*pointer);
    }
    parts.gestures.ReportMovement();
    parts.mainThread.RunPosted();
    // Received before the updates and sent after them, so that objects can answer a message within
    // the same frame.
    parts.net.Receive();

    // Collects game time and spends it in steps of 0.02 s. A frame of 0.05 s gives two steps and
    // leaves 0.01; another of 0.016 makes that 0.026, so one step more and 0.006 left. A short
    // frame may give none.
    unsimulated_ += parts.clock.Delta();
    for (const WorkBudget budget; unsimulated_ >= kPhysicsStep;) {
        unsimulated_ -= kPhysicsStep;
        parts.objects.RunFixedUpdates();
        parts.physics.Step(kPhysicsStep);
        // Once the budget is spent, the remaining time is dropped. The game then falls behind the
        // clock, but a slow frame doesn't load still more steps onto the next one. At least one
        // due step has run by then.
        if (budget.IsSpent()) unsimulated_ = 0;
    }

    parts.navigation.Update(parts.clock.Delta(), parts.clock.RealDelta());

    parts.renderer.BeginFrame();  // only now, so that a picture taken at a tap shows all that was last seen
    parts.objects.RunStarts();
    parts.objects.RunUpdates();
    parts.routines.Update();
    parts.delays.Update();
    parts.tweens.Update();
    parts.sounds.Update(parts.clock.RealDelta());
    parts.objects.RunLateUpdates();
    parts.ui.Update();
    // After the updates and the interface, so that what was marked for destruction during them
    // stays usable until here.
    parts.objects.RunDestruction();
    parts.net.Send();

    // Without a visible window just the drawing is left out; the game itself goes on.
    if (parts.window.IsSeen()) ShowPicture();

    parts.routines.UpdateFrameEnd();
    // At the very end, when no update or routine of this frame is still at work on the old scene.
    parts.scenes.RunRequestedLoad();
}

void Engine::ShowPicture() {
    const double start = SecondsOnTheWall();
    parts_->renderer.DrawTargets();
    DrawPicture(nullptr);
    parts_->window.Swap();
    // The time covers the targets, the screen, the interface and the swap.
    parts_->renderer.quality.OnPicture(static_cast<float>(SecondsOnTheWall() - start));
}

void Engine::DrawPicture(RenderTarget* target) {
    // The counter adds up over all meshes, so it starts from zero here. Targets drawn before this
    // call therefore don't count towards `lastPicture`.
    GpuMesh::drawn = {};
    parts_->renderer.DrawScreen(target);
    parts_->ui.Draw();
    parts_->lastPicture = GpuMesh::drawn;
}

std::optional<Image> Engine::TakePicture() {
    // Graphics may not have been started yet when running headless; where they can't be, there is
    // no picture.
    if (!parts_->window.StartGraphics()) return std::nullopt;
    RenderTarget target(parts_->window.Size());
    // With a window, ShowPicture draws these targets as part of the frame.
    if (settings_.isHeadless) parts_->renderer.DrawTargets();
    DrawPicture(&target);
    return target.Read();
}

int Engine::Run() {
    parts_->scenes.RunRequestedLoad();  // the first picture that anybody sees shows something
    double last = SecondsOnTheWall();
    while (!isQuitRequested_) {
        double now = SecondsOnTheWall();
        // Fast mode ignores the time that really went by, so each frame has the same length on any
        // machine.
        RunFrame(settings_.isFast ? settings_.fastFrame : static_cast<float>(now - last));
        last = now;
        if (!settings_.isFast) WaitForNextFrame(now);
    }
    // Called before the parts are destroyed, so listeners still find the scene.
    onQuit();
    return exitCode_;
}

void Engine::WaitForNextFrame(double frameStart) const {
    constexpr int kWithoutScreen = 60;
    // A limit that was set comes first. Otherwise a window that is paced needs no waiting, and one
    // that isn't gets 60 frames a second.
    const int limit = frameLimit_ ? frameLimit_ : parts_->window.IsPaced() ? 0 : kWithoutScreen;
    if (!limit) return;
    // Counts from the start of the frame, so work done is taken off: at a limit of 50, a frame
    // that took 12 ms sleeps for 8. If it took longer than 20, the time is negative and the call
    // returns at once.
    std::this_thread::sleep_for(std::chrono::duration<double>(frameStart + 1.0 / limit - SecondsOnTheWall()));
}

// A later call replaces the exit code of an earlier one.
void Engine::RequestQuit(int exitCode) {
    isQuitRequested_ = true;
    exitCode_ = exitCode;
}

}  // namespace engine
