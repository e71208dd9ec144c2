#pragma once
#include <functional>
#include <memory>
#include <string>

#include "engine/base/Service.h"
#include "ui/scene/ISceneHandler.h"

namespace fg {

/// Takes the player from scene to scene. While the old scene is on its way out, further requests are ignored; while the
/// new one is still starting, a request takes its place. Whatever goes wrong ends in a scene that says so and leads
/// back to the welcome menu.
class SceneSwitcher : public Service<SceneSwitcher>, public Trackable {
  public:
    using MakeHandler = std::function<std::unique_ptr<ISceneHandler>(SceneId)>;
    explicit SceneSwitcher(MakeHandler makeHandler);

    // These end a running network session.
    void GoToWelcome() { Start({.scene = SceneId::WELCOME, .endsSession = true}); }
    void GoToWorkspace() { Start({.scene = SceneId::EGM_WORKSPACE, .endsSession = true}); }
    /// `notice` is what the player reads there first.
    void GoToLanLobby(std::string notice = {}) {
        Start({.scene = SceneId::LAN_GAME_LOBBY, .args = {.errorText = std::move(notice)}, .endsSession = true});
    }
    /// From a host that is gone to the lobby, and back to it from there when only the line broke.
    void LeaveLostHost();
    void GoToSingleGameMap(EnterMode mode, bool withCover);
    void GoToLoadingError(const std::string& text);

    // These go on with it.
    void GoToLanRoom(SceneEnterArgs args) { Start({.scene = SceneId::LAN_GAME_ROOM, .args = std::move(args)}); }
    /// As host of a new session, which nobody else can join until it is opened.
    void GoToWorldEditor(SceneEnterArgs args);
    /// `asNewHost` as above; else the session of the room is played in.
    void GoToGamePlay(SceneEnterArgs args, bool asNewHost);

    /// From a game to where it was started.
    void ReturnToEntryScene();
    /// The same from behind the gate, while a map is still being loaded for the player alone. False when none is.
    bool GiveUpLoading();

    /// Until the new scene can be used.
    bool IsBusy() const { return switch_.IsRunning(); }

    /// Seconds for a whole switch, as Patience counts them, for guests from when their host is ready.
    float timeOut = 15;
    /// Real seconds after which even a slow machine has loaded a map or given up, for those who wait for it.
    static constexpr float kLongestLoading = 60;

  private:
    struct Switch {
        SceneId scene = SceneId::NONE;
        SceneEnterArgs args;
        bool endsSession = false;
        bool withCover = false;
        bool passesMiddleScene = false;  ///< so that the old scene has gone before the new one needs room
        bool asNewHost = false;
    };

    void Start(Switch what);
    Routine<> Run(Switch what);
    Routine<> LoadScene(SceneId scene, bool passesMiddleScene);
    Routine<> EnterScene(const Switch& what);
    /// So long from now on, as Patience counts it.
    void Allow(SceneId scene, float seconds);
    Routine<> Watch(SceneId scene, float seconds);
    void Finish();
    void Fail(SceneId scene, const std::string& text);
    void OnSceneLoaded();

    MakeHandler makeHandler_;
    RoutineHandle switch_, watch_;
    int failures_ = 0;  ///< since a scene was last entered
};

}  // namespace fg
