/*
 * Carries one buff from the numbers in the tables to its last tick. BuffValues::Of reads them for
 * the object the buff comes from, Add or AddAgain adapts them to the owner and sets the end, and
 * Tick then puts the effects into the sum until the time is over. Bind must come first, since
 * adapting may already ask for the owner. The end is a moment on Clock; only a save turns it into
 * GameClock time.
 */
#include "world/combat/buffs/Buff.h"

#include "data/meta/objects/OSOPropertyReader.h"
#include "data/meta/objects/Properties.h"
#include "engine/frame/Clock.h"
#include "proto_game_core.pb.h"
#include "world/combat/AnA_Calculator.h"
#include "world/combat/OSO_CP_AnAInfo.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/time/GameClock.h"

namespace fg {
namespace {

// A property that isn't there becomes 0 or an empty text, hence the empty kind for none.
template <class Value>
typename Value::Type Read(const PropertyKey<Value>& key, const std::string& buffMetaID, const OSOHost& source) {
    const auto& properties = source.Services().properties;
    return properties.TryGet(key, source.Container().OSO_InstanceID(), buffMetaID).value_or(typename Value::Type());
}

}  // namespace

BuffValues BuffValues::Of(const std::string& buffMetaID, const OSOHost& source) {
    return {.value = Read(Properties::kBuffActionValue, buffMetaID, source),
            .gap = Read(Properties::kBuffActionGap, buffMetaID, source),
            .duration = Read(Properties::kBuffDuration, buffMetaID, source),
            .priority = Read(Properties::kBuffPRI, buffMetaID, source),
            .uses = Read(Properties::kBuffActionMetaID, buffMetaID, source)};
}

std::string BuffValues::KindOf(const std::string& buffMetaID, const OSOHost& source) {
    return Read(Properties::kBuffType, buffMetaID, source);
}

float Buff::SecondsLeft() const {
    return static_cast<float>(finishAt_ - Clock::Get().Now());
}

void Buff::EndIn(float seconds) {
    finishAt_ = Clock::Get().Now() + seconds;
}

bool Buff::IsOwnerBoss() const {
    const Struct_OSO_Type& type = owner_->Container().Quick_OSO_Type();
    return type.category == Struct_OSO_Type::Category::Unit && type.unitInfo.IsBoss();
}

// OnSource comes last, so that it finds the new numbers in Values().
void Buff::Add(const OSOHost& source, BuffValues values) {
    Adapt(values, source);
    nextActAt_ = Clock::Get().Now();
    EndIn(values.duration);
    values_ = std::move(values);
    OnSource(source);
}

void Buff::AddAgain(const OSOHost& source, BuffValues values) {
    Adapt(values, source);
    // The end moves even when the priority is equal or lower and the numbers stay. nextActAt_ is
    // left alone, so renewing brings no extra action.
    EndIn(values.duration);
    if (values.priority <= values_.priority) return;
    values.priority = values_.priority;  // that of the first one stays the mark
    values_ = std::move(values);
    OnSource(source);
}

// Affect runs before the end is checked, so even a duration of -1 works for one tick.
bool Buff::Tick(BuffEffectSum& sum) {
    // Without it a gap of 0 would never let the loop end. With a gap of 0.5 and a duration of 2 it
    // acts at 0, 0.5, 1 and 1.5, but not at 2; a long frame makes up for what it missed.
    constexpr float kShortestGap = 0.05f;
    const double now = Clock::Get().Now();
    Affect(sum);
    // In the same rhythm at every frame rate
    for (; nextActAt_ <= now && nextActAt_ < finishAt_; nextActAt_ += std::max(values_.gap, kShortestGap)) Act(sum);
    if (now <= finishAt_) return true;
    Finish();
    return false;
}

/// Whole numbers, a half to the even one; by the levels of both in the endless game.
void PeriodicDamageBuff::Adapt(BuffValues& values, const OSOHost& source) const {
    const int harm = static_cast<int>(std::nearbyint(values.value));
    values.value = static_cast<float>(AnA_Calculator::ScaleBuffDamage(harm, OSO_CP_AnAInfo::Of(source).attackLevel,
                                                                      OSO_CP_AnAInfo::Of(Owner()).defenceLevel));
}

void PeriodicDamageBuff::Act(BuffEffectSum& sum) {
    sum.bloodDelta -= static_cast<int>(Values().value);
}

bool CountdownBuff::Save(Proto_OSO_CP_Save_Buff_Each& record) const {
    record.set_finishtime(GameClock::Now() + SecondsLeft());
    return true;
}

// If the time ran out meanwhile, the rest is negative, as in 90 - 100 = -10, and the next tick
// finishes it.
void CountdownBuff::Load(const Proto_OSO_CP_Save_Buff_Each& record) {
    EndIn(record.finishtime() - GameClock::Now());
}

void CountdownBuff::Finish() {
    Owner().RequestDead(DeadReason::Beaten);
}

}  // namespace fg
