#pragma once
#include <vector>

#include "engine/objects/Ref.h"
#include "engine/physics/Collider.h"

namespace engine {

class ColliderGrid;
class Simulation;

/// What a component implements to hear what touches the colliders of its node and, beside a body, all those of the
/// body. Called after each physics step for each pair of colliders of which at least one belongs to a body; whether one
/// of them is a trigger makes no difference.
class ContactListener {
  public:
    ContactListener() { ++count_; }
    ContactListener(const ContactListener&) = delete;
    virtual ~ContactListener() { --count_; }
    static bool IsAnyThere() { return count_ > 0; }

    virtual void OnTouchBegin(Collider& /*own*/, Collider& /*other*/) {}
    virtual void OnTouch(Collider& /*own*/, Collider& /*other*/) {}  ///< in every step in which they touch
    /// Also when one of them was switched off, but not when it has been destroyed.
    virtual void OnTouchEnd(Collider& /*own*/, Collider& /*other*/) {}

  private:
    static inline int count_ = 0;
};

/// Tells the listeners what the last physics step has brought together; costs nothing while there are none.
class Contacts {
  public:
    void Report(const Simulation& simulation, const ColliderGrid& grid);

  private:
    struct Touch {
        std::pair<int, int> ids;  ///< the lower one first
        Part<Collider> first, second;
    };
    using Touches = std::vector<Touch>;
    using Call = void (ContactListener::*)(Collider&, Collider&);

    void Find(const Simulation& simulation, const ColliderGrid& grid);
    void Add(Collider& a, Collider& b);
    static bool Has(const Touches& touches, const Touch& touch);
    static void Tell(const Touch& touch, Call call);

    Touches touches_, before_;  // sorted by their ids
};

}  // namespace engine
