#include "world/units/OSO_CP_UnitAI.h"

#include "proto_game_core.pb.h"
#include "world/objects/OSOHost.h"
#include "world/units/ActorAnimation.h"
#include "world/units/UnitPathMove_Cp.h"

namespace fg {

void OSO_CP_UnitAI::OnBegin(const OSOInitContext& context) {
    unit_ = Host().GetComponent<Unit_AI_ShareData>();
    Proto_OSO_CP_Save_UnitAI saved;
    saved.set_aitype(static_cast<int32_t>(context.dto.unitAIStrategy));
    if (const std::string* data = context.SavedData(SaveKey())) saved.ParseFromString(*data);
    SetAIType(static_cast<MindType>(saved.aitype()));
}

std::string OSO_CP_UnitAI::SaveData() const {
    Proto_OSO_CP_Save_UnitAI saved;
    saved.set_aitype(static_cast<int32_t>(type_));
    return saved.SerializeAsString();
}

void OSO_CP_UnitAI::SetAIType(MindType type) {
    if (type == type_ && !behaviours_.empty()) return;
    Drop();
    type_ = type;
    behaviours_ = UnitAIBehaviourFactory::Build(type, *unit_);
}

void OSO_CP_UnitAI::OnTick() {
    if (Host().IsDead()) return;
    if (pauses_ > 0 || Host().Buffs().stopAI) return Halt();
    if (current_ && current_->IsIdle()) Drop();
    Choose();
    if (current_) current_->Tick();
}

/// Who isn't the current one looks around; then the first that can takes over.
void OSO_CP_UnitAI::Choose() {
    for (const auto& behaviour : behaviours_) {
        if (behaviour.get() == current_) break;
        behaviour->PreTick();
    }
    if (current_ && !current_->IsCanAbort()) return;
    for (const auto& behaviour : behaviours_) {
        if (behaviour.get() == current_) return;
        if (!behaviour->CanStart()) continue;
        Drop();
        current_ = behaviour.get();
        return current_->SwitchIn();
    }
}

void OSO_CP_UnitAI::Drop() {
    if (UnitAIBehaviour* dropped = std::exchange(current_, nullptr)) dropped->SwitchOut();
}

void OSO_CP_UnitAI::Halt() {
    const bool isDazed = Host().Buffs().stopAI, wasBusy = current_;
    if (!wasBusy && !isDazed) return;
    Drop();
    unit_->Mover().Stop(isDazed);  // whoever sees stars can't be pushed aside, nor after a throw
    if (wasBusy) unit_->Animation().Play(ActorTrigger::Idle);
}

void OSO_CP_UnitAI::Pause() {
    ++pauses_;
    Halt();
}

void OSO_CP_UnitAI::OnDead(DeadReason) {
    Drop();
}

}  // namespace fg
