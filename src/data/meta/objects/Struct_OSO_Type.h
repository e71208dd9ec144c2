#pragma once
#include <string>

#include "core/Common.h"

namespace fg {

enum class BuildType { None = 0, Env = 1, Goblin = 2, Economy = 3, Tower = 10, Trap = 11, Barrack = 12, Summon = 13 };

enum class Enum_AttackType { None = 0, Close = 1, Range = 2, Magic = 3 };

enum class Enum_UnitType { Normal, Boss, Hero, Train };

/// What a hit is made of; upgrades of attack count for one of them.
enum class AttackKind { None = 0, Element = 1, Gun = 2, Punch = 3, Chaos = 4, Hero = 5 };

/// What it falls upon; upgrades of defence count for one of them.
enum class ArmourKind {
    None = 100,
    Undead = 101,
    Machine = 102,
    Creature = 103,
    Boss = 104,
    Hero = 105,
    Building = 106
};

struct Struct_OSO_Type_BuildInfo {
    BuildType type = BuildType::None;

    bool operator==(const Struct_OSO_Type_BuildInfo&) const = default;
};

struct Struct_OSO_Type_UnitInfo {
    std::string metaID;
    Enum_AttackType attack = Enum_AttackType::None;
    Enum_UnitType unitType = Enum_UnitType::Normal;
    int rvoLayer = 0;  ///< units give way to those on their own layer
    bool isFlyUnit = false;
    bool isUndead = false;

    bool operator==(const Struct_OSO_Type_UnitInfo&) const = default;
    bool IsBoss() const { return unitType == Enum_UnitType::Boss; }
    bool IsHero() const { return unitType == Enum_UnitType::Hero; }
    /// Some flyers keep to the paths on the ground.
    bool IsUseGroundNav() const { return !isFlyUnit || metaID.ends_with("_NavGround"); }
};

/// What a scene object is, as far as fighting and building ask.
struct Struct_OSO_Type {
    enum class Category { Unit, Build };

    Category category = Category::Unit;
    Struct_OSO_Type_BuildInfo buildInfo;
    Struct_OSO_Type_UnitInfo unitInfo;
    bool isCanAttackFlyUnit = false;
    AttackKind attackType = AttackKind::None;
    ArmourKind defenceType = ArmourKind::None;

    bool operator==(const Struct_OSO_Type&) const = default;
    BuildType Quick_BuildType() const { return buildInfo.type; }
};

}  // namespace fg
