#include "engine/frame/Delays.h"
#include "world/combat/DeathEffect.h"
#include "world/combat/deaths/Remains.h"
#include "world/objects/Ability.h"
#include "world/objects/OSOHost.h"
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
        ShowRemains(Host(), settings_.pieces);
        ShowRemains(Host(), settings_.ground);
        // In real time: who has pulled down a building while the game stands still builds another one in its place.
        Delays::Get().Call(kUntilGone, std::move(finished), TimeKind::Real);
    }

  private:
    const Settings settings_;
};
REGISTER_ABILITY(DeadEffect_Piece);

}  // namespace fg
