#include "play/session/ServerPlayerRegistry.h"

#include "core/FGLog.h"
#include "engine/net/NetSession.h"
#include "engine/objects/Templates.h"
#include "lobby/LanJoinCheck.h"
#include "play/session/Mono_GamePlay_Attendance.h"
#include "play/session/Mono_GamePlay_GlobalData.h"
#include "world/influence/GamePlayers.h"

namespace fg {

ServerPlayerRegistry::ServerPlayerRegistry(NetSession& session) : session_(session) {
    session.HandleOnServer<NetMsg_GamePlay_ClientRequest_JoinGame>(this, &ServerPlayerRegistry::OnRequest);
    session.HandleOnServer<NetMsg_GamePlay_ClientReport_Begun>(this, &ServerPlayerRegistry::OnBegun);
    session.onClientDisconnected.Add(this, &ServerPlayerRegistry::OnGone);
}

const std::string& ServerPlayerRegistry::GetPlayerUid(int connectionId) const {
    static const std::string kNobody;
    auto found = uids_.find(connectionId);
    if (found != uids_.end()) return found->second;
    FGLog::LogError("Error_79919: " + std::to_string(connectionId));
    return kNobody;
}

bool ServerPlayerRegistry::IsPresent(const std::string& uid) const {
    return std::any_of(uids_.begin(), uids_.end(),
                       [&](const auto& each) { return each.second == uid && session_.FindConnection(each.first); });
}

/// Connections can be counted against players: nobody else gets this far, and each player has one.
bool ServerPlayerRegistry::HaveAllBegun() const {
    const auto begun =
        std::ranges::count_if(session_.Connections(), [this](const auto& each) { return HasBegun(*each); });
    return begun == std::ssize(GamePlayers::Current()->all.Entries());
}

bool ServerPlayerRegistry::IsAnybodyLoading() const {
    return !std::ranges::all_of(session_.Connections(), [this](const auto& each) { return HasBegun(*each); });
}

void ServerPlayerRegistry::TellWhoIsLoading() const {
    auto& attendance = *Mono_GamePlay_GlobalData::Current()->GetNode().Get<Mono_GamePlay_Attendance>();
    for (const auto& connection : session_.Connections()) {
        if (HasBegun(*connection)) continue;
        attendance.Tell(LanJoinCheck::Get().PlayerOf(*connection), Mono_GamePlay_Attendance::News::Loading);
    }
}

/// The host himself begins with the first frame.
bool ServerPlayerRegistry::HasBegun(const NetConnection& connection) const {
    return connection.IsLocal() || begun_.contains(connection.Id());
}

void ServerPlayerRegistry::OnRequest(NetConnection& connection, const NetMsg_GamePlay_ClientRequest_JoinGame& request) {
    const auto* game = Mono_GamePlay_GlobalData::Current();
    if (!game || connection.Player()) return;
    const bool isSomebodyElse = LanJoinCheck::Exists() && LanJoinCheck::Get().PlayerOf(connection) != request.uid;
    if (isSomebodyElse || !GamePlayers::Current()->all.Has(request.uid) || IsPresent(request.uid)) {
        FGLog::LogError("nobody can come as {}, who is no player of this game or there already", request.uid);
        if (!connection.IsLocal()) session_.Disconnect(connection);
        return;
    }
    const bool isBack = std::ranges::any_of(uids_, [&](const auto& each) { return each.second == request.uid; });
    uids_[connection.Id()] = request.uid;
    if (isBack)
        game->GetNode().Get<Mono_GamePlay_Attendance>()->Tell(request.uid, Mono_GamePlay_Attendance::News::Back);
    if (Node* player = Instantiate("NetSync_GamePlay_DummyPlayer")) session_.SetPlayer(connection, *player);
}

void ServerPlayerRegistry::OnBegun(NetConnection& connection, const NetMsg_GamePlay_ClientReport_Begun&) {
    if (uids_.contains(connection.Id())) begun_.insert(connection.Id());  // else he means the game before this one
}

void ServerPlayerRegistry::OnGone(NetConnection& connection) {
    const auto* game = Mono_GamePlay_GlobalData::Current();
    const auto player = uids_.find(connection.Id());
    if (game && player != uids_.end())
        game->GetNode().Get<Mono_GamePlay_Attendance>()->Tell(player->second, Mono_GamePlay_Attendance::News::Left);
}

}  // namespace fg
