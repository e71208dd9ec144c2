/*
 * Finds living hosts by either id and shares out the ticks of their components. Each listed
 * component knows its index in ticking_, so entries are emptied when it stops and moved up only
 * after a full round. A round may stretch over several frames when the work budget runs out, and
 * nextTurn_ remembers where to go on. Buried hosts are destroyed at the start of the next Tick,
 * before any component has its turn.
 */
#include "world/objects/OSOHostRegistry.h"

#include "core/FGLog.h"
#include "core/events/FarrowgateFacade.h"
#include "engine/base/Random.h"
#include "engine/frame/Clock.h"
#include "engine/frame/WorkBudget.h"
#include "world/objects/OSOHost.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {

OSOHostRegistry::OSOHostRegistry() {
    FarrowgateFacade::TICK().AddTickable(*this);
}

OSOHostRegistry::~OSOHostRegistry() = default;

OSOHost* OSOHostRegistry::GetHost(uint32_t uniqueID) const {
    auto found = byID_.find(uniqueID);
    return found == byID_.end() ? nullptr : found->second;
}

OSOHost* OSOHostRegistry::FindHostByInstanceID(std::string_view instanceID) const {
    // Gives the first of several equal entries, which find doesn't promise for a multimap.
    auto found = byInstanceID_.lower_bound(instanceID);
    return found == byInstanceID_.end() || found->first != instanceID ? nullptr : found->second;
}

void OSOHostRegistry::Register(OSOHost& host) {
    const uint32_t id = host.Container().UniqueID();
    auto [entry, isNew] = byID_.try_emplace(id, &host);
    if (!isNew) FGLog::LogError("there is an object {} already", id);
    entry->second = &host;
    byInstanceID_.emplace(host.Container().OSO_InstanceID(), &host);
    hosts_.push_back(&host);
}

void OSOHostRegistry::Unregister(OSOHost& host) {
    // On a guest's machine another program may have changed its ids since it came.
    const auto forget = [&host](auto& hosts, const auto& id) {
        // Several hosts can share an id, so the pointer decides. If B has replaced A under id 7
        // and A goes, the entry for 7 points to B, doesn't match and stays.
        auto [same, end] = hosts.equal_range(id);
        while (same != end && same->second != &host) ++same;
        if (same != end) {
            hosts.erase(same);
        } else {
            std::erase_if(hosts, [&host](const auto& entry) { return entry.second == &host; });
        }
    };
    forget(byID_, host.Container().UniqueID());
    forget(byInstanceID_, host.Container().OSO_InstanceID());
    std::erase(hosts_, &host);
}

void OSOHostRegistry::Bury(std::unique_ptr<OSOHost> host) {
    buried_.push_back(std::move(host));
}

double OSOHostRegistry::FirstTick(const OSOComponent& component) {
    return Clock::Get().NowIn(component.TickTime()) + Random::Get().Range(0, std::max(component.TickInterval(), 0.0f));
}

void OSOHostRegistry::AddTicking(OSOComponent& component) {
    WakeTicking(component);
    ticking_[component.tickSlot_].next = FirstTick(component);
}

void OSOHostRegistry::WakeTicking(OSOComponent& component) {
    if (component.tickSlot_ == OSOComponent::kNoSlot) {
        component.tickSlot_ = static_cast<uint32_t>(ticking_.size());
        ticking_.push_back({0, &component, component.TickTime()});
    }
    ticking_[component.tickSlot_].next = Clock::Get().NowIn(component.TickTime());
}

void OSOHostRegistry::StopTicking(OSOComponent& component) {
    if (component.tickSlot_ == OSOComponent::kNoSlot) return;
    // Emptied, not erased: Tick and TickOne may be in the middle of the list, and other components
    // keep their indices.
    ticking_[component.tickSlot_].component = nullptr;
    hasGaps_ = true;
    component.tickSlot_ = OSOComponent::kNoSlot;
}

void OSOHostRegistry::BroadcastGameStarted() {
    isGameStarted_ = true;
    for (Ticking& ticking : ticking_) {  // the time until now doesn't count
        if (ticking.component) ticking.next = FirstTick(*ticking.component);
    }
    // Starting one host may create or remove others. Removed ones turn up as empty Refs; new ones
    // aren't in the copy and start in their own Begin, as isGameStarted_ is set already.
    const std::vector<Ref<OSOHost>> present(hosts_.begin(), hosts_.end());
    for (const Ref<OSOHost>& host : present) {
        if (host) host->StartScene();
    }
}

/// As many ticks at every frame rate: a long frame makes up for those that it missed, up to a limit.
void OSOHostRegistry::TickOne(size_t index, double now) {
    // With an interval of 0.25, next at 1.0 and now at 1.6, it ticks for 1.0, 1.25 and 1.5, and
    // next becomes 1.75. With now at 3.0 it stops after five ticks at 2.25; next is then raised to
    // 3.0 and the rest is dropped.
    for (int ticks = 0; ticks < kMostTicksAtOnce && ticking_[index].next <= now; ++ticks) {
        OSOComponent& component = *ticking_[index].component;
        Guarded("OnTick", [&] { component.OnTick(); });
        Ticking& ticking = ticking_[index];  // others may have joined the list
        if (!ticking.component) return;
        const float interval = component.TickInterval();
        if (interval < 0) return StopTicking(component);
        ticking.next += interval;
        if (interval == 0) break;
    }
    ticking_[index].next = std::max(ticking_[index].next, now);
}

void OSOHostRegistry::CloseGaps() {
    size_t kept = 0;
    for (const Ticking& ticking : ticking_) {
        if (!ticking.component) continue;
        // From A, gap, C, C moves from 2 to 1 and must learn its new index, or a later stop would
        // empty the wrong entry.
        ticking.component->tickSlot_ = static_cast<uint32_t>(kept);
        ticking_[kept++] = ticking;
    }
    ticking_.resize(kept);
}

bool OSOHostRegistry::Tick() {
    std::exchange(buried_, {}).clear();  // who is destroyed may bury others
    if (!isGameStarted_) return false;
    const Clock& clock = Clock::Get();
    const WorkBudget budget;
    // The count is taken once, so components that join during this walk wait for a later one. If
    // the budget is spent at 16 of 40, the next frame goes on at 16, not at 0.
    for (const size_t count = ticking_.size(); nextTurn_ < count; ++nextTurn_) {
        if (nextTurn_ % kTurnsBetweenLooks == 0 && budget.IsSpent()) return false;
        const Ticking& ticking = ticking_[nextTurn_];
        if (ticking.component) TickOne(nextTurn_, clock.NowIn(ticking.time));
    }
    nextTurn_ = 0;
    if (std::exchange(hasGaps_, false)) CloseGaps();
    return false;
}

}  // namespace fg
