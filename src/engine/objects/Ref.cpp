#include "engine/objects/Ref.h"

namespace engine {

Trackable::~Trackable() {
    Expire();
}

detail::LifeRecord* Trackable::Life() {
    if (!life_) life_ = new detail::LifeRecord{this};
    return life_;
}

void Trackable::Expire() {
    if (!life_) return;
    life_->object = nullptr;
    if (--life_->holders == 0) delete life_;
    life_ = nullptr;
}

void Trackable::EndUse() {
    if (IsInUse()) ++Life()->use;
}

void Trackable::BeginUse() {
    if (!IsInUse()) ++Life()->use;
}

Owner::Owner(Trackable* owner) {
    if (!owner) return;
    detail::LifeRecord* life = owner->Life();
    life_ = detail::LifePointer(life);
    use_ = life->use;
    isForAllUses_ = owner->isSettingUp_;
}

}  // namespace engine
