#pragma once
#include "engine/objects/Callback.h"
#include "world/objects/DeadReason.h"

namespace fg {

/// How an object goes when it leaves a body: sinking, falling, bursting. An ability of its template, in combat/deaths/;
/// on every peer. Without one it is gone at once; of several the last one counts, so that a template can have another
/// than the one that it uses.
class IDeathEffect {
  public:
    /// Calls `finished` once, when nothing is to be seen any more.
    virtual void Play(DeadReason reason, Callback<> finished) = 0;
    /// Tiles around the object, in which its death harms others; 0 for most.
    virtual float HarmRange() const { return 0; }

  protected:
    ~IDeathEffect() = default;
};

}  // namespace fg
