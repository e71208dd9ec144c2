#pragma once
#include <string>
#include <unordered_map>
#include <unordered_set>

#include "core/Common.h"
#include "engine/objects/Ref.h"

namespace engine {
class NetConnection;
class NetSession;
}  // namespace engine

namespace fg {

/// By which a peer asks to play along, before it is ready to hear of anything else.
struct NetMsg_GamePlay_ClientRequest_JoinGame {
    std::string uid;
    template <class Wire>
    void Serialize(Wire& wire) {
        wire(uid);
    }
};

/// By which a guest tells that the whole map stands before him: he sees and hears whatever comes now.
struct NetMsg_GamePlay_ClientReport_Begun {};

/// A manager of the host's game: knows who plays at the other end of each connection. Whoever isn't among the game's
/// players, or is there already, is sent away.
class ServerPlayerRegistry : public Trackable {
  public:
    explicit ServerPlayerRegistry(NetSession& session);

    /// Stays known when the player has left. Empty, and logged, when nobody has joined through that connection.
    const std::string& GetPlayerUid(int connectionId) const;
    /// Plays right now, or still puts the map together.
    bool IsPresent(const std::string& uid) const;
    /// Everybody who belongs to the game sees it.
    bool HaveAllBegun() const;
    /// Somebody is connected and doesn't see the game yet.
    bool IsAnybodyLoading() const;
    /// To all who are here.
    void TellWhoIsLoading() const;

  private:
    void OnRequest(NetConnection& connection, const NetMsg_GamePlay_ClientRequest_JoinGame& request);
    void OnBegun(NetConnection& connection, const NetMsg_GamePlay_ClientReport_Begun& report);
    void OnGone(NetConnection& connection);
    bool HasBegun(const NetConnection& connection) const;

    NetSession& session_;
    std::unordered_map<int, std::string> uids_;  // by connection
    std::unordered_set<int> begun_;              // connections
};

}  // namespace fg
