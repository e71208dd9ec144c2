#pragma once
#include <string>

#include "world/combat/DamageTarget.h"

class Proto_Unit_AI_Target_SaveInfo;

namespace fg {

class OSOHost;
class OSOHostRegistry;

/// What a unit is after: somebody who can be attacked, a place, or whichever hero a player has now.
class Unit_AI_Target {
  public:
    enum class Kind : int32_t { None = 0, Attackable = 1, Position = 2, Hero = 3 };

    void SetAttackable(DamageTarget* target);  ///< null clears it
    void SetPosition(Vec3 position);
    void SetHero(const std::string& playerID);
    void Clear() { *this = {}; }

    /// There is something to go for: one who has died, has changed sides or can't be attacked now doesn't count.
    bool IsValid() const;
    /// Only of a valid one.
    Vec3 GetPosition() const;
    /// Null unless somebody can be attacked.
    DamageTarget* Attackable() const { return kind_ == Kind::Attackable ? attackable_.Get() : nullptr; }

    /// Nothing for an empty one.
    bool ToSaveInfo(Proto_Unit_AI_Target_SaveInfo& saved) const;
    /// When all objects stand.
    static Unit_AI_Target FromSaveInfo(const Proto_Unit_AI_Target_SaveInfo& saved, const OSOHostRegistry& hosts);

    /// Whoever knows the players' heroes sets it: the one who is on the map now, or null.
    static inline OSOHost* (*findHero)(const std::string& playerID) = [](const std::string&) -> OSOHost* {
        return nullptr;
    };

  private:
    Kind kind_ = Kind::None;
    Ref<DamageTarget> attackable_;
    Side side_ = kNoSide;  // of whom can be attacked, when he was chosen
    Vec3 position_{0};
    std::string playerID_;
};

}  // namespace fg
