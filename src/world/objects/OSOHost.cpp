/*
 * Carries one scene object through its life: construction registers it, Begin starts its
 * components, and it ends by Die with a reason or by Dispose alone. On the server, Die leads
 * through LeaveScene to the facade's Remove. Components are called in the order in which they were
 * added, and since such calls can end the object, isDisposed_ is looked at again after them. Rest
 * and Wake take the components out of the registry's tick list and put them back.
 */
#include "world/objects/OSOHost.h"

#include "core/FGLog.h"
#include "core/TypeName.h"
#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "core/scene/GameFacade.h"
#include "data/meta/objects/Properties.h"
#include "engine/net/NetSession.h"
#include "engine/physics/Collider.h"
#include "proto_game_core.pb.h"
#include "world/combat/DeathEffect.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {
namespace {
// Stands in until SetBuffs is called, so that Buffs() has something to dereference from the start.
constexpr BuffEffectSum kNoBuffs;
}

// The result points into the record behind saveData and is good only as long as that record. If a
// key occurs twice, the first entry counts.
const std::string* OSOInitContext::SavedData(std::string_view key) const {
    if (!saveData) return nullptr;
    for (const auto& saved : saveData->componentsavelist()) {
        if (saved.uniquekey() == key) return &saved.data();
    }
    return nullptr;
}

Mono_OSO_Container_Core& OSOComponent::Container() const {
    return host_->Container();
}

Node& OSOComponent::Root() const {
    return host_->Root();
}

OSOServices& OSOComponent::Services() const {
    return host_->Services();
}

void OSOComponent::Wake() {
    // Dispose sets its flag before it stops the ticks, so a Wake from OnEnd can't put a component
    // back on the list shortly before it goes.
    if (!host_->IsDisposed()) Services().hosts.WakeTicking(*this);
}

OSOHost::OSOHost(Mono_OSO_Container_Core& container, OSOServices& services)
    : container_(container),
      services_(services),
      instanceID_(container.OSO_InstanceID()),
      metaID_(container.MetaID()),
      buffs_(&kNoBuffs) {
    services_.hosts.Register(*this);
}

OSOHost::~OSOHost() = default;

Node& OSOHost::Root() const {
    return container_.GetNode();
}

OSOComponent& OSOHost::Add(std::unique_ptr<OSOComponent> component) {
    OSOComponent& added = *component;
    added.host_ = this;
    container_.ComponentNet().Add(added);
    components_.push_back(std::move(component));
    // While Begin runs, isComplete_ is still false: a component added by another's OnBegin is left
    // to the loop there and doesn't begin twice.
    if (isComplete_ && !isDisposed_) {
        const bool isMaster = container_.IsMasterClient();
        const OSOInitMode mode = isMaster ? OSOInitMode::GamePlay_First_Create : OSOInitMode::Client_SyncFromServer;
        BeginComponent(added, {.mode = mode, .isMasterClient = isMaster});
        if (services_.hosts.IsGameStarted()) Guarded("OnSceneStarted", [&] { added.OnSceneStarted(); });
    }
    return added;
}

void OSOHost::BeginComponent(OSOComponent& component, const OSOInitContext& context) {
    Guarded("OnBegin", [&] { component.OnBegin(context); });
    // OnBegin may have ended the object, hence the second look. A negative interval means no
    // regular ticks, 0 at most one per frame.
    if (!isDisposed_ && component.IsDriven() && component.TickInterval() >= 0) services_.hosts.AddTicking(component);
}

void OSOHost::Begin(const OSOInitContext& context) {
    isBeginning_ = true;
    // By index and with the size read again in each round, because OnBegin may add components and
    // make the vector move.
    for (size_t i = 0; i < components_.size() && !isDisposed_; ++i) BeginComponent(*components_[i], context);
    isBeginning_ = false;
    isComplete_ = true;
    if (services_.hosts.IsGameStarted()) StartScene();
}

void OSOHost::StartScene() {
    // ForEachComponent takes its count beforehand: if one of three components adds a fourth here,
    // the loop stays with three, and Add starts the fourth itself.
    ForEachComponent<OSOComponent>([](OSOComponent& component) { component.OnSceneStarted(); });
}

void OSOHost::Dispose(bool isSceneEnding) {
    if (isDisposed_) return;
    // Worked out before isDisposed_ is set, since IsDead() is true from then on. After Die, onLost
    // has been told already and isn't told again.
    const bool isLost = !isSceneEnding && !IsDead();
    isDisposed_ = true;
    if (isLost) onLost();
    services_.hosts.Unregister(*this);
    for (const auto& component : components_) services_.hosts.StopTicking(*component);
    if (!isSceneEnding) {
        // ForEachComponent would stop at once here, as isDisposed_ is set, so the loop is written
        // out.
        for (size_t i = 0; i < components_.size(); ++i) Guarded("OnEnd", [&] { components_[i]->OnEnd(); });
        // If another object has taken this one's place under the same id, the properties are now that one's.
        auto& tables = services_.properties.instanceTables;
        // Needs Unregister to have run, or the search could find this host itself and its table
        // would stay behind.
        if (tables.TryGet(instanceID_) && !services_.hosts.FindHostByInstanceID(instanceID_.text))
            lastProperties_ = tables.Take(instanceID_.text);
    }
    for (const auto& component : components_) component->EndUse();
    EndUse();
}

void OSOHost::RequestDead(DeadReason reason) {
    if (!services_.net.IsServer()) return FGLog::LogError(container_.MetaID() + ": only the host lets objects die");
    if (!IsDead()) container_.SetDeadReason(reason);
}

void OSOHost::Die(DeadReason reason) {
    if (IsDead()) return;
    // Set before onLost, so that listeners see IsDead() as true and a Die called from there
    // returns at once.
    deadReason_ = reason;
    onLost();
    for (const auto& component : components_) services_.hosts.StopTicking(*component);
    ForEachComponent<OSOComponent>([&](OSOComponent& component) { component.OnDead(reason); });
    // Hidden is a quiet death: the components hear of it, but no notice goes out.
    if (!isDisposed_ && reason != DeadReason::Hidden) {
        FarrowgateFacade::NOTIFY().Broadcast(Notices::kDied,
                                             Struct_DeadNotifyInfo{.deadReason = reason,
                                                                   .uniqueID = container_.UniqueID(),
                                                                   .metaID = container_.MetaID(),
                                                                   .instanceID = container_.OSO_InstanceID(),
                                                                   .type = container_.Quick_OSO_Type(),
                                                                   .belongInfluence = container_.ShiLi_String(),
                                                                   .dynamicCustomTag = container_.Lua_CustomTag(),
                                                                   .buildInCustomTags = BuildInCustomTags()});
    }
    if (isDisposed_) return;
    if (IsRemovedAtOnce(reason)) return LeaveScene();
    if (auto* collider = Root().Get<Collider>()) collider->SetEnabled(false);
    IDeathEffect* effect = nullptr;
    // Each match overwrites the one before, so of two effects the one added last plays.
    ForEachComponent<IDeathEffect>([&](IDeathEffect& found) { effect = &found; });
    if (!effect) return LeaveScene();
    effect->Play(reason, {this, &OSOHost::LeaveScene});
}

std::vector<std::string> OSOHost::BuildInCustomTags() const {
    return Property(Properties::kCustomTags).value_or(std::vector<std::string>());
}

/// Guests only hide it: it goes when the host takes it away.
void OSOHost::LeaveScene() {
    if (isDisposed_) return;
    if (services_.net.IsServer()) return services_.facade.Remove(*this);
    Root().SetActive(false);
}

bool OSOHost::IsOwn() const {
    const auto* influences = GameFacade::Find<InfluenceManager>();
    const InfluenceData* own = influences ? influences->GetSelfPlayerInfluence() : nullptr;
    return !own || own->id == container_.ShiLi_String();
}

void OSOHost::Rest() {
    // A flag and not a count: after two calls of Rest one Wake is enough. The host stays
    // registered, so searches still find it.
    if (isDisposed_ || std::exchange(isResting_, true)) return;
    for (const auto& component : components_) services_.hosts.StopTicking(*component);
    Root().SetActive(false);
}

void OSOHost::Wake() {
    if (isDisposed_ || !std::exchange(isResting_, false)) return;
    Root().SetActive(true);
    for (const auto& component : components_) {
        // The same test as in BeginComponent. AddTicking counts from now, so nothing missed at
        // rest is made up: with an interval of 2, the next tick comes within 2, however long the
        // rest was.
        if (component->IsDriven() && component->TickInterval() >= 0) services_.hosts.AddTicking(*component);
    }
}

Proto_OSO_SaveData_EachObject OSOHost::CreateSaveRecord() const {
    Proto_OSO_SaveData_EachObject record;
    const Vec3 position = Root().Position();
    record.set_posx(position.x);
    record.set_posy(position.y);
    record.set_posz(position.z);
    record.set_rotationy(Root().Yaw());
    record.set_metaid(container_.MetaID());
    record.set_instanceid(container_.OSO_InstanceID());
    record.set_teamid(container_.ShiLi_String());
    record.set_uniqueid(container_.UniqueID());
    record.set_luacustomtag(container_.Lua_CustomTag());
    record.set_csharpcustomtag(container_.Code_CustomTag());
    for (const auto& component : components_) {
        const std::string key = component->SaveKey();
        // Components without a key or without data leave no entry, and SavedData then gives null
        // for them. Keys must differ within one object, because SavedData stops at the first
        // match.
        if (key.empty()) continue;
        std::string data = component->SaveData();
        if (data.empty()) continue;
        auto& saved = *record.add_componentsavelist();
        saved.set_uniquekey(key);
        saved.set_data(std::move(data));
    }
    return record;
}

template <class T>
std::optional<T> OSOHost::Property(const HashedName& key) const {
    return services_.properties.TryGet<T>(key, instanceID_, metaID_);
}

// The template's body is in this file, so other files can link only the types listed here; a new
// type of property needs its own line.
template std::optional<bool> OSOHost::Property<bool>(const HashedName&) const;
template std::optional<int> OSOHost::Property<int>(const HashedName&) const;
template std::optional<float> OSOHost::Property<float>(const HashedName&) const;
template std::optional<std::string> OSOHost::Property<std::string>(const HashedName&) const;
template std::optional<Vec2> OSOHost::Property<Vec2>(const HashedName&) const;
template std::optional<Vec3> OSOHost::Property<Vec3>(const HashedName&) const;
template std::optional<IVec3> OSOHost::Property<IVec3>(const HashedName&) const;
template std::optional<std::vector<std::string>> OSOHost::Property<std::vector<std::string>>(const HashedName&) const;
template std::optional<ResourceAmounts> OSOHost::Property<ResourceAmounts>(const HashedName&) const;
template std::optional<CustomBtnList> OSOHost::Property<CustomBtnList>(const HashedName&) const;
template std::optional<Struct_AnA_Info> OSOHost::Property<Struct_AnA_Info>(const HashedName&) const;

ShareBB_Table& OSOHost::OwnProperties() {
    return services_.properties.instanceTables.GetOrCreate(instanceID_.text);
}

void OSOHost::LogMissing(const std::type_info& kind) const {
    FGLog::LogError("{} has no {}", container_.MetaID(), TypeName(kind));
}

}  // namespace fg
