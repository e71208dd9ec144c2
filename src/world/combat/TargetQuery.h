#pragma once
#include "engine/physics/Physics.h"
#include "engine/physics/ShortList.h"
#include "world/combat/DamageTarget.h"

namespace fg {

/// Whom a query wants.
struct TargetFilter {
    enum class Relation { Anybody, Hostile, Ally };

    Side side = kNoSide;  ///< who asks; needed unless anybody will do
    Relation relation = Relation::Hostile;
    bool attackableOnly = true;  ///< leaves out what no usual attack may choose now; friends are always found
    bool flyers = true;
    bool undead = true;
    bool unitsOnly = false;
    bool woundedOnly = false;
    bool walls = true;
    bool trains = true;
    bool decoys = true;  ///< also those who are only there for whom they draw
    uint32_t exceptUniqueID = 0;

    bool Admits(const DamageTarget& target) const;
};

using TargetList = ShortList<DamageTarget*>;

/// The one place where towers, units, skills, projectiles and traps ask who is where. Heights don't count. What a query
/// found can be used until the end of the frame, also after somebody of it has died: the dead take no more hits.
/// Whoever keeps one longer keeps a Ref.
struct TargetQuery {
    /// All whose body reaches into the circle.
    static void InCircle(Vec3 center, float radius, const TargetFilter& filter, TargetList& found);
    /// The first that comes to mind, so that many who ask don't all choose the same one. Null when there is none.
    static DamageTarget* AnyInCircle(Vec3 center, float radius, const TargetFilter& filter);
    /// All whom something of this width meets between the points, nearest first; also those who stand so far behind the
    /// first and beyond the last one.
    static void OnWay(Vec3 from, Vec3 to, float width, const TargetFilter& filter, TargetList& found,
                      float beyond = 0.01f);
    /// The first under the ray whom the player sees, at most so far away; null when a friend stands before him.
    /// Friendly buildings don't count: the boxes round them are larger than what is seen.
    static DamageTarget* UnderRay(const Ray& ray, const TargetFilter& filter, float distance = Physics::kUnlimited);

    /// The first hostile wall between the point and the target; null when the way is free.
    static DamageTarget* WallInWay(Vec3 from, const DamageTarget& target, Side side);
    /// Hills and trees stand between the points.
    static bool IsLineBlocked(Vec3 from, Vec3 to);

    /// Each of them gets a copy of his own.
    static void HitAll(const TargetList& targets, const HitInfo& hit);
};

}  // namespace fg
