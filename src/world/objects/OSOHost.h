#pragma once
#include <memory>
#include <optional>
#include <typeinfo>
#include <vector>

#include "data/meta/objects/OSOPropertyReader.h"
#include "world/combat/buffs/BuffEffectSum.h"
#include "world/objects/OSOComponent.h"

namespace fg {

class DamageTarget;

/// One life of a scene object, as the game's rules see it: what it is made of. Its container says who it is. Keep a
/// Ref<OSOHost> or the UniqueID; both find nothing any more when the object has gone, even if its node lives on as
/// another one.
class OSOHost final : public Trackable {
  public:
    OSOHost(Mono_OSO_Container_Core& container, OSOServices& services);
    ~OSOHost() override;

    Mono_OSO_Container_Core& Container() const { return container_; }
    Node& Root() const;
    OSOServices& Services() const { return services_; }

    /// One that comes when the object lives already begins at once.
    template <class T, class... Args>
    T& AddComponent(Args&&... args);
    /// The first that is a T, which may be an interface; null when there is none. It searches: keep what you need
    /// often.
    template <class T>
    T* TryGetComponent() const;
    /// The same for what every such object has: a missing one is logged.
    template <class T>
    T* GetComponent() const;
    /// Calls action(T&) for each that is a T now, in the order in which they were added, as long as the object lives.
    template <class T, class Action>
    void ForEachComponent(Action action);

    /// On the host of the game: it dies. Only the first reason counts. Its components hear of it, then Notices::kDied
    /// tells it on every peer, and then it is removed: inside this call or, when it leaves a body, after its death
    /// effect.
    void RequestDead(DeadReason reason);
    /// Also true when it has gone already.
    bool IsDead() const { return isDisposed_ || deadReason_ != DeadReason::None; }
    DeadReason GetDeadReason() const { return deadReason_; }
    /// It dies, goes or gets another side: what its player has open for it closes.
    Event<> onLost;

    /// What fights ask for all the time. Null for what can't be attacked.
    DamageTarget* Target() const { return target_; }

    /// What its buffs do to it now; on the peer that decides for it.
    const BuffEffectSum& Buffs() const { return *buffs_; }
    /// For the buffs' manager, which lives as long as the host.
    void SetBuffs(const BuffEffectSum& sum) { buffs_ = &sum; }

    /// Belongs to the faction of whoever plays on this device. Where nobody plays, everything does.
    bool IsOwn() const;
    /// The fog of war doesn't hide it from them.
    bool IsShown() const { return isShown_; }
    void SetShown(bool isShown) { isShown_ = isShown; }  ///< for FowActorStatusProvider

    /// On the host of the game: it stands still and costs nothing until it wakes; it is still counted and saved.
    void Rest();
    void Wake();
    bool IsResting() const { return isResting_; }

    /// The value that counts for this object, see OSOPropertyReader.
    template <class T>
    std::optional<T> Property(const HashedName& key) const;
    template <class Value>
    auto Property(const PropertyKey<Value>& key) const {
        return Property<typename Value::Type>(key);
    }

    /// Those that are its own; they count before those of its kind, and go with it.
    ShareBB_Table& OwnProperties();

    /// Its first components are beginning: what they set up is no news for players.
    bool IsBeginning() const { return isBeginning_; }
    bool IsDisposed() const { return isDisposed_; }

    Proto_OSO_SaveData_EachObject CreateSaveRecord() const;

    // For the container and the registry
    /// On every peer, when the reason has come.
    void Die(DeadReason reason);
    void Begin(const OSOInitContext& context);
    void StartScene();
    /// Its components tidy up, unless everything around them goes too.
    void Dispose(bool isSceneEnding);

  private:
    friend class DamageTarget;

    OSOComponent& Add(std::unique_ptr<OSOComponent> component);
    std::vector<std::string> BuildInCustomTags() const;
    void LeaveScene();
    void BeginComponent(OSOComponent& component, const OSOInitContext& context);
    void LogMissing(const std::type_info& kind) const;

    Mono_OSO_Container_Core& container_;
    OSOServices& services_;
    std::vector<std::unique_ptr<OSOComponent>> components_;
    const HashedName instanceID_, metaID_;
    std::unique_ptr<ShareBB_Table> lastProperties_;  // who is changing them may not be done yet
    DamageTarget* target_ = nullptr;
    const BuffEffectSum* buffs_;
    DeadReason deadReason_ = DeadReason::None;
    bool isBeginning_ = false;
    bool isComplete_ = false;
    bool isDisposed_ = false;
    bool isShown_ = true;
    bool isResting_ = false;
};

// ---------------------------------------------------------------------------------------------------------------------

template <class T, class... Args>
T& OSOHost::AddComponent(Args&&... args) {
    return static_cast<T&>(Add(std::make_unique<T>(std::forward<Args>(args)...)));
}

template <class T>
T* OSOHost::TryGetComponent() const {
    for (const auto& component : components_) {
        if (T* found = dynamic_cast<T*>(component.get())) return found;
    }
    return nullptr;
}

template <class T>
T* OSOHost::GetComponent() const {
    T* found = TryGetComponent<T>();
    if (!found) LogMissing(typeid(T));
    return found;
}

template <class T, class Action>
void OSOHost::ForEachComponent(Action action) {
    for (size_t i = 0, count = components_.size(); i < count && !isDisposed_; ++i) {
        if (T* found = dynamic_cast<T*>(components_[i].get())) Guarded("component", [&] { action(*found); });
    }
}

}  // namespace fg
