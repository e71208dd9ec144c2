#include "net/lan/LanJoinCheck.h"

#include "core/scene/SceneSwitcher.h"
#include "data/schema/MessageIO.h"
#include "engine/frame/Clock.h"
#include "engine/net/Net.h"
#include "play/session/Mono_GamePlay_GlobalData.h"
#include "services/AccountStore.h"
#include "services/maps/MapProjectRecord.h"

namespace fg {
namespace {

constexpr size_t kLongestId = 64;

// Real seconds
constexpr float kLookInterval = 0.1f;
constexpr float kAskInterval = 0.25f;

std::vector<std::string> PlayersOfGame() {
    std::vector<std::string> ids;
    const auto* game = Mono_GamePlay_GlobalData::Current();
    if (!game) return ids;
    for (const auto& [id, player] : game->syncDic_PlayerInfo) ids.push_back(id);
    return ids;
}

/// Into a game that runs, only those can come who belong to it.
bool IsOpenTo(const std::string& playerId) {
    const SceneId scene = SceneFlowState::Get().scene;
    if (scene == SceneId::LAN_GAME_ROOM) return true;
    const std::vector<std::string> players = PlayersOfGame();
    return scene == SceneId::RUNTIME && std::ranges::find(players, playerId) != players.end();
}

}  // namespace

LanJoinCheck::LanJoinCheck() {
    Net::Get().HandleOnServer<NetMsg_JoinCheck_ClientRequest>(this, &LanJoinCheck::OnRequest);
    Net::Get().HandleOnClient<Answer>(this, &LanJoinCheck::OnRespond);
}

// --- The host

void LanJoinCheck::OnRequest(NetConnection& connection, const NetMsg_JoinCheck_ClientRequest& request) {
    const SceneFlowState& flow = SceneFlowState::Get();
    const SceneEnterArgs& args = flow.enterArgs;
    Answer answer{.isValid = flow.isSceneReady && flow.scene != SceneId::NONE, .nowSceneType = flow.scene};
    answer.isCanJoin = answer.isValid && args.mapProject && Admit(connection, request.playerUID);
    if (answer.isCanJoin) {
        Proto_EGM_FileDesc desc = args.mapProject->desc;
        answer.mapDescProto_Bytes = WriteMessage(desc);
        answer.mapPreviewJPG_Bytes = args.previewImage;
        answer.mapAuthorName = args.authorName;
    }
    Net::Get().SendTo(connection, answer);
}

bool LanJoinCheck::Admit(NetConnection& connection, const std::string& playerId) {
    if (playerId.empty() || playerId.size() > kLongestId || !IsOpenTo(playerId)) return false;
    const std::string& known = PlayerOf(connection);
    if (!known.empty()) return known == playerId;
    if (IsConnected(playerId)) return false;
    std::erase_if(guests_, [](const Guest& guest) { return !guest.connection; });
    guests_.push_back({&connection, playerId});
    return true;
}

bool LanJoinCheck::IsConnected(const std::string& playerId) const {
    return playerId == AccountStore::Get().AccountId() || std::ranges::any_of(guests_, [&](const Guest& guest) {
               return guest.connection && guest.playerId == playerId;
           });
}

std::vector<std::string> LanJoinCheck::MissingPlayers() const {
    if (SceneFlowState::Get().scene != SceneId::RUNTIME) return {};
    std::vector<std::string> players = PlayersOfGame();
    std::erase_if(players, [this](const std::string& id) { return IsConnected(id); });
    return players;
}

const std::string& LanJoinCheck::PlayerOf(const NetConnection& connection) const {
    static const std::string kNobody;
    if (connection.IsLocal()) return AccountStore::Get().AccountId();
    auto guest = std::ranges::find_if(guests_, [&](const Guest& each) { return each.connection == &connection; });
    return guest == guests_.end() ? kNobody : guest->playerId;
}

// --- The guest

Routine<std::optional<LanJoinCheck::Answer>> LanJoinCheck::AskHost(float patience) {
    Net& net = Net::Get();
    const double end = Clock::Get().RealNow() + patience;
    const auto canWait = [&] { return net.IsConnected() && Clock::Get().RealNow() < end; };
    while (canWait()) {
        answer_.reset();
        net.SendToServer(NetMsg_JoinCheck_ClientRequest{AccountStore::Get().AccountId()});
        while (!answer_ && canWait()) co_await RealSeconds(kLookInterval);
        if (answer_ && answer_->isValid) co_return answer_;
        co_await RealSeconds(kAskInterval);
    }
    co_return std::nullopt;
}

bool LanJoinCheck::FollowHost(const Answer& answer) {
    auto map = std::make_shared<MapProjectRecord>();
    if (!answer.isCanJoin || !ReadMessage(answer.mapDescProto_Bytes, map->desc, "map of the host")) return false;
    SceneEnterArgs args{.mapProject = std::move(map),
                        .mode = EnterMode::LAN_GAME,
                        .previewImage = answer.mapPreviewJPG_Bytes,
                        .authorName = answer.mapAuthorName};
    switch (answer.nowSceneType) {
        case SceneId::RUNTIME:
            SceneSwitcher::Get().GoToGamePlay(std::move(args), false);
            return true;
        case SceneId::LAN_GAME_ROOM:
            SceneSwitcher::Get().GoToLanRoom(std::move(args));
            return true;
        default:
            Log::Error("Error_26175: {}", static_cast<int>(answer.nowSceneType));
            return false;
    }
}

}  // namespace fg
