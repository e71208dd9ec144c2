#pragma once
#include "core/Common.h"
#include "engine/objects/Component.h"

namespace fg {

/// Something that hides the whole screen for a while, on a root that lives through scene switches. It moves by itself:
/// tweens and delayed calls end with the scene that it hides.
class ScreenCover : public Component {
  public:
    void OnEnable() override;
    void OnUpdate() override;

    /// The screen is hidden completely.
    bool IsClosed() const { return shown_ >= 1 && !isOpening_; }
    bool IsOpening() const { return isOpening_; }
    /// Shows the screen again; then the cover is gone.
    void BeginOpening() { isOpening_ = true; }

  protected:
    /// 0 is outside the screen, 1 hides it.
    virtual void Place(float shown) = 0;

  private:
    float shown_ = 0;
    bool isOpening_ = false;
};

}  // namespace fg
