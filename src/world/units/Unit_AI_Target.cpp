#include "world/units/Unit_AI_Target.h"

#include "proto_game_core.pb.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOHostRegistry.h"

namespace fg {

void Unit_AI_Target::SetAttackable(DamageTarget* target) {
    Clear();
    if (!target) return;
    kind_ = Kind::Attackable;
    attackable_ = target;
    side_ = target->ShiLi_Side();
}

void Unit_AI_Target::SetPosition(Vec3 position) {
    Clear();
    kind_ = Kind::Position;
    position_ = position;
}

void Unit_AI_Target::SetHero(const std::string& playerID) {
    Clear();
    kind_ = Kind::Hero;
    playerID_ = playerID;
}

bool Unit_AI_Target::IsValid() const {
    switch (kind_) {
        case Kind::Attackable:
            return attackable_ && attackable_->ShiLi_Side() == side_ && attackable_->IsAttackable_Regular();
        case Kind::Position:
            return true;
        case Kind::Hero:
            return findHero(playerID_) != nullptr;
        default:
            return false;
    }
}

Vec3 Unit_AI_Target::GetPosition() const {
    const OSOHost* hero = kind_ == Kind::Hero ? findHero(playerID_) : nullptr;
    if (hero) return hero->Root().Position();
    return attackable_ ? attackable_->Position() : position_;
}

bool Unit_AI_Target::ToSaveInfo(Proto_Unit_AI_Target_SaveInfo& saved) const {
    if (kind_ == Kind::None || (kind_ == Kind::Attackable && !attackable_)) return false;
    saved.set_type(static_cast<int32_t>(kind_));
    if (kind_ == Kind::Attackable) saved.set_source_attackableunit_uniqueid(attackable_->UniqueID());
    if (kind_ == Kind::Hero) saved.set_source_hero_playerid(playerID_);
    if (kind_ == Kind::Position) {
        saved.set_source_pos_x(position_.x);
        saved.set_source_pos_z(position_.z);
    }
    return true;
}

Unit_AI_Target Unit_AI_Target::FromSaveInfo(const Proto_Unit_AI_Target_SaveInfo& saved, const OSOHostRegistry& hosts) {
    Unit_AI_Target target;
    if (saved.type() == static_cast<int32_t>(Kind::Position)) {
        target.SetPosition({saved.source_pos_x(), 0, saved.source_pos_z()});
    } else if (saved.type() == static_cast<int32_t>(Kind::Attackable)) {
        const OSOHost* host = hosts.GetHost(saved.source_attackableunit_uniqueid());
        target.SetAttackable(host ? host->Target() : nullptr);
    } else if (saved.type() == static_cast<int32_t>(Kind::Hero)) {
        target.SetHero(saved.source_hero_playerid());
    }
    return target;
}

}  // namespace fg
