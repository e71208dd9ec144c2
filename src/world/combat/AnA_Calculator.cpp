#include "world/combat/AnA_Calculator.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace fg {
namespace {

constexpr float kOfDamage = 0.06f, kOfForce = 0.12f;

/// `gap` levels by which the target is ahead; each takes about the share `k`.
float Reduced(float value, float gap, float k) {
    return value - std::ceil(gap * k * value / (gap * k + 1));
}

/// Whole numbers: never below 0, and up to twice the value for an attacker who is far ahead.
float Scale(float value, float gap, float k) {
    constexpr float kLead = 0.94f;
    if (gap == 0) return value;
    return std::max(gap > 0 ? Reduced(value, gap, k) : std::ceil((2 - std::pow(kLead, -gap)) * value), 0.0f);
}

int ScaleWhole(int value, float gap) {
    if (gap == 0) return value;
    const double scaled = Scale(static_cast<float>(value), gap, kOfDamage);
    return static_cast<int>(std::min<double>(scaled, std::numeric_limits<int>::max()));
}

}  // namespace

int AnA_Calculator::ScaleHitDamage(int damage, AttackKind kind, float attackLevel, float defenceLevel) {
    return kind == AttackKind::None ? damage : ScaleWhole(damage, defenceLevel - attackLevel);
}

int AnA_Calculator::ScaleBuffDamage(int value, float attackLevel, float defenceLevel) {
    return ScaleWhole(value, defenceLevel - attackLevel);
}

int AnA_Calculator::ScaleRockDamage(int value, float levelA, float levelB) {
    return ScaleWhole(value, levelA - levelB);
}

float AnA_Calculator::ScaleForce(float force, float attackLevel, float defenceLevel) {
    return Scale(force, defenceLevel - attackLevel, kOfForce);
}

float AnA_Calculator::ScaleHookForce(float force, float attackLevel, float defenceLevel) {
    constexpr float kPerLevelAhead = 0.38f, kMost = 7;
    const float gap = defenceLevel - attackLevel;
    if (gap == 0) return force;
    return std::clamp(gap > 0 ? Reduced(force, gap, kOfForce) : force - gap * kPerLevelAhead, 0.0f, kMost);
}

}  // namespace fg
