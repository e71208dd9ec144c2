#include "lobby/LanHostInfo.h"

#include "core/FGCommonUtil.h"
#include "core/scene/SceneFlowState.h"
#include "engine/base/StringHash.h"
#include "engine/net/LanDiscovery.h"
#include "engine/net/Wire.h"
#include "engine/ui/text/Texts.h"
#include "services/AccountStore.h"
#include "services/maps/MapProjectRecord.h"

namespace fg {
namespace {

struct Advertised {
    std::string hostName, mapName;
    std::vector<int32_t> players;  // hashes: their ids would let others pass for them
    template <class Wire>
    void Serialize(Wire& wire) {
        wire(hostName, mapName, players);
    }
};

}  // namespace

std::string LanHostInfo::ToText() const {
    return hostName.empty() ? fmt::format("{}:{}", host, port) : hostName;
}

std::string LanHostInfo::InText(const std::string& key) const {
    return Texts::Fill(Texts::Get().Find(key), "#Host#", ToText());
}

std::string LanHostInfo::Advertisement(const std::vector<std::string>& players) {
    const auto& map = SceneFlowState::Get().enterArgs.mapProject;
    Advertised advertised{.hostName = FGCommonUtil::ShortName(AccountStore::Get().NickName()),
                          .mapName = map ? FGCommonUtil::ShortName(map->desc.name()) : ""};
    for (const std::string& player : players) advertised.players.push_back(StringHash(player));
    WireWriter writer;
    writer(advertised);
    return writer.Take();
}

LanHostInfo LanHostInfo::FromAnswer(const LanHost& answer) {
    Advertised advertised;
    if (!ReadWire(answer.info, advertised)) return {};
    MapProjectRecord map;
    map.desc.set_name(FGCommonUtil::ShortName(advertised.mapName));
    const std::vector<int32_t>& players = advertised.players;
    const bool isForUs =
        players.empty() || std::ranges::find(players, StringHash(AccountStore::Get().PlayerId())) != players.end();
    return {.isFound = isForUs,
            .host = answer.address,
            .port = answer.port,
            .hostName = FGCommonUtil::ShortName(advertised.hostName),
            .mapName = map.DisplayName()};  // in the language of this device
}

}  // namespace fg
