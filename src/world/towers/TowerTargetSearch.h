#pragma once
#include "world/combat/TargetQuery.h"

namespace engine {
class Node;
}

namespace fg {

class OSOHost;
class OSO_CP_AttackProperty;

/// The one at whom a tower shoots: the first that a search gives, and then him alone, as long as he can be attacked and
/// reached.
class TowerTargetSearch {
  public:
    static constexpr float kInterval = 0.7f;  ///< seconds between two searches

    void Init(const OSOHost& tower, const OSO_CP_AttackProperty& property);

    /// Null when there is none any more; never searches.
    DamageTarget* GetValidTarget();
    /// Searches for a new one when there is none, at most once an interval.
    DamageTarget* GetTargetElseSearch(float interval = kInterval);
    void SearchNow();
    void Choose(DamageTarget& target) { target_ = &target; }
    void ClearTarget() { target_ = nullptr; }

    /// Around which it searches: that of its part PH_DetectCenter, else the tower's own.
    Vec3 Centre() const;
    /// Whom the tower may attack now.
    TargetFilter Filter() const;

  private:
    const OSOHost* tower_ = nullptr;
    const OSO_CP_AttackProperty* property_ = nullptr;
    const Node* centre_ = nullptr;
    Ref<DamageTarget> target_;
    double lastSearch_ = 0;  ///< game time; a bit ahead, so that towers that were built together don't search together
};

}  // namespace fg
