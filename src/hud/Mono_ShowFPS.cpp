#include "core/Common.h"
#include "engine/app/Engine.h"
#include "engine/frame/Clock.h"
#include "engine/objects/ComponentType.h"
#include "engine/ui/text/Text.h"
#include "services/SettingsStore.h"

namespace fg {
namespace {

constexpr float kInterval = 0.2f;  // seconds
constexpr int kUnlimited = 120;    // frames a second that it aims at where nothing limits them

/// How near it comes to what the program aims at.
Color ColorOf(float share) {
    if (share > 0.7f) return {0, 1, 0, 1};
    return share > 0.45f ? Color{1, 0.92f, 0.016f, 1} : Color{1, 0, 0, 1};
}

}  // namespace

/// On a text: how many frames are shown in a second, while the player's settings ask for that.
class Mono_ShowFPS final : public Component {
  public:
    void OnStart() override { text_ = GetNode().Get<Text>(); }

    void OnUpdate() override {
        bool isWanted = SettingsStore::Get().renderSetting.isshowfps();
        text_->SetEnabled(isWanted);
        elapsed_ = isWanted ? elapsed_ + Clock::Get().RealDelta() : 0;
        frames_ = isWanted ? frames_ + 1 : 0;
        if (elapsed_ < kInterval) return;

        const int rate = static_cast<int>(static_cast<float>(frames_) / elapsed_);
        const int limit = Engine::Get().FrameLimit();
        text_->SetText(fmt::format("{}FPS", rate));
        text_->SetColor(ColorOf(static_cast<float>(rate) / static_cast<float>(limit ? limit : kUnlimited)));
        elapsed_ = 0;
        frames_ = 0;
    }

  private:
    Text* text_ = nullptr;
    float elapsed_ = 0;  ///< since it was last written
    int frames_ = 0;
};
REGISTER_COMPONENT(Mono_ShowFPS);

}  // namespace fg
