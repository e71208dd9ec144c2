#include "world/units/Arrivals.h"

#include "core/events/FarrowgateFacade.h"
#include "engine/frame/Clock.h"
#include "engine/net/NetSession.h"
#include "engine/objects/Templates.h"
#include "proto_game_core.pb.h"
#include "services/maps/saves/SaveCoordinator.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/units/Unit_AI_ShareData.h"

namespace fg {
namespace {

/// Strangers' maps may name any template.
bool IsHerald(const std::string& name) {
    const Node* looks = Templates::Get().Has(name) ? Templates::Get().Find(name) : nullptr;
    return looks && looks->Get<IHerald>();
}

}  // namespace

Arrivals::Arrivals(OSOServices& services) : services_(services) {
    FarrowgateFacade::TICK().AddTickable(*this);
}

void Arrivals::Expect(Arrival arrival) {
    if (expected_.size() < OSOCreateBatchQueue::kMostUnits) expected_.push_back({std::move(arrival)});
}

bool Arrivals::Tick() {
    if (!services_.hosts.IsGameStarted()) return false;
    std::erase_if(expected_, [](const Expected& one) { return one.IsOver(); });
    for (size_t i = 0, count = expected_.size(); i < count; ++i) {
        Expected& next = expected_[i];
        if (next.hasBegun) continue;
        next.arrival.seconds -= Clock::Get().Delta();
        if (next.arrival.seconds <= 0) Begin(next);
    }
    return false;
}

void Arrivals::Begin(Expected& next) {
    next.hasBegun = true;
    const auto& [unit, seconds, herald, master] = next.arrival;
    if (!IsHerald(herald)) {
        Create(next.arrival);
    } else if (Node* node = OSOFacade::Take(herald, services_.root.Get(), unit.position, {0, unit.rotationY, 0})) {
        next.herald = node;
        services_.net.Spawn(*node);
    }
}

OSOHost* Arrivals::Bring(const Node& herald) {
    const auto found = std::ranges::find(expected_, &herald, [](const Expected& one) { return one.herald.Get(); });
    if (found == expected_.end()) return nullptr;
    found->herald = nullptr;
    return Create(found->arrival);
}

OSOHost* Arrivals::Create(const Arrival& arrival) {
    OSOHost* unit = arrival.unit.metaID.empty() ? nullptr : services_.facade.SpawnOnServer(arrival.unit);
    auto* mind = unit ? unit->TryGetComponent<Unit_AI_ShareData>() : nullptr;
    if (mind) mind->GetTarget(TargetSlot::Tracked) = arrival.master;
    return unit;
}

void Arrivals::Load() {
    constexpr const char* kFile = "Arrivals.init";
    Proto_OSO_Arrival_SaveRoot saved;
    SaveCoordinator::Get().ReadState(kFile, saved);
    for (const Proto_OSO_Arrival_SaveData& one : saved.list()) {
        OSOCreateBatchRecord unit = OSOCreateBatchRecord::FromProto(one.unit());
        if (!OSOFacade::IsSomewhere(unit.position, unit.rotationY)) continue;
        Expect({.unit = std::move(unit),
                .seconds = one.seconds(),
                .herald = one.herald(),
                .master = Unit_AI_Target::FromSaveInfo(one.master(), services_.hosts)});
    }
    SaveCoordinator::Get().Keep(kFile, this, &Arrivals::ToMessage);
}

/// A herald who stands there already begins anew from where he is.
Proto_OSO_Arrival_SaveRoot Arrivals::ToMessage() const {
    Proto_OSO_Arrival_SaveRoot saved;
    for (const Expected& one : expected_) {
        if (one.IsOver()) continue;
        OSOCreateBatchRecord unit = one.arrival.unit;
        if (one.herald) unit.position = one.herald->Position();
        Proto_OSO_Arrival_SaveData& record = *saved.add_list();
        *record.mutable_unit() = unit.ToProto();
        record.set_seconds(one.arrival.seconds);
        record.set_herald(one.arrival.herald);
        one.arrival.master.ToSaveInfo(*record.mutable_master());
    }
    return saved;
}

}  // namespace fg
