/*
 * Blends colours and converts between Euler angles in degrees, quaternions and directions.
 * FromEuler and ToEuler rely on the same order, yaw * pitch * roll, so a change of order in one
 * breaks the other. LookRotation builds on FromEuler, and the angles from ToEuler end in
 * WrapDegrees.
 */
#include "engine/base/Math.h"

#include <cmath>

namespace engine {

Color Mix(const Color& from, const Color& to, float share) {
    Vec4 mixed = glm::mix(Vec4(from.r, from.g, from.b, from.a), Vec4(to.r, to.g, to.b, to.a), share);
    return {mixed.r, mixed.g, mixed.b, mixed.a};
}

double WrapDegrees(double degrees) {
    double wrapped = std::fmod(degrees, 360.0);
    if (wrapped < 0) wrapped += 360.0;
    // fmod keeps the sign, so -90 has become 270 by now. A tiny negative angle plus 360 can round
    // to exactly 360, which must give 0.
    return wrapped >= 360.0 ? 0.0 : wrapped;
}

Quat FromEuler(Vec3 degrees) {
    Vec3 half = degrees * (kDegrees * 0.5f);
    Quat pitch(std::cos(half.x), std::sin(half.x), 0, 0);
    Quat yaw(std::cos(half.y), 0, std::sin(half.y), 0);
    Quat roll(std::cos(half.z), 0, 0, std::sin(half.z));
    return yaw * pitch * roll;
}

namespace {

float SnapDegrees(float degrees) {
    float whole = std::round(degrees);
    if (std::abs(degrees - whole) < 0.001f) degrees = whole;
    return static_cast<float>(WrapDegrees(degrees));
}

}  // namespace

Vec3 ToEuler(const Quat& rotation) {
    glm::mat3 m = glm::mat3_cast(rotation);
    // With R = yaw * pitch * roll, the forward column is (sin yaw cos pitch, -sin pitch, cos yaw cos pitch).
    float sinPitch = glm::clamp(-m[2].y, -1.0f, 1.0f);
    float pitch = std::asin(sinPitch);
    float yaw, roll;
    if (std::abs(sinPitch) < 0.99999f) {
        yaw = std::atan2(m[2].x, m[2].z);
        roll = std::atan2(m[0].y, m[1].y);
    } else {
        // Straight up or down, yaw and roll turn about the same axis, so roll is set to 0 and the
        // whole turn is read as yaw from the first column.
        yaw = std::atan2(-m[0].z, m[0].x);
        roll = 0;
    }
    return {SnapDegrees(pitch / kDegrees), SnapDegrees(yaw / kDegrees), SnapDegrees(roll / kDegrees)};
}

Quat LookRotation(Vec3 direction) {
    Vec3 forward = SafeNormalize(direction);
    if (forward == Vec3(0)) return Quat(1, 0, 0, 0);
    float yaw = std::atan2(forward.x, forward.z);
    float pitch = -std::asin(glm::clamp(forward.y, -1.0f, 1.0f));
    return FromEuler(Vec3(pitch, yaw, 0) / kDegrees);
}

Vec3 SafeNormalize(Vec3 vector) {
    float length = glm::length(vector);
    return length <= 0.00001f ? Vec3(0) : vector / length;
}

}  // namespace engine
