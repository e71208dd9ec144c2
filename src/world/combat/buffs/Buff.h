#pragma once
#include <string>

#include "core/Kinds.h"
#include "world/combat/buffs/BuffEffectSum.h"
#include "world/objects/DeadReason.h"

class Proto_OSO_CP_Save_Buff_Each;

namespace fg {

class OSOHost;

/// A buff's numbers in the design tables, as they count for the object that it comes from.
struct BuffValues {
    float value = 0;
    float gap = 0;       ///< seconds between two actions
    float duration = 0;  ///< seconds
    int priority = 0;
    std::string uses;  ///< what it passes on: another buff, or units

    static BuffValues Of(const std::string& buffMetaID, const OSOHost& source);
    /// Which kind it is; empty for none.
    static std::string KindOf(const std::string& buffMetaID, const OSOHost& source);
};

/// What lasts on somebody for a while: fire, cold, a curse. An object has one of each kind; another one of that kind
/// renews it, and takes over its numbers when it has the higher priority. Each kind is a .cpp of its own here:
///
///     class Buff_IceTower final : public Buff {
///         void Affect(BuffEffectSum& sum) override { sum.speedFactor -= Values().value; }
///     };
///     REGISTER_KIND(Buff, Buff_IceTower, "IceTower");
class Buff {
  public:
    virtual ~Buff() = default;

    /// For its manager, before anything else.
    void Bind(OSOHost& owner) { owner_ = &owner; }

    /// Whoever gives it to somebody is to blame if he dies.
    virtual bool IsHarmful() const { return false; }

    void Add(const OSOHost& source, BuffValues values);
    virtual void AddAgain(const OSOHost& source, BuffValues values);
    /// Adds to the sum what it does now; false when that was the last time.
    bool Tick(BuffEffectSum& sum);

    /// By a hit, not by a buff.
    virtual void OnOwnerKilled() {}
    /// Whom it works for, for the one kind that wants to know.
    virtual void SetTarget(uint32_t) {}

    /// Most are forgotten when the game is saved: false.
    virtual bool Save(Proto_OSO_CP_Save_Buff_Each&) const { return false; }
    virtual void Load(const Proto_OSO_CP_Save_Buff_Each&) {}

  protected:
    /// Every frame, as long as it lasts.
    virtual void Affect(BuffEffectSum&) {}
    /// At once, and then after each gap.
    virtual void Act(BuffEffectSum&) {}
    /// In its last tick.
    virtual void Finish() {}
    /// Whose numbers these become, at each Add.
    virtual void OnSource(const OSOHost&) {}
    /// Before they count: for kinds that treat some owners better than others.
    virtual void Adapt(BuffValues&, const OSOHost& /*source*/) const {}

    OSOHost& Owner() const { return *owner_; }
    bool IsOwnerBoss() const;
    const BuffValues& Values() const { return values_; }
    float SecondsLeft() const;
    void EndIn(float seconds);

  private:
    OSOHost* owner_ = nullptr;
    BuffValues values_;
    double finishAt_ = 0;
    double nextActAt_ = 0;
};

/// Takes life again and again.
class PeriodicDamageBuff : public Buff {
  public:
    bool IsHarmful() const final { return true; }

  protected:
    void Act(BuffEffectSum& sum) override;
    void Adapt(BuffValues& values, const OSOHost& source) const override;
};

/// How long somebody who was called stays; a save knows it too.
class CountdownBuff : public Buff {
  public:
    bool Save(Proto_OSO_CP_Save_Buff_Each& record) const override;
    void Load(const Proto_OSO_CP_Save_Buff_Each& record) override;

  protected:
    void Finish() override;
};

}  // namespace fg
