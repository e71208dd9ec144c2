#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/frame/Routine.h"
#include "ui/scene/SceneFlowState.h"

namespace engine {
class NetConnection;
}

namespace fg {

struct NetMsg_JoinCheck_ClientRequest {
    std::string playerUID;  ///< only for games that know no keys
    std::string seatKey;    ///< AccountStore::SeatKey; empty as long as the host's tag isn't known
    template <class Wire>
    void Serialize(Wire& wire) {
        wire(playerUID, seatKey);
    }
};

struct NetMsg_JoinCheck_ServerRespond {
    bool isValid = false;  ///< else the host can be asked again: it is between two scenes, or misses the key
    std::string hostTag;
    bool isCanJoin = false;
    SceneId nowSceneType = SceneId::NONE;
    // Only for whoever may join
    std::string playerUID;  ///< what the host calls him
    std::string mapPreviewJPG_Bytes;
    std::string mapDescProto_Bytes;  ///< a Proto_EGM_FileDesc
    std::string mapAuthorName;
    template <class Wire>
    void Serialize(Wire& wire) {
        wire(isValid, hostTag, isCanJoin, nowSceneType, playerUID, mapPreviewJPG_Bytes, mapDescProto_Bytes,
             mapAuthorName);
    }
};

/// The first thing that a guest asks: whether it may come in, and where the host is. Before that the host hears nothing
/// else. It remembers who is at the other end of each connection; nobody is there twice. Guests are known by the key of
/// their seat, from which the host makes their id: ids are known to all who have played together.
class LanJoinCheck : public Service<LanJoinCheck>, public Trackable {
  public:
    using Answer = NetMsg_JoinCheck_ServerRespond;

    LanJoinCheck();

    /// As a guest: asks until the host can say it. Nothing when the host has gone or can't within so many real seconds.
    Routine<std::optional<Answer>> AskHost(float patience);
    /// Goes where the host is. False, and logged, when one can't play there.
    static bool FollowHost(const Answer& answer);

    /// As the host: the player id of whoever may join through this connection, one's own for the local one; else empty.
    std::string PlayerOf(const NetConnection& connection) const;
    /// What the player showed when they came in.
    std::string SeatKeyOf(const std::string& playerId) const;
    /// The player ids of those who belong to the running game and aren't connected.
    std::vector<std::string> MissingPlayers() const;

  private:
    struct Guest {
        Ref<NetConnection> connection;
        std::string playerId;
        std::string seatKey;
    };

    bool IsConnected(const std::string& playerId) const;
    /// Whether the player is still there through another connection that has fallen silent. That one ends soon.
    bool IsReplacingSilent(const NetConnection& connection, const std::string& playerId);
    void OnRequest(NetConnection& connection, const NetMsg_JoinCheck_ClientRequest& request);
    void OnRespond(const Answer& answer) { answer_ = answer; }
    bool Admit(NetConnection& connection, const NetMsg_JoinCheck_ClientRequest& request);

    std::vector<Guest> guests_;
    std::optional<Answer> answer_;  ///< to the latest question
};

}  // namespace fg
