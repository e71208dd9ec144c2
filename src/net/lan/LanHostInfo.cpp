#include "net/lan/LanHostInfo.h"

#include "core/scene/SceneFlowState.h"
#include "engine/net/NetSession.h"
#include "engine/ui/text/Texts.h"
#include "services/AccountStore.h"
#include "services/MapProjectRecord.h"

namespace fg {
namespace {

constexpr size_t kLongestName = 150;  // bytes

struct Advertised {
    std::string hostName, mapName;
    std::vector<uint32_t> players;  // their ids would let others pass for them
    template <class Wire>
    void Serialize(Wire& wire) {
        wire(hostName, mapName, players);
    }
};

uint32_t MarkOf(const std::string& accountId) {
    return engine::detail::HashName(accountId);
}

/// Cuts no character in two.
std::string Shortened(std::string name) {
    if (name.size() <= kLongestName) return name;
    size_t end = kLongestName;
    while (end > 0 && (static_cast<uint8_t>(name[end]) & 0xC0) == 0x80) --end;
    return name.substr(0, end);
}

}  // namespace

std::string LanHostInfo::ToText() const {
    return hostName.empty() ? fmt::format("{}:{}", host, port) : hostName;
}

std::string LanHostInfo::InText(const std::string& key) const {
    constexpr std::string_view kPlace = "#Host#";
    std::string text = Texts::Get().Find(key);
    const size_t place = text.find(kPlace);
    return place == std::string::npos ? text : text.replace(place, kPlace.size(), ToText());
}

std::string LanHostInfo::Advertisement(const std::vector<std::string>& players) {
    const auto& map = SceneFlowState::Get().enterArgs.mapProject;
    Advertised advertised{.hostName = Shortened(AccountStore::Get().NickName()),
                          .mapName = map ? Shortened(map->DisplayName()) : ""};
    for (const std::string& player : players) advertised.players.push_back(MarkOf(player));
    WireWriter writer;
    writer(advertised);
    return writer.Take();
}

LanHostInfo LanHostInfo::FromAnswer(const LanHost& answer) {
    Advertised advertised;
    if (!ReadWire(answer.info, advertised)) return {};
    const std::vector<uint32_t>& players = advertised.players;
    const bool isForUs =
        players.empty() || std::ranges::find(players, MarkOf(AccountStore::Get().AccountId())) != players.end();
    return {.isFound = isForUs,
            .host = answer.address,
            .port = answer.port,
            .hostName = advertised.hostName,
            .mapName = advertised.mapName};
}

}  // namespace fg
