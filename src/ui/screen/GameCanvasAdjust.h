#pragma once
#include "core/Common.h"
#include "engine/objects/ComponentType.h"

namespace fg {

/// Fits the canvas on its node to the screen. The interface is laid out for 1920 × 1080; wider screens show more at the
/// sides, narrower ones more above and below.
class GameCanvasAdjust final : public Component {
  public:
    /// How large the player wants the interface, as a slider shows it: 0 is the largest, 1 the smallest. Beyond the
    /// size that the layouts are made for it grows no further, since they wouldn't fit the screen.
    static float GetUIScaleProgress();
    static void SetUIScaleProgress(float progress);

    void OnEnable() override;
    void OnDisable() override;

  private:
    void ApplyCanvasScaling();
};

}  // namespace fg
