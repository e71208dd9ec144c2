#pragma once
#include <memory>
#include <vector>

#include "world/objects/OSOComponent.h"
#include "world/units/minds/Minds.h"

namespace fg {

/// The mind of a unit: does the most important thing that can be done now. What runs is only replaced by something more
/// important, and only between two strikes. On the peer that decides for the unit.
class OSO_CP_UnitAI final : public OSOComponent {
  public:
    /// Begins anew as another kind.
    void SetAIType(MindType type);
    MindType AIType() const { return type_; }

    /// While something else moves or plays the unit: a hero's skill, a push. It stands from now on. Each needs its
    /// Resume.
    void Pause();
    void Resume() { --pauses_; }

    /// For those who look on: what it does now; null when it does nothing.
    const UnitAIBehaviour* Current() const { return current_; }

    void OnBegin(const OSOInitContext& context) override;
    void OnDead(DeadReason reason) override;
    void OnEnd() override { Drop(); }
    void OnTick() override;
    float TickInterval() const override { return 0.1f; }
    std::string SaveKey() const override { return "s2"; }
    std::string SaveData() const override;

  private:
    void Choose();
    void Drop();
    void Halt();

    MindType type_ = MindType::Wild;
    Unit_AI_ShareData* unit_ = nullptr;
    std::vector<std::unique_ptr<UnitAIBehaviour>> behaviours_;
    UnitAIBehaviour* current_ = nullptr;
    int pauses_ = 0;
};

}  // namespace fg
