#pragma once
#include <optional>
#include <string>
#include <typeinfo>
#include <unordered_map>
#include <vector>

#include "core/Common.h"
#include "engine/objects/Component.h"
#include "engine/objects/Node.h"

namespace fg {

/// What the pool tells the components of its objects.
class IFG_Recyclable {
  public:
    virtual void On_RootGo_FirstInitialize() = 0;  ///< once, right after the pool made the object
    virtual void On_RootGo_RequestFromPool() = 0;  ///< at every hand-out, the first one too
    /// At every return, before the object is put away.
    virtual void On_RootGo_RecycleToPool(Node& root) = 0;

  protected:
    ~IFG_Recyclable() = default;
};

/// Where an object from the pool begins; where nothing is said, as its template stands.
struct PoolPlace {
    Node* parent = nullptr;          ///< null for the scene's top
    std::optional<Vec3> position{};  ///< in the world
    std::optional<Vec3> euler{};     ///< degrees, under its parent
};

/// Keeps objects that come and go often, such as arrows, effects and cells of lists:
///
///     Arrow* arrow = FGObjectPool::Request<Arrow>("projectiles/Arrow", {.parent = &shots, .position = muzzle});
///     FGObjectPool::Recycle(arrow);
///
/// An object that was used before comes back like a new one: active, its recyclable components enabled. It stands at
/// its place before any of its components is told. Whatever knew it or belonged to it (references, listeners, delayed
/// calls, tweens, routines) ended when it went back. Objects never cross scenes. Those that nobody wanted for a minute
/// are destroyed.
class FGObjectPool : public Component {
  public:
    static constexpr float kExpireSeconds = 60;
    static constexpr float kSweepInterval = 10;

    /// Null, and logged, when there is no such template; null while the program quits.
    static Node* Request(const std::string& templateName, const PoolPlace& place = {});
    /// From a template that the caller has, a part of another object for one. Each has its own copies.
    static Node* RequestByTemplate(const Node& original, const PoolPlace& place = {});
    /// Null, and logged, when the object has no T.
    template <class T>
    static T* Request(const std::string& templateName, const PoolPlace& place = {}) {
        return PartOrReturn<T>(Request(templateName, place));
    }
    template <class T>
    static T* RequestByTemplate(const Node& original, const PoolPlace& place = {}) {
        return PartOrReturn<T>(RequestByTemplate(original, place));
    }

    /// Whoever is done with an object gives it back, never destroys it. A second time is no mistake; an object that
    /// isn't from the pool, or is from an earlier scene, is destroyed.
    static void Recycle(Node* object);
    static void Recycle(Component* part) {
        if (part) Recycle(&part->GetNode());
    }
    static bool IsFromPool(const Node& object);

    /// For the scene switch: from now on no object of the old scene is handed out or taken back.
    static void BeginNewScene();

    void OnUpdate() override;

  private:
    class Carrier;

    static FGObjectPool& Current();
    static void GiveBack(Node& object, const std::type_info& missingPart);
    template <class T>
    static T* PartOrReturn(Node* object) {
        T* part = object ? object->Get<T>() : nullptr;
        if (object && !part) GiveBack(*object, typeid(T));
        return part;
    }

    Node& Take(const Node& original, const PoolPlace& place);
    Carrier* TakeParked(const Node& original);
    Carrier& Make(const Node& original);
    void Park(Carrier& carrier);

    std::unordered_map<const Node*, std::vector<Part<Carrier>>>
        parked_;  ///< by template; the last parked is handed out first
    double nextSweepTime_ = 0;
};

}  // namespace fg
