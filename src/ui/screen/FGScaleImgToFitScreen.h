#pragma once
#include "core/Common.h"
#include "engine/ui/layout/UiRect.h"

namespace fg {

/// A background picture that covers the whole screen, whatever its shape, and is never smaller than its design.
class FGScaleImgToFitScreen final : public UiComponent {
  public:
    static void DescribeFields(Fields& fields);

    void OnEnable() override;
    void OnDisable() override;

  private:
    void Fit();

    Vec2 defaultSize_{1920, 1080};
};

}  // namespace fg
