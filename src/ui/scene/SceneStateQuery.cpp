/*
 * Lets a guest poll its host until the host's scene is ready. The constructor registers a handler
 * for either side, so the same object answers as server and stores answers as client.
 * WaitForServer sends the questions and watches what OnRespond has stored.
 */
#include "ui/scene/SceneStateQuery.h"

#include "core/FGLog.h"
#include "core/LocalizedErrors.h"
#include "engine/net/Net.h"
#include "ui/scene/SceneStartError.h"

namespace fg {

SceneStateQuery::SceneStateQuery() {
    Net::Get().HandleOnServer<Msg_SceneState_ClientRequest_GetNowState>(this, &SceneStateQuery::OnRequest);
    Net::Get().HandleOnClient<Msg_SceneState_ServerRespond_GetNowState>(this, &SceneStateQuery::OnRespond);
}

void SceneStateQuery::OnRequest(NetConnection& connection, const Msg_SceneState_ClientRequest_GetNowState&) {
    const SceneFlowState& flow = SceneFlowState::Get();
    Net::Get().SendTo(connection, Msg_SceneState_ServerRespond_GetNowState{flow.scene, flow.isSceneReady});
}

void SceneStateQuery::OnRespond(const Msg_SceneState_ServerRespond_GetNowState& respond) {
    server_ = respond;
}

Routine<> SceneStateQuery::WaitForServer(SceneId scene) {
    constexpr float kInterval = 0.1f;
    // Forgets the answer from an earlier wait; if that said ready, the loop would end before the
    // host was asked about this scene.
    server_ = {};
    while (!server_.isFinishInit) {
        if (!Net::Get().IsConnected()) throw SceneStartError(LocalizedErrors::HostGone(Net::Get()));
        Net::Get().SendToServer(Msg_SceneState_ClientRequest_GetNowState{});
        // An answer tells only how things stood when it was sent, so the question is repeated
        // about ten times a second.
        co_await RealSeconds(kInterval);
    }
    if (server_.nowSceneID != scene) {
        FGLog::LogError("the host is in the scene {}, and the guest wants to go into {}",
                        static_cast<int>(server_.nowSceneID), static_cast<int>(scene));
    }
}

}  // namespace fg
