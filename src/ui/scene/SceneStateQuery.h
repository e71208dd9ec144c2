#pragma once
#include "engine/frame/Routine.h"
#include "ui/scene/SceneFlowState.h"

namespace engine {
class NetConnection;
}

namespace fg {

struct Msg_SceneState_ClientRequest_GetNowState {};

struct Msg_SceneState_ServerRespond_GetNowState {
    SceneId nowSceneID = SceneId::NONE;
    bool isFinishInit = false;
    template <class Wire>
    void Serialize(Wire& wire) {
        wire(nowSceneID, isFinishInit);
    }
};

/// Lets clients follow their server from scene to scene: it answers where the server is, and asks as a client.
class SceneStateQuery : public Service<SceneStateQuery>, public Trackable {
  public:
    SceneStateQuery();

    /// Over when the server's scene can be used. A server in another one than `scene` is logged and no obstacle. Throws
    /// SceneStartError when the server has gone.
    Routine<> WaitForServer(SceneId scene);

  private:
    void OnRequest(NetConnection& connection, const Msg_SceneState_ClientRequest_GetNowState& request);
    void OnRespond(const Msg_SceneState_ServerRespond_GetNowState& respond);

    Msg_SceneState_ServerRespond_GetNowState server_;  ///< what it said last
};

}  // namespace fg
