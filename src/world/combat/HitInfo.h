#pragma once
#include <array>

#include "core/Name.h"
#include "data/meta/objects/Struct_OSO_Type.h"
#include "world/influence/Side.h"

class Proto_GamePlay_HitInfo;

namespace fg {

/// What one strike, shot or blast does to whom it meets. A plain value: everybody who is hit gets a copy of his own, so
/// that what scales it for one doesn't reach the next. AttackProperty makes them, DamageTarget takes them.
struct HitInfo {
    int type = 0;
    int damage = 0;
    uint32_t attackerUniqueID = 0;  ///< 0: no object attacks
    Name attackerInfluenceID;
    bool isCanAttackFlyUnit = false;
    AttackKind attackType = AttackKind::None;  ///< None: the damage isn't scaled by levels
    float attackLevel = 0;
    Name carryBuffMetaID;  ///< that whoever is hit gets; empty for none

    int hateValue = 0;
    Name bornTargetMetaID;           ///< what rises from whom it kills
    Name bornTargetCarryBuffMetaID;  ///< … and the buff that this one begins with
    std::array<float, 3> ext{};      ///< what they mean is up to the kind of projectile or skill
    std::array<Name, 4> extTexts{};  ///< these too

    Side AttackerSide() const;  ///< kNoSide when no faction attacks
    /// A friend heals him: he isn't beaten.
    bool IsHelpFor(Side side) const;

    Proto_GamePlay_HitInfo ToProto() const;
    static HitInfo FromProto(const Proto_GamePlay_HitInfo& message);
};

}  // namespace fg
