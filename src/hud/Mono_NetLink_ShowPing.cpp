#include "core/Common.h"
#include "engine/net/Net.h"
#include "engine/objects/ComponentType.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "ui/scene/SceneFlowState.h"

namespace fg {
namespace {

Color ColorOf(int milliseconds) {
    if (milliseconds <= 80) return {0, 1, 0, 1};
    return milliseconds <= 150 ? Color{1, 0.92f, 0.016f, 1} : Color{1, 0, 0, 1};
}

}  // namespace

/// On a text: how long a guest's words take to the host and back. Like the bars it is out of the way while something is
/// placed or told; but that nothing comes from the host any more must always be known. The host has none.
class Mono_NetLink_ShowPing final : public Component {
  public:
    void OnStart() override {
        text_ = GetNode().Get<Text>();
        if (Net::Get().IsServer()) GetNode().Destroy();
    }

    void OnUpdate() override {
        constexpr float kLongestSilence = 2.5f;  // seconds
        const bool isSilent = Net::Get().Silence() > kLongestSilence;
        text_->SetEnabled(isSilent || SceneFlowState::Get().notifyFlags.IsAllClear());
        const int milliseconds = isSilent ? kSilence : static_cast<int>(std::lrint(Net::Get().RoundTrip() * 1000));
        if (milliseconds == shown_) return;
        shown_ = milliseconds;
        text_->SetText(isSilent ? Texts::Get().Find("Hud/WaitingForHost") : std::to_string(milliseconds) + "ms");
        text_->SetColor(ColorOf(milliseconds));
    }

  private:
    static constexpr int kSilence = std::numeric_limits<int>::max();

    Text* text_ = nullptr;
    int shown_ = -1;
};
REGISTER_COMPONENT(Mono_NetLink_ShowPing);

}  // namespace fg
