#include <fmt/format.h>

#include "core/Common.h"
#include "engine/net/LanDiscovery.h"
#include "engine/net/Net.h"
#include "engine/objects/ComponentType.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "lobby/LanAdvertiser.h"

namespace fg {

/// On a text: where the game on this device can be joined, for friends who don't find it by themselves; nothing when
/// nobody could.
class OwnAddress final : public Component {
  public:
    void OnStart() override {
        const std::string address = LanDiscovery::OwnAddress();
        GetNode().SetActive(LanAdvertiser::IsOpen() && !address.empty());
        GetNode().Get<Text>()->SetText(
            Texts::Fill(Texts::Get().Find("Lan/Address"), "{}", fmt::format("{}:{}", address, Net::Get().Port())));
    }
};
REGISTER_COMPONENT(OwnAddress);

}  // namespace fg
