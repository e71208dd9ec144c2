#pragma once
#include "data/meta/objects/Struct_OSO_Type.h"

namespace fg {

/// What the gap between an attacker's level and his target's defence level makes of a hit. Only in the endless game has
/// anybody levels; elsewhere nothing changes.
struct AnA_Calculator {
    /// Hits without a kind stay as they are.
    static int ScaleHitDamage(int damage, AttackKind kind, float attackLevel, float defenceLevel);
    static int ScaleBuffDamage(int value, float attackLevel, float defenceLevel);
    static int ScaleRockDamage(int value, float levelA, float levelB);
    static float ScaleForce(float force, float attackLevel, float defenceLevel);
    /// At most 7.
    static float ScaleHookForce(float force, float attackLevel, float defenceLevel);
};

}  // namespace fg
