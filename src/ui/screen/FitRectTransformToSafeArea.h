#pragma once
#include "core/Common.h"
#include "engine/ui/layout/UiRect.h"

namespace fg {

/// Stretches its rectangle, a child of the canvas, over the part of the screen that no notch or corner covers.
class FitRectTransformToSafeArea final : public UiComponent {
  public:
    void OnEnable() override;
    void OnDisable() override;

  private:
    void Fit();
};

}  // namespace fg
