/*
 * Carries out a scene switch as one routine that can be stopped, with a second one that limits its
 * time. The public methods describe the switch to Start, which marks the old scene as leaving and
 * starts Run. Run loads the scene, publishes it in SceneFlowState, lets its handler set it up and
 * ends in Finish or Fail. The flag isSwitching covers only the part up to the loaded scene, while
 * IsBusy holds until the handler is done as well.
 */
#include "ui/scene/SceneSwitcher.h"

#include "core/FGLog.h"
#include "core/LocalizedErrors.h"
#include "core/events/FarrowgateFacade.h"
#include "core/pool/FGObjectPool.h"
#include "core/scene/GameFacade.h"
#include "engine/app/Engine.h"
#include "engine/frame/Clock.h"
#include "engine/frame/Patience.h"
#include "engine/net/Net.h"
#include "engine/objects/Scenes.h"
#include "engine/render/Renderer.h"
#include "engine/ui/text/Texts.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/scene/PreloadBackground.h"
#include "ui/scene/SceneStartError.h"
#include "ui/scene/SceneStateQuery.h"
#include "ui/scene/SceneSwitchCover.h"

namespace fg {
namespace {

constexpr const char* kMiddleScene = "LoadingMiddle";
constexpr int kMostFailures = 5;

const char* SceneName(SceneId scene) {
    switch (scene) {
        case SceneId::WELCOME:
            return "Welcome";
        case SceneId::EGM_WORKSPACE:
            return "Workspace";
        case SceneId::EGM_EDIT:
            return "WorldEditor";
        case SceneId::LAN_GAME_LOBBY:
            return "LanGameLobby";
        case SceneId::LAN_GAME_ROOM:
            return "LanGameRoom";
        case SceneId::RUNTIME:
            return "GamePlay";
        case SceneId::LOADING_ERROR:
            return "LoadingError";
        case SceneId::SINGLE_GAME_MAP:
            return "SingleGameMap";
        case SceneId::NONE:
            break;
    }
    return "";
}

/// Nothing of the old scene happens any more, though its objects still stand.
void QuietenScene() {
    FGTickCenter& ticks = FarrowgateFacade::TICK();
    // Locked before the entries are dropped, so that the old objects, which still stand, can't
    // register new ones. LoadScene unlocks it again.
    ticks.SetIsRegistrationLocked(true);
    ticks.Pause();
    ticks.DropPrimaryEntries();
    FarrowgateFacade::CleanAllNotify();
    FarrowgateFacade::CleanAllCallLater();
}

Routine<> Load(std::string sceneName) {
    Scenes::Get().Load(std::move(sceneName));
    while (Scenes::Get().IsLoadRequested()) co_await NextFrame();
}

void ChooseRenderFeatures(SceneId scene) {
    Renderer& renderer = Renderer::Get();
    renderer.SetFeature("OutlineSelectTarget", scene == SceneId::RUNTIME || scene == SceneId::EGM_EDIT);
    renderer.SetFeature("Fow Blit", false);
    renderer.SetFeature("OnTopAll", true);
}

}  // namespace

SceneSwitcher::SceneSwitcher(MakeHandler makeHandler) : makeHandler_(std::move(makeHandler)) {
    Scenes::Get().onLoaded.Add(this, [this](const std::string&) { OnSceneLoaded(); });
}

void SceneSwitcher::GoToSingleGameMap(EnterMode mode, bool withCover) {
    Start({.scene = SceneId::SINGLE_GAME_MAP,
           .args = {.mode = mode},
           .endsSession = true,
           .withCover = withCover,
           .passesMiddleScene = withCover});
}

void SceneSwitcher::GoToWorldEditor(SceneEnterArgs args) {
    args.mode = EnterMode::EGM_MAP_TEST;  // what is played from there leads back there
    Start({.scene = SceneId::EGM_EDIT,
           .args = std::move(args),
           .withCover = true,
           .passesMiddleScene = true,
           .asNewHost = true});
}

void SceneSwitcher::GoToGamePlay(SceneEnterArgs args, bool asNewHost) {
    Start({.scene = SceneId::RUNTIME,
           .args = std::move(args),
           .withCover = true,
           .passesMiddleScene = true,
           .asNewHost = asNewHost});
}

void SceneSwitcher::LeaveLostHost() {
    // The reasons have to be read here, before Start stops the network session.
    const Net& net = Net::Get();
    Start({.scene = SceneId::LAN_GAME_LOBBY,
           .args = {.errorText = LocalizedErrors::HostGone(net), .isCutOff = !net.IsSentAway()},
           .endsSession = true});
}

void SceneSwitcher::GoToLoadingError(const std::string& text) {
    // This switch has no cover of its own, so a gate left shut by a failed one would otherwise
    // hide it until Finish.
    SceneSwitchCover::Open();
    Start({.scene = SceneId::LOADING_ERROR, .args = {.errorText = text}, .endsSession = true});
}

void SceneSwitcher::ReturnToEntryScene() {
    const SceneEnterArgs& args = SceneFlowState::Get().enterArgs;
    switch (args.mode) {
        case EnterMode::EGM_MAP_TEST:
            return GoToWorldEditor({.mapProject = args.mapProject});
        case EnterMode::LAN_GAME:
            return GoToLanLobby();
        case EnterMode::OFFICIAL_MAP_DEFENCE:
        case EnterMode::OFFICIAL_MAP_TD:
            return GoToSingleGameMap(args.mode, true);
        case EnterMode::SELF_MOD_CHALLENGE:
            return GoToWorkspace();
        case EnterMode::NONE:
            return GoToWelcome();
    }
}

bool SceneSwitcher::GiveUpLoading() {
    const SceneFlowState& flow = SceneFlowState::Get();
    const bool isEdited = flow.scene == SceneId::EGM_EDIT;
    // Giving up is possible only between the loaded scene and the end of its handler. Earlier,
    // Start would ignore the request; later, there is no loading to give up.
    if (!IsBusy() || flow.isSwitching || (!isEdited && flow.scene != SceneId::RUNTIME)) return false;
    if (Net::Get().HasRemoteClients()) return false;  // it would end for friends, and the gate hides any question
    // The editor itself runs with EGM_MAP_TEST, for which ReturnToEntryScene would load the editor
    // once more. So it is left for the workspace.
    isEdited ? GoToWorkspace() : ReturnToEntryScene();
    return true;
}

void SceneSwitcher::Start(Switch what) {
    SceneFlowState& flow = SceneFlowState::Get();
    if (flow.isSwitching) return;
    // An earlier switch may still be in its handler. It is stopped together with its watch before
    // the new one touches the shared state.
    switch_.Stop();
    watch_.Stop();
    if (what.endsSession) Net::Get().Stop();
    // Has to look at the old scene before the next line clears it. OnSceneLoaded sets the time
    // going again.
    if (flow.scene == SceneId::RUNTIME)
        Clock::Get().SetTimeScale(0);  // nobody decides any more who falls in its fights
    flow.scene = SceneId::NONE;
    flow.isSwitching = true;
    flow.isSceneReady = false;
    // The time runs from here, so closing the gate and loading count towards it too.
    Allow(what.scene, timeOut);
    switch_ = StartRoutine(this, Run(std::move(what)));
}

Routine<> SceneSwitcher::Run(Switch what) {
    std::string problem;
    try {
        if (what.withCover) co_await SceneSwitchCover::Close();
        PreloadBackground::ShowForScene(what.scene);
        co_await LoadScene(what.scene, what.passesMiddleScene);

        SceneFlowState& flow = SceneFlowState::Get();
        // From here on a new request replaces this switch instead of being ignored. The arguments
        // are copied, not moved, because EnterScene still passes them to the handler.
        flow.isSwitching = false;
        flow.enterArgs = what.args;
        flow.scene = what.scene;
        flow.notifyFlags = {};
        ChooseRenderFeatures(what.scene);
        if (what.asNewHost) Net::Get().StartHost();

        co_await EnterScene(what);
        // One more frame passes behind the gate before Finish opens it.
        co_await NextFrame();
    } catch (const SceneStartError& error) {
        // Must stand before the general handler, which would catch this type too and replace its
        // text for the player with a general one.
        problem = error.what();
    } catch (const std::exception& error) {
        FGLog::LogError("{}: {}", SceneName(what.scene), error.what());
        problem = LocalizedErrors::System(SceneName(what.scene));
    }
    problem.empty() ? Finish() : Fail(what.scene, problem);
}

Routine<> SceneSwitcher::LoadScene(SceneId scene, bool passesMiddleScene) {
    QuietenScene();
    co_await NextFrame();
    if (passesMiddleScene) co_await Load(kMiddleScene);
    // Unlocked before the target loads, so that its objects can register. On the way through the
    // middle scene the old ones have left by now.
    FarrowgateFacade::TICK().SetIsRegistrationLocked(false);
    co_await Load(SceneName(scene));
}

Routine<> SceneSwitcher::EnterScene(const Switch& what) {
    if (Net::Get().IsGuest()) {
        // The host may take up to 60 seconds to get ready. After that the guest's own start gets a
        // full new timeOut, whatever the wait has used up.
        Allow(what.scene, kLongestLoading);
        co_await SceneStateQuery::Get().WaitForServer(what.scene);
        Allow(what.scene, timeOut);
    }
    std::unique_ptr<ISceneHandler> handler = makeHandler_(what.scene);
    // Ends in Fail like any other exception, so the player reaches the error scene.
    if (!handler) throw std::logic_error("nobody starts this scene");
    co_await handler->InitScene(what.args);
    FarrowgateFacade::TICK().Resume();
    // Guests poll this flag through SceneStateQuery, so it is set only after the handler is done
    // and the ticks run again.
    SceneFlowState::Get().isSceneReady = true;
}

void SceneSwitcher::Allow(SceneId scene, float seconds) {
    watch_.Stop();
    watch_ = StartRoutine(this, Watch(scene, seconds));
}

Routine<> SceneSwitcher::Watch(SceneId scene, float seconds) {
    Patience patience(seconds);
    // Waits at least one frame before failing, however little time was given.
    do co_await NextFrame();
    while (!patience.IsOver());
    Fail(scene, Texts::Get().Find("Manual/Error/SceneSwitch_TimeOut"));
}

void SceneSwitcher::Finish() {
    watch_.Stop();
    // Only a scene that was really entered clears the count, so failures in a row add up across
    // different scenes.
    failures_ = 0;
    SceneSwitchCover::Open();
}

void SceneSwitcher::Fail(SceneId scene, const std::string& text) {
    FGLog::LogError("the scene couldn't begin: {}", text);
    switch_.Stop();
    watch_.Stop();
    // Without this, Start would ignore the switch that is requested below.
    SceneFlowState::Get().isSwitching = false;
    // Five failures in a row still lead on to another scene and the sixth ends the program. This
    // breaks the circle in which the error scene and the welcome menu fail in turn.
    if (++failures_ > kMostFailures) {
        FGLog::LogError("no scene can be entered; the game ends");
        Engine::Get().RequestQuit(1);
    } else if (scene == SceneId::LOADING_ERROR) {
        GoToWelcome();
    } else {
        GoToLoadingError(text);
    }
}

/// The old scene's objects have signed off from its managers.
void SceneSwitcher::OnSceneLoaded() {
    // Another way led to this scene while the last one was still starting.
    if (!SceneFlowState::Get().isSwitching && IsBusy()) {
        // The scene that stands now counts as entered. Finish also stops the watch, which would
        // otherwise fail it later, and opens the gate.
        switch_.Stop();
        Finish();
    }
    // Undoes the stop that Start makes when a game is left; the next scene would stand still
    // without it.
    Clock::Get().SetTimeScale(1);
    GameFacade::DisposeManagers();
    FGObjectPool::BeginNewScene();
    FGDialogManager::Get().Reset();
}

}  // namespace fg
