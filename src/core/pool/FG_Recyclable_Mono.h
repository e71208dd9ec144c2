#pragma once
#include "core/pool/FGObjectPool.h"

namespace fg {

/// Base of the components that know their object comes from the pool and goes back to it.
///
/// When an object goes back, so do the pooled objects that were put under it, each to its own place; what else was put
/// there meanwhile and has such a component is destroyed.
class FG_Recyclable_Mono : public Component, public IFG_Recyclable {
  public:
    /// Gives its object back to the pool; some fade out first.
    virtual void CallToRecycleSelf();

    /// Complains about an object that should have come from the pool.
    void OnStart() override;

    // Whoever overrides these calls them first.
    void On_RootGo_FirstInitialize() override;
    void On_RootGo_RequestFromPool() override;
    void On_RootGo_RecycleToPool(Node& root) final;

  protected:
    /// Cleans up what the last user left; once at every return.
    virtual void OnRecycledToPool() {}

  private:
    bool isCreatedByPool_ = false;
    bool isRecycled_ = false;
};

}  // namespace fg
