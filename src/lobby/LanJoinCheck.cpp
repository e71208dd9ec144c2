/*
 * Decides on the host who may join, and leads a guest to where the host is. OnRequest answers with
 * the host's scene and, for those admitted, with the map and their player id; guests_ ties each
 * admitted connection to its player. AskHost first sends a request without a seat key, makes the
 * key from the hostTag in the answer and asks again. FollowHost then enters the scene that the
 * answer names.
 */
#include "lobby/LanJoinCheck.h"

#include "core/FGLog.h"
#include "data/meta/FGCommonUtil.h"
#include "data/schema/MessageIO.h"
#include "engine/frame/Clock.h"
#include "engine/net/Net.h"
#include "services/AccountStore.h"
#include "services/FromElsewhere.h"
#include "services/maps/MapProjectRecord.h"
#include "ui/scene/SceneSwitcher.h"
#include "world/influence/GamePlayers.h"

namespace fg {
namespace {

constexpr size_t kLongestId = 64;

// Real seconds
constexpr float kAskInterval = 0.25f;
constexpr float kLongestSilence = 3;  // until somebody may come in anew

bool IsSilent(const NetConnection& connection) {
    return connection.Silence() > kLongestSilence;
}

std::vector<std::string> PlayersOfGame() {
    std::vector<std::string> ids;
    const auto* game = GamePlayers::Current();
    if (!game) return ids;
    for (const auto& [id, player] : game->all) ids.push_back(id);
    return ids;
}

/// Who comes with this; empty when he can't come in. Into a game that runs, only those can who belong to it. Games that
/// were saved long ago know no keys.
std::string PlayerAsking(const NetMsg_JoinCheck_ClientRequest& request) {
    // The longer of the two decides: 65 bytes in either one are enough to turn the request away.
    if (std::max(request.playerUID.size(), request.seatKey.size()) > kLongestId) return {};
    const SceneId scene = SceneFlowState::Get().scene;
    if (scene == SceneId::LAN_GAME_ROOM) return AccountStore::PlayerIdOfSeat(request.seatKey);
    const auto* game = GamePlayers::Current();
    if (scene != SceneId::RUNTIME || !game) return {};
    for (const auto& [id, player] : game->all) {
        if (player.seatKey == request.seatKey) return id;
    }
    const PlayerVo* named = game->all.Find(request.playerUID);
    // The id alone is enough only for a player saved without a key; whoever has one must have
    // matched it in the loop above.
    return named && named->seatKey.empty() ? request.playerUID : "";
}

}  // namespace

LanJoinCheck::LanJoinCheck() {
    Net::Get().HandleOnServer<NetMsg_JoinCheck_ClientRequest>(this, &LanJoinCheck::OnRequest);
    Net::Get().SetDoorQuestion<NetMsg_JoinCheck_ClientRequest>();
    Net::Get().HandleOnClient<Answer>(this, &LanJoinCheck::OnRespond);
}

// --- The host

void LanJoinCheck::OnRequest(NetConnection& connection, const NetMsg_JoinCheck_ClientRequest& request) {
    const SceneFlowState& flow = SceneFlowState::Get();
    const SceneEnterArgs& args = flow.enterArgs;
    // A request without a seat key gets an answer that isn't valid but still carries the hostTag,
    // from which the guest makes its key.
    Answer answer{.isValid = flow.isSceneReady && flow.scene != SceneId::NONE && !request.seatKey.empty(),
                  .hostTag = AccountStore::Get().OwnHostTag(),
                  .nowSceneType = flow.scene};
    // When the same player's older connection has gone silent, it is cut and this request fails;
    // the guest's next one is judged without it. An empty id matches nobody, for Admit stores
    // none.
    if (answer.isValid && IsReplacingSilent(connection, PlayerAsking(request))) answer.isValid = false;
    // Admit stands last because it changes guests_: it runs only when the answer is valid and
    // there is a map to send.
    answer.isCanJoin = answer.isValid && args.mapProject && Admit(connection, request);
    if (answer.isCanJoin) {
        Proto_EGM_FileDesc desc = args.mapProject->desc;
        answer.playerUID = PlayerOf(connection);
        answer.mapDescProto_Bytes = WriteMessage(desc);
        if (flow.scene == SceneId::LAN_GAME_ROOM) answer.mapPreviewJPG_Bytes = args.previewImage;  // shown there alone
        answer.mapAuthorName = args.authorName;
    }
    Net::Get().SendTo(connection, answer);
}

bool LanJoinCheck::Admit(NetConnection& connection, const NetMsg_JoinCheck_ClientRequest& request) {
    const std::string playerId = PlayerAsking(request);
    if (playerId.empty()) return false;
    const std::string known = PlayerOf(connection);
    // A guest who asks again keeps the entry he has, and the same connection can't change to
    // another player.
    if (!known.empty()) return known == playerId;
    if (IsConnected(playerId) || !Net::Get().Admit(connection)) return false;
    // Drops the entries whose connection is gone, so that the list doesn't grow each time somebody
    // comes back.
    std::erase_if(guests_, [](const Guest& guest) { return !guest.connection; });
    guests_.push_back({&connection, playerId, request.seatKey});
    return true;
}

bool LanJoinCheck::IsReplacingSilent(const NetConnection& connection, const std::string& playerId) {
    const auto silent = std::ranges::find_if(guests_, [&](const Guest& guest) {
        return guest.connection && guest.connection != &connection && guest.playerId == playerId &&
               IsSilent(*guest.connection);
    });
    if (silent == guests_.end()) return false;
    Net::Get().Disconnect(*silent->connection);
    return true;
}

bool LanJoinCheck::IsConnected(const std::string& playerId) const {
    // The host's own player always counts as there. A guest whose connection has been silent for,
    // say, 3.5 seconds doesn't, so MissingPlayers names him again and his place can be taken anew.
    return playerId == AccountStore::Get().PlayerId() || std::ranges::any_of(guests_, [&](const Guest& guest) {
               return guest.connection && guest.playerId == playerId && !IsSilent(*guest.connection);
           });
}

std::string LanJoinCheck::SeatKeyOf(const std::string& playerId) const {
    auto guest =
        std::ranges::find_if(guests_, [&](const Guest& each) { return each.connection && each.playerId == playerId; });
    return guest == guests_.end() ? "" : guest->seatKey;
}

std::vector<std::string> LanJoinCheck::MissingPlayers() const {
    if (SceneFlowState::Get().scene != SceneId::RUNTIME) return {};
    std::vector<std::string> players = PlayersOfGame();
    std::erase_if(players, [this](const std::string& id) { return IsConnected(id); });
    return players;
}

std::string LanJoinCheck::PlayerOf(const NetConnection& connection) const {
    // The host's own connection has no entry in guests_, so its id comes from the account.
    if (connection.IsLocal()) return AccountStore::Get().PlayerId();
    auto guest = std::ranges::find_if(guests_, [&](const Guest& each) { return each.connection == &connection; });
    return guest == guests_.end() ? "" : guest->playerId;
}

// --- The guest

Routine<std::optional<LanJoinCheck::Answer>> LanJoinCheck::AskHost(float patience) {
    Net& net = Net::Get();
    const double end = Clock::Get().RealNow() + patience;
    const auto canWait = [&] { return net.IsConnected() && Clock::Get().RealNow() < end; };
    const AccountStore& account = AccountStore::Get();
    std::string seatKey;
    while (canWait()) {
        // Emptied before sending, so that what an earlier round left isn't taken for the reply.
        answer_.reset();
        net.SendToServer(NetMsg_JoinCheck_ClientRequest{AccountStore::PlayerIdOf(account.AccountId()), seatKey});
        while (!answer_ && canWait()) co_await NextFrame();
        // Valid doesn't mean admitted: a refusal is returned too, and callers have to look at
        // isCanJoin.
        if (answer_ && answer_->isValid) co_return answer_;
        // Tells whether the request just sent carried a key. The round without one is followed at
        // once by the next; later rounds pause for 0.25 seconds.
        const bool isIntroduced = !seatKey.empty();
        if (answer_) seatKey = account.SeatKey(answer_->hostTag);
        if (isIntroduced) co_await RealSeconds(kAskInterval);
    }
    co_return std::nullopt;
}

bool LanJoinCheck::FollowHost(const Answer& answer) {
    auto map = std::make_shared<MapProjectRecord>();
    // Checked before anything changes, so a refusal or an unreadable map leaves the guest's id as
    // it was.
    if (!answer.isCanJoin || !ReadMessage(answer.mapDescProto_Bytes, map->desc, "map of the host")) return false;
    AccountStore::Get().SetIdAsGuest(answer.playerUID);
    map->desc.set_name(FGCommonUtil::ShortName(map->desc.name()));
    map->desc.set_desc(Shortened(map->desc.desc(), kLongestText));
    SceneEnterArgs args{.mapProject = std::move(map),
                        .mode = EnterMode::LAN_GAME,
                        .previewImage = answer.mapPreviewJPG_Bytes,
                        .authorName = FGCommonUtil::ShortName(answer.mapAuthorName)};
    switch (answer.nowSceneType) {
        case SceneId::RUNTIME:
            SceneSwitcher::Get().GoToGamePlay(std::move(args), false);
            return true;
        case SceneId::LAN_GAME_ROOM:
            SceneSwitcher::Get().GoToLanRoom(std::move(args));
            return true;
        default:
            FGLog::LogError("Error_26175: {}", static_cast<int>(answer.nowSceneType));
            return false;
    }
}

}  // namespace fg
