#pragma once
#include "engine/frame/Routine.h"
#include "ui/scene/ScreenCover.h"

namespace fg {

/// The gate that falls shut before a game and opens on it.
class SceneSwitchCover final : public ScreenCover {
  public:
    /// Over when nothing of the scene can be seen any more. A gate that is shut already stays so.
    static Routine<> Close();
    /// Nothing happens when there is no gate.
    static void Open();

    void OnCreate() override;

  protected:
    void Place(float shown) override;
};

}  // namespace fg
