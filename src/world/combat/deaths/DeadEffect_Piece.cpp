#include "engine/frame/Delays.h"
#include "render/FxSpawner.h"
#include "world/combat/DeathEffect.h"
#include "world/combat/deaths/DeathSound.h"
#include "world/objects/Ability.h"
#include "world/objects/Mono_OSO_Container_Core.h"
#include "world/objects/components/OSO_CP_Display.h"

namespace fg {

/// Bursts: in its place pieces fly about and lie on the ground for a while.
class DeadEffect_Piece final : public Ability, public IDeathEffect {
  public:
    struct Settings {
        std::string pieces = "effects/Pieces";
        std::string ground;  ///< what is left in the middle for a moment: blood, dust
        std::string sound;   ///< of those whose family has none
    };
    static void DescribeFields(SettingsOf<DeadEffect_Piece>& fields) {
        fields.Add("pieces", &Settings::pieces);
        fields.Add("ground", &Settings::ground);
        fields.Add("sound", &Settings::sound);
    }
    explicit DeadEffect_Piece(const Settings& settings) : settings_(settings) {}

    void Play(DeadReason, Callback<> finished) override {
        constexpr float kUntilGone = 1;
        PlayDeathSound(Host(), settings_.sound);
        if (auto* display = Host().TryGetComponent<OSO_CP_Display>()) display->Set(OSODisplayState::Unseen, true);
        for (const std::string& effect : {settings_.pieces, settings_.ground}) {
            if (!effect.empty()) Show(effect);
        }
        Delays::Get().Call(kUntilGone, std::move(finished));
    }

  private:
    /// As wide as the object.
    void Show(const std::string& effect) const {
        constexpr float kUsual = 2;  // tiles
        const IVec2 size = Container().BuildSize();
        Node* shown = FxSpawner::SpawnAtNode(effect, Root());
        if (shown && size.x > 0) shown->SetLocalScale(Vec3(static_cast<float>(std::max(size.x, size.y)) / kUsual));
    }

    const Settings settings_;
};
REGISTER_ABILITY(DeadEffect_Piece);

}  // namespace fg
