#pragma once
#include "engine/objects/Callback.h"
#include "ui/scene/ScreenCover.h"

namespace fg {

/// A lighter way than the gate to go from one scene to the next: the picture goes dark and comes back.
class FakeTransitionFacade final : public ScreenCover {
  public:
    /// Calls `action` once nothing can be seen, and waits for the scene to which that may lead. One at a time: a second
    /// call is ignored.
    static void Play(Callback<> action);

    void OnUpdate() override;

  protected:
    void Place(float shown) override;

  private:
    Callback<> action_;
    bool wasCalled_ = false;
};

}  // namespace fg
