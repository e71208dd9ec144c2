#pragma once
#include <cstdint>

namespace fg {

/// What all buffs of an object do to it together in one tick. Whoever needs a factor asks OSOHost::Buffs() for it when
/// he needs it; nobody writes it into a base value, so nothing has to be put back.
struct BuffEffectSum {
    float speedFactor = 1;     ///< of walking and of animations
    float cooldownFactor = 1;  ///< of the time between two attacks
    float damageFactor = 1;
    int bloodDelta = 0;  ///< below 0 it hurts
    // A bit for each, see OSO_CP_Display and the marks that read them
    uint32_t topFxFlags = 0;
    uint32_t bodyFxFlags = 0;
    uint32_t materialFlags = 0;
    bool stopWorking = false;  ///< buildings
    bool stopAI = false;       ///< units
};

}  // namespace fg
