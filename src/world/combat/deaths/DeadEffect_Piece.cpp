#include "engine/frame/Delays.h"
#include "world/combat/DeathEffect.h"
#include "world/combat/deaths/Remains.h"
#include "world/objects/Ability.h"
#include "world/objects/OSOHost.h"
#include "world/objects/components/OSO_CP_Display.h"
#include "world/units/DarkAgentSystem.h"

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

    void Play(DeadReason reason, Callback<> finished) override {
        constexpr float kUntilGone = 1;
        PlayDeathSound(Host(), settings_.sound);
        if (auto* display = Host().TryGetComponent<OSO_CP_Display>()) display->Set(OSODisplayState::Unseen, true);
        ShowRemains(Host(), settings_.pieces);
        ShowRemains(Host(), settings_.ground);
        Delays::Get().Call(kUntilGone, std::move(finished), TimeOf(reason));
    }

  private:
    /// Real time, so that another one can be built in its place while the game stands still. But its scripts go on
    /// until it is gone, also after a talk.
    TimeKind TimeOf(DeadReason reason) const {
        bool hasMoreToDo = false;
        Host().ForEachComponent<IKeepsAwake>([&](const IKeepsAwake& one) { hasMoreToDo |= one.KeepsAwake(); });
        return hasMoreToDo && reason != DeadReason::Demolished ? TimeKind::Game : TimeKind::Real;
    }

    const Settings settings_;
};
REGISTER_ABILITY(DeadEffect_Piece);

}  // namespace fg
