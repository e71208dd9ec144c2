#include "core/pool/FGObjectPool.h"

#include "core/FGLog.h"
#include "core/TypeName.h"
#include "core/events/FarrowgateFacade.h"
#include "engine/frame/Clock.h"
#include "engine/objects/ComponentType.h"
#include "engine/objects/Templates.h"
#include "engine/physics/ShortList.h"

namespace fg {
namespace {

/// That of the running scene; its node goes with the scene, and all that is parked under it.
Ref<FGObjectPool> thePool;

using Parts = ShortList<IFG_Recyclable*>;

/// Of the object, even if it is hidden, and of all that is active in it. Shots come and go by the hundred, so nothing
/// is allocated for this.
void CollectParts(const Node& node, Parts& parts) {
    for (Component* component : node.Components()) {
        if (auto* part = engine::detail::ComponentAs<IFG_Recyclable>(component)) parts.Add(part);
    }
    for (const Node* child : node.Children()) {
        if (child->IsActiveSelf()) CollectParts(*child, parts);
    }
}

}  // namespace

/// Stands on every object that the pool made.
class FGObjectPool::Carrier : public Component {
  public:
    Ref<FGObjectPool> pool;
    const Node* original = nullptr;
    Part<Node> originalLife;  ///< a template that is part of an object may go before its copies
    double recycleTime = 0;
    bool isInPool = false;
};

FGObjectPool& FGObjectPool::Current() {
    if (!thePool) thePool = &Node::Make("FGObjectPool").Add<FGObjectPool>();
    return *thePool;
}

Node* FGObjectPool::Request(const std::string& templateName, const PoolPlace& place) {
    if (FarrowgateFacade::IsDuringQuit()) return nullptr;
    if (const Node* original = Templates::Get().Find(templateName)) return &Current().Take(*original, place);
    FGLog::LogError("M25Z3Y7: " + templateName);
    return nullptr;
}

Node* FGObjectPool::RequestByTemplate(const Node& original, const PoolPlace& place) {
    return FarrowgateFacade::IsDuringQuit() ? nullptr : &Current().Take(original, place);
}

Node& FGObjectPool::Take(const Node& original, const PoolPlace& place) {
    Carrier* carrier = TakeParked(original);
    const bool isNew = !carrier;
    if (isNew) carrier = &Make(original);
    Node& object = carrier->GetNode();
    object.SetLocalPosition(original.LocalPosition());
    if (place.position)
        object.SetLocalPosition(place.parent ? place.parent->ToLocal(*place.position) : *place.position);
    if (place.euler) object.SetLocalEuler(*place.euler);
    object.SetParent(place.parent, Keep::Local);
    object.SetActive(true);
    Parts parts;
    CollectParts(object, parts);
    for (IFG_Recyclable* part : parts) {
        auto& component = dynamic_cast<Component&>(*part);
        const auto initialize = [&] { part->On_RootGo_FirstInitialize(); };
        if (isNew) component.SetUp([&] { Guarded("first request from the pool", initialize); });
        if (!isNew) component.SetEnabled(true);
        Guarded("request from the pool", [&] { part->On_RootGo_RequestFromPool(); });
    }
    return object;
}

/// Brought back into use, but not active yet; null when there is none.
FGObjectPool::Carrier* FGObjectPool::TakeParked(const Node& original) {
    auto found = parked_.find(&original);
    while (found != parked_.end() && !found->second.empty()) {
        Carrier* carrier = found->second.back().Get();
        found->second.pop_back();
        if (!carrier) continue;  // destroyed by others
        Node& object = carrier->GetNode();
        if (!carrier->originalLife) {  // of an earlier template that stood at the same address
            object.Destroy();
            continue;
        }
        object.BeginTreeUse();
        carrier->isInPool = false;
        object.SetLocalRotation(original.LocalRotation());
        object.SetLocalScale(original.LocalScale());
        return carrier;
    }
    return nullptr;
}

/// Not in the scene yet.
FGObjectPool::Carrier& FGObjectPool::Make(const Node& original) {
    Carrier& carrier = Node::CopyPrototype(original).release()->Add<Carrier>();
    carrier.pool = this;
    carrier.original = &original;
    carrier.originalLife = const_cast<Node*>(&original);
    return carrier;
}

void FGObjectPool::Recycle(Node* object) {
    if (!object || FarrowgateFacade::IsDuringQuit()) return;
    auto* carrier = object->Get<Carrier>();
    if (carrier && carrier->isInPool) return;
    if (carrier && carrier->originalLife && carrier->pool && carrier->pool == thePool) {
        thePool->Park(*carrier);
    } else {
        object->DestroyNow();
    }
}

void FGObjectPool::Park(Carrier& carrier) {
    Node& object = carrier.GetNode();
    carrier.isInPool = true;  // first, so that the hooks may ask for it again
    Parts parts;
    CollectParts(object, parts);
    for (IFG_Recyclable* part : parts) {
        Guarded("return to the pool", [&] { part->On_RootGo_RecycleToPool(object); });
    }
    object.SetActive(false);
    object.SetParent(&GetNode(), Keep::Local);
    object.EndTreeUse();
    carrier.recycleTime = Clock::Get().Now();
    parked_[carrier.original].push_back(&carrier);
}

bool FGObjectPool::IsFromPool(const Node& object) {
    return object.Get<Carrier>() != nullptr;
}

void FGObjectPool::BeginNewScene() {
    thePool = nullptr;
}

void FGObjectPool::OnUpdate() {
    double now = Clock::Get().Now();
    if (now < nextSweepTime_) return;
    nextSweepTime_ = now + kSweepInterval;
    for (auto& [original, carriers] : parked_) {
        const auto isFresh = [now](const Part<Carrier>& carrier) {
            return carrier && carrier->recycleTime > now - kExpireSeconds;
        };
        const auto firstFresh = std::ranges::find_if(carriers, isFresh);
        for (auto old = carriers.begin(); old != firstFresh; ++old) {
            if (*old) (*old)->GetNode().Destroy();
        }
        carriers.erase(carriers.begin(), firstFresh);
    }
    std::erase_if(parked_, [](const auto& entry) { return entry.second.empty(); });
}

void FGObjectPool::GiveBack(Node& object, const std::type_info& missingPart) {
    FGLog::LogError("The pooled {} has no {}", object.Name(), TypeName(missingPart));
    Recycle(&object);
}

}  // namespace fg
