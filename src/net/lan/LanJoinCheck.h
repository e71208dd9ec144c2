#pragma once
#include <optional>
#include <string>
#include <vector>

#include "core/scene/SceneFlowState.h"
#include "engine/frame/Routine.h"

namespace engine {
class NetConnection;
}

namespace fg {

struct NetMsg_JoinCheck_ClientRequest {
    std::string playerUID;
    template <class Wire>
    void Serialize(Wire& wire) {
        wire(playerUID);
    }
};

struct NetMsg_JoinCheck_ServerRespond {
    bool isValid = false;  ///< else the host is between two scenes, and can be asked again
    bool isCanJoin = false;
    SceneId nowSceneType = SceneId::NONE;
    // Only for who may join
    std::string mapPreviewJPG_Bytes;
    std::string mapDescProto_Bytes;  ///< a Proto_EGM_FileDesc
    std::string mapAuthorName;
    template <class Wire>
    void Serialize(Wire& wire) {
        wire(isValid, isCanJoin, nowSceneType, mapPreviewJPG_Bytes, mapDescProto_Bytes, mapAuthorName);
    }
};

/// The first thing that a guest asks: whether it may come in, and where the host is. The host remembers who is at the
/// other end of each connection; nobody is there twice.
class LanJoinCheck : public Service<LanJoinCheck>, public Trackable {
  public:
    using Answer = NetMsg_JoinCheck_ServerRespond;

    LanJoinCheck();

    /// As a guest: asks until the host can say it. Nothing when the host has gone or can't within so many real seconds.
    Routine<std::optional<Answer>> AskHost(float patience);
    /// Goes where the host is. False, and logged, when one can't play there.
    static bool FollowHost(const Answer& answer);

    /// As the host: the account id of who may join through this connection, one's own for the local one; else empty.
    const std::string& PlayerOf(const NetConnection& connection) const;
    /// The account ids of those who belong to the running game and aren't connected.
    std::vector<std::string> MissingPlayers() const;

  private:
    struct Guest {
        Ref<NetConnection> connection;
        std::string playerId;
    };

    bool IsConnected(const std::string& playerId) const;
    void OnRequest(NetConnection& connection, const NetMsg_JoinCheck_ClientRequest& request);
    void OnRespond(const Answer& answer) { answer_ = answer; }
    bool Admit(NetConnection& connection, const std::string& playerId);

    std::vector<Guest> guests_;
    std::optional<Answer> answer_;  ///< to the latest question
};

}  // namespace fg
