#include "engine/physics/Contacts.h"

#include "engine/objects/Node.h"
#include "engine/physics/ColliderGrid.h"
#include "engine/physics/Simulation.h"

namespace engine {
namespace {

constexpr float kContactGap = 0.02f;  // what lies on something is that near

template <class Visit>
void VisitListeners(const Node& node, Visit visit) {
    for (size_t i = 0; i < node.Components().size(); ++i) {  // by index: a listener may add components
        Component* component = node.Components()[i];
        auto* listener = dynamic_cast<ContactListener*>(component);
        if (listener && component->IsRunning()) visit(*listener);
    }
}

template <class Visit>
void VisitListeners(const Collider& collider, Visit visit) {
    const Node& node = collider.GetNode();
    const Body* body = collider.GetBody();
    VisitListeners(node, visit);
    if (body && &body->GetNode() != &node) VisitListeners(body->GetNode(), visit);
}

bool HasListener(const Collider& collider) {
    bool has = false;
    VisitListeners(collider, [&](ContactListener&) { has = true; });
    return has;
}

bool AreNear(const Bounds& a, const Bounds& b) {
    return glm::all(glm::lessThanEqual(a.min, b.max + kContactGap)) &&
           glm::all(glm::lessThanEqual(b.min, a.max + kContactGap));
}

bool DoTouch(const Collider& a, const Collider& b) {
    return AreNear(a.WorldBounds(), b.WorldBounds()) && (HasListener(a) || HasListener(b)) &&
           GapBetween(a.Form(), b.Form()).distance <= kContactGap;
}

}  // namespace

void Contacts::Report(const Simulation& simulation, const ColliderGrid& grid) {
    if (!ContactListener::IsAnyThere()) return touches_.clear();
    std::swap(touches_, before_);
    touches_.clear();
    Find(simulation, grid);
    for (const Touch& touch : before_) {
        if (!Has(touches_, touch)) Tell(touch, &ContactListener::OnTouchEnd);
    }
    for (const Touch& touch : touches_) {
        if (!Has(before_, touch)) Tell(touch, &ContactListener::OnTouchBegin);
        Tell(touch, &ContactListener::OnTouch);
    }
}

void Contacts::Find(const Simulation& simulation, const ColliderGrid& grid) {
    for (const Body* body : simulation.Bodies()) {
        for (Collider* own : body->colliders_) {
            const RoundedBox& form = own->Form();
            uint32_t layers = simulation.CollidingLayers(own->GetNode().Layer());
            grid.VisitNear({form.center.x, form.center.z}, form.GroundReach() + kContactGap, layers,
                           [&](const auto& entry, float) {
                               if (entry.collider->GetBody() != body && DoTouch(*own, *entry.collider))
                                   Add(*own, *entry.collider);
                           });
        }
    }
    // Two bodies have found each other twice.
    std::ranges::sort(touches_, {}, &Touch::ids);
    auto doubles = std::ranges::unique(touches_, {}, &Touch::ids);
    touches_.erase(doubles.begin(), doubles.end());
}

void Contacts::Add(Collider& a, Collider& b) {
    bool isInOrder = a.Id() < b.Id();
    Collider& first = isInOrder ? a : b;
    Collider& second = isInOrder ? b : a;
    touches_.push_back({{first.Id(), second.Id()}, &first, &second});
}

bool Contacts::Has(const Touches& touches, const Touch& touch) {
    return std::ranges::binary_search(touches, touch.ids, {}, &Touch::ids);
}

void Contacts::Tell(const Touch& touch, Call call) {
    auto tell = [&](const Part<Collider>& own, const Part<Collider>& other) {
        if (!own || !other) return;
        VisitListeners(*own, [&](ContactListener& listener) {
            if (own && other) Guarded("ContactListener", [&] { (listener.*call)(*own, *other); });
        });
    };
    tell(touch.first, touch.second);
    tell(touch.second, touch.first);
}

}  // namespace engine
