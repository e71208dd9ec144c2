#pragma once
#include <cstdint>

namespace fg {

// What the buffs of an object make of its looks; peers and saves know the bits. OSO_CP_Display and the marks above
// objects show the first that they find.
namespace MaterialFlag {
enum : uint32_t { kFire = 1 << 1, kIce = 1 << 2, kPoison = 1 << 3 };
}
namespace BodyFxFlag {
enum : uint32_t {
    kFire = 1 << 1,
    kIce = 1 << 2,
    kHeal = 1 << 3,
    kPoison = 1 << 4,
    kDeathWither = 1 << 5,
    kDarkDragonFire = 1 << 6
};
}
namespace TopFxFlag {
enum : uint32_t { kCurse = 1 << 1, kDizzy = 1 << 2, kCooldown = 1 << 3 };
}

/// What all buffs of an object do to it together in one tick. Whoever needs a factor asks OSOHost::Buffs() for it when
/// he needs it; nobody writes it into a base value, so nothing has to be put back.
struct BuffEffectSum {
    float speedFactor = 1;     ///< of walking and of animations
    float cooldownFactor = 1;  ///< of the time between two attacks
    float damageFactor = 1;
    int bloodDelta = 0;          ///< below 0 it hurts
    uint32_t topFxFlags = 0;     ///< of TopFxFlag
    uint32_t bodyFxFlags = 0;    ///< of BodyFxFlag
    uint32_t materialFlags = 0;  ///< of MaterialFlag
    bool stopWorking = false;    ///< buildings
    bool stopAI = false;         ///< units
};

}  // namespace fg
