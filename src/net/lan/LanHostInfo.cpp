#include "net/lan/LanHostInfo.h"

#include "core/scene/SceneFlowState.h"
#include "engine/net/LanDiscovery.h"
#include "engine/net/Wire.h"
#include "engine/ui/text/Texts.h"
#include "services/AccountStore.h"
#include "services/MapProjectRecord.h"

namespace fg {
namespace {

constexpr size_t kLongestName = 150;  // bytes

struct Advertised {
    std::string hostName, mapName;
    template <class Wire>
    void Serialize(Wire& wire) {
        wire(hostName, mapName);
    }
};

/// Cuts no character in two.
std::string Shortened(std::string name) {
    if (name.size() <= kLongestName) return name;
    size_t end = kLongestName;
    while (end > 0 && (static_cast<uint8_t>(name[end]) & 0xC0) == 0x80) --end;
    return name.substr(0, end);
}

}  // namespace

std::string LanHostInfo::ToText() const {
    return fmt::format("{}://{}:{}", transport == LanTransportType::TCP ? "TCP" : "KCP", host, port);
}

std::string LanHostInfo::InText(const std::string& key) const {
    constexpr std::string_view kPlace = "#Host#";
    std::string text = Texts::Get().Find(key);
    const size_t place = text.find(kPlace);
    return place == std::string::npos ? text : text.replace(place, kPlace.size(), ToText());
}

std::string LanHostInfo::Advertisement() {
    const auto& map = SceneFlowState::Get().enterArgs.mapProject;
    WireWriter writer;
    writer(Advertised{Shortened(AccountStore::Get().NickName()), map ? Shortened(map->DisplayName()) : ""});
    return writer.Take();
}

LanHostInfo LanHostInfo::FromAnswer(const LanHost& answer) {
    LanHostInfo host{.isFound = true, .host = answer.address, .port = answer.port};
    Advertised advertised;
    if (ReadWire(answer.info, advertised)) {
        host.hostName = advertised.hostName;
        host.mapName = advertised.mapName;
    }
    return host;
}

}  // namespace fg
