#include "engine/frame/Delays.h"
#include "world/combat/DeathEffect.h"
#include "world/combat/deaths/Remains.h"
#include "world/units/DarkAgentSystem.h"

namespace fg {

/// Bursts: in its place pieces fly about and lie on the ground for a while.
class DeadEffect_Piece final : public Ability, public IDeathEffect {
  public:
    using Settings = Remains;
    static void DescribeFields(SettingsOf<DeadEffect_Piece>& fields) { Remains::DescribeFields(fields); }
    explicit DeadEffect_Piece(const Remains& remains) : remains_(remains) {}

    void Play(DeadReason reason, Callback<> finished) override {
        constexpr float kUntilGone = 1;
        remains_.Replace(Host());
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

    const Remains remains_;
};
REGISTER_ABILITY(DeadEffect_Piece);

}  // namespace fg
