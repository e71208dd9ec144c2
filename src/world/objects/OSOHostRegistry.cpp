#include "world/objects/OSOHostRegistry.h"

#include "core/FGLog.h"
#include "core/events/FarrowgateFacade.h"
#include "engine/base/Random.h"
#include "engine/frame/Clock.h"
#include "world/objects/Mono_OSO_Container_Core.h"
#include "world/objects/OSOHost.h"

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
    auto found = std::find_if(hosts_.begin(), hosts_.end(),
                              [&](const OSOHost* host) { return host->Container().OSO_InstanceID() == instanceID; });
    return found == hosts_.end() ? nullptr : *found;
}

void OSOHostRegistry::Register(OSOHost& host) {
    const uint32_t id = host.Container().UniqueID();
    auto [entry, isNew] = byID_.try_emplace(id, &host);
    if (!isNew) FGLog::LogError(fmt::format("AddHostToBB,当前BB中已经包含UniqueID={}的Host", id));
    entry->second = &host;
    hosts_.push_back(&host);
}

void OSOHostRegistry::Unregister(OSOHost& host) {
    auto found = byID_.find(host.Container().UniqueID());
    if (found != byID_.end() && found->second == &host) byID_.erase(found);
    std::erase(hosts_, &host);
    for (Ticking& ticking : ticking_) {
        if (ticking.host == &host) ticking.component = nullptr;
    }
}

void OSOHostRegistry::Bury(std::unique_ptr<OSOHost> host) {
    buried_.push_back(std::move(host));
}

double OSOHostRegistry::FirstTick(const OSOComponent& component) {
    return Clock::Get().Now() + Random::Get().Range(0, std::max(component.TickInterval(), 0.0f));
}

void OSOHostRegistry::AddTicking(OSOComponent& component) {
    ticking_.push_back({FirstTick(component), &component.Host(), &component});
}

void OSOHostRegistry::WakeTicking(OSOComponent& component) {
    const double now = Clock::Get().Now();
    auto found = std::find_if(ticking_.begin(), ticking_.end(),
                              [&](const Ticking& ticking) { return ticking.component == &component; });
    if (found == ticking_.end()) {
        ticking_.push_back({now, &component.Host(), &component});
    } else {
        found->next = now;
    }
}

void OSOHostRegistry::BroadcastGameStarted() {
    isGameStarted_ = true;
    for (Ticking& ticking : ticking_) {  // the time until now doesn't count
        if (ticking.component) ticking.next = FirstTick(*ticking.component);
    }
    const std::vector<Ref<OSOHost>> present(hosts_.begin(), hosts_.end());
    for (const Ref<OSOHost>& host : present) {
        if (host) host->StartScene();
    }
}

/// As many ticks at every frame rate: a long frame makes up for those that it missed, up to a limit.
void OSOHostRegistry::TickOne(size_t index, double now) {
    for (int ticks = 0; ticks < kMostTicksAtOnce && ticking_[index].next <= now; ++ticks) {
        OSOComponent& component = *ticking_[index].component;
        Guarded("OnTick", [&] { component.OnTick(); });
        Ticking& ticking = ticking_[index];  // others may have joined the list
        if (!ticking.component) return;
        const float interval = component.TickInterval();
        ticking.next += interval;
        if (interval < 0) ticking.component = nullptr;
        if (interval <= 0) break;
    }
    ticking_[index].next = std::max(ticking_[index].next, now);
}

bool OSOHostRegistry::Tick() {
    std::exchange(buried_, {}).clear();  // who is destroyed may bury others
    if (!isGameStarted_) return false;
    const double now = Clock::Get().Now();
    bool hasGaps = false;
    for (size_t i = 0, count = ticking_.size(); i < count; ++i) {
        if (ticking_[i].component) TickOne(i, now);
        hasGaps |= !ticking_[i].component;
    }
    if (hasGaps) std::erase_if(ticking_, [](const Ticking& ticking) { return !ticking.component; });
    return false;
}

}  // namespace fg
