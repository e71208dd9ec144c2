#pragma once
#include <memory>
#include <string>
#include <vector>

#include "world/combat/DamageTarget.h"
#include "world/combat/buffs/Buff.h"
#include "world/units/DarkAgentSystem.h"

namespace fg {

class ActorAnimation;
class StatusFx_Cp;

/// The buffs of one object, and what they do to it together. On the peer that decides for the object.
class BuffManager_Cp final : public OSOComponent, public IOnBeatenListener, public IKeepsAwake {
  public:
    /// Gives or renews a buff; `source` is who it comes from, maybe the object itself.
    void AddBuff(const OSOHost& source, const std::string& buffMetaID);
    /// One of its own that works for another object.
    void AddBuffWithTarget(const std::string& buffMetaID, uint32_t targetUniqueID);

    void OnBegin(const OSOInitContext& context) override;
    void OnBeaten(const HitInfo& hit) override;
    void OnDead(DeadReason reason) override;
    /// Their time goes on in the dark, too.
    bool KeepsAwake() const override { return !buffs_.empty(); }
    float TickInterval() const override { return isIdle_ ? kNever : 0; }
    void OnTick() override;

    std::string SaveKey() const override { return "s1"; }
    std::string SaveData() const override;

  private:
    struct Held {
        std::string kind;
        std::unique_ptr<Buff> buff;
    };

    Buff* Find(const std::string& kind) const;
    Buff* Hold(const std::string& kind);
    void Apply();

    std::vector<Held> buffs_;  ///< in the order in which they came
    BuffEffectSum sum_;
    ActorAnimation* animation_ = nullptr;  ///< of a unit; towers have their own pace
    StatusFx_Cp* marks_ = nullptr;
    bool isIdle_ = true;
    bool hasBegun_ = false;
};

}  // namespace fg
