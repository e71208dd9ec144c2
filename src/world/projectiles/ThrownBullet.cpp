#include "world/projectiles/ThrownBullet.h"

#include "engine/objects/ComponentType.h"

namespace fg {

float ThrownBullet::Throw() {
    constexpr float kShortest = 1;
    const float distance = Distance();
    if (distance < kShortest) return 0;
    const float seconds = distance / moveSpeed_;
    Fly(Info().end, seconds, distance * highPerTile_);
    facing_ = GetNode().LocalRotation();
    turns_ = rotateSpeed_ > 0 ? std::ceil(seconds * rotateSpeed_ / 360) : 0;
    return seconds;
}

void ThrownBullet::OnFly(float part) {
    if (isAlwaysLookAtEnd_) return GetNode().LookAt(LegEnd());
    if (turns_ <= 0) return;
    const float angle = part * turns_ * 2 * std::numbers::pi_v<float>;
    GetNode().SetLocalRotation(facing_ * glm::angleAxis(angle, Vec3(1, 0, 0)));
}

void ThrownBullet::DescribeFields(Fields& fields) {
    Bullet::DescribeFields(fields);
    fields.Add("moveSpeed", &ThrownBullet::moveSpeed_);
    fields.Add("rotateSpeed", &ThrownBullet::rotateSpeed_);
    fields.Add("MaxHighDistance", &ThrownBullet::highPerTile_);
    fields.Add("IsAlwaysLookAtEnd", &ThrownBullet::isAlwaysLookAtEnd_);
}

}  // namespace fg
