/*
 * Holds the buffs of one object and makes one sum of them in each tick. They come with a hit, a
 * save, the object's own start or a direct call; AddBuff renews the one of the same kind or has
 * Hold make a new one. OnTick empties the sum, lets the buffs add to it, and Apply hands the
 * result to animation, marks and blood. Without buffs it stops ticking until Hold wakes it.
 */
#include "world/combat/buffs/BuffManager_Cp.h"

#include "core/FGLog.h"
#include "engine/objects/Node.h"
#include "proto_game_core.pb.h"
#include "world/combat/OSO_CP_Blood.h"
#include "world/combat/StatusFx_Cp.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/units/ActorAnimation.h"

namespace fg {

void BuffManager_Cp::OnBegin(const OSOInitContext& context) {
    if (Container().Quick_OSO_Type().category == Struct_OSO_Type::Category::Unit)
        animation_ = Root().Get<ActorAnimation>();
    if (animation_) animation_->SetSpeed(1);  // it may have died of the cold
    marks_ = Host().TryGetComponent<StatusFx_Cp>();
    Host().SetBuffs(sum_);
    if (const std::string* data = context.SavedData("s1")) {
        Proto_OSO_CP_Save_BuffManger saved;
        if (!saved.ParseFromString(*data)) FGLog::LogError(Container().MetaID() + ": the saved buffs can't be read");
        // These come before the carried ones, so that a carried buff of the same kind renews the
        // loaded one. The other way round there would be two, since Hold doesn't look for one that
        // is there.
        for (const auto& each : saved.list()) {
            if (Buff* buff = Hold(each.type())) buff->Load(each);
        }
    }
    for (const std::string& buff : context.dto.carryBuffList) AddBuff(Host(), buff);
    hasBegun_ = true;
}

void BuffManager_Cp::AddBuff(const OSOHost& source, const std::string& buffMetaID) {
    const std::string kind = BuffValues::KindOf(buffMetaID, source);
    if (kind.empty()) return;
    BuffValues values = BuffValues::Of(buffMetaID, source);
    Buff* buff = Find(kind);
    if (buff) {
        buff->AddAgain(source, std::move(values));
    } else {
        buff = Hold(kind);
        if (!buff) return;
        buff->Add(source, std::move(values));
    }
    if (buff->IsHarmful() && Host().Target())
        Host().Target()->SetLastAttacker(source.Container().ShiLi_String(), source.Container().UniqueID());
}

void BuffManager_Cp::AddBuffWithTarget(const std::string& buffMetaID, uint32_t targetUniqueID) {
    const std::string kind = BuffValues::KindOf(buffMetaID, Host());
    if (kind.empty()) return FGLog::LogError("Error_26319: " + buffMetaID);
    // One that is there already isn't renewed; it only gets the new target.
    if (!Find(kind)) AddBuff(Host(), buffMetaID);
    if (Buff* buff = Find(kind)) buff->SetTarget(targetUniqueID);
}

Buff* BuffManager_Cp::Find(const std::string& kind) const {
    for (const Held& held : buffs_) {
        if (held.kind == kind) return held.buff.get();
    }
    return nullptr;
}

/// A new one without numbers; null when there is no such kind.
Buff* BuffManager_Cp::Hold(const std::string& kind) {
    std::unique_ptr<Buff> buff = Kinds<Buff>::Make(kind);
    if (!buff) return nullptr;
    buff->Bind(Host());
    buffs_.push_back({kind, std::move(buff)});
    // Only the first buff after an idle time wakes it, and none does before OnBegin is through.
    if (std::exchange(isIdle_, false) && hasBegun_) Wake();
    return buffs_.back().buff.get();
}

void BuffManager_Cp::OnBeaten(const HitInfo& hit) {
    if (hit.carryBuffMetaID.IsEmpty()) return;
    const OSOHost* attacker = Services().hosts.GetHost(hit.attackerUniqueID);
    if (attacker) AddBuff(*attacker, hit.carryBuffMetaID.Text());
}

void BuffManager_Cp::OnDead(DeadReason reason) {
    if (reason != DeadReason::Beaten) return;
    for (const Held& held : buffs_) held.buff->OnOwnerKilled();
}

void BuffManager_Cp::OnTick() {
    if (Host().IsDead()) return;
    sum_ = {};
    // Asked before the buffs run. The tick in which the last one ends still applies its effects;
    // the next one finds none, applies the neutral sum, so that speed is 1 again and the marks go,
    // and only then is it idle.
    isIdle_ = buffs_.empty();
    // What a buff does may give the object another one.
    for (size_t i = 0, count = buffs_.size(); i < count; ++i) {
        // AddBuff may make the vector grow meanwhile, so it is indexed anew here, and newcomers
        // wait for the next tick. An empty kind marks what is over; it is erased after the loop,
        // so that no index shifts.
        if (!buffs_[i].buff->Tick(sum_)) buffs_[i].kind.clear();
    }
    std::erase_if(buffs_, [](const Held& held) { return held.kind.empty(); });
    Apply();
}

void BuffManager_Cp::Apply() {
    // Buffs subtract from 1, so strong ones could go below it: 1 - 1.2 = -0.2 becomes 0.
    sum_.speedFactor = std::max(sum_.speedFactor, 0.0f);
    sum_.cooldownFactor = std::max(sum_.cooldownFactor, 0.0f);
    if (animation_) animation_->SetSpeed(sum_.speedFactor);
    if (marks_) marks_->ShowBuffs(sum_);
    // Harm and healing of a tick are one change: -5 and 8 give 3.
    auto* blood = sum_.bloodDelta != 0 ? Host().TryGetComponent<OSO_CP_Blood>() : nullptr;
    if (blood) blood->ChangeBlood(sum_.bloodDelta, BloodChangeReason::Buff);  // the object may go
}

std::string BuffManager_Cp::SaveData() const {
    Proto_OSO_CP_Save_BuffManger saved;
    for (const Held& held : buffs_) {
        Proto_OSO_CP_Save_Buff_Each each;
        if (!held.buff->Save(each)) continue;
        each.set_type(held.kind);
        *saved.add_list() = std::move(each);
    }
    return saved.SerializeAsString();
}

}  // namespace fg
