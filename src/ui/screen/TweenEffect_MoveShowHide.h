#pragma once
#include "core/Common.h"
#include "engine/base/Outline.h"
#include "engine/objects/Callback.h"
#include "engine/tween/Ease.h"
#include "engine/ui/layout/UiRect.h"

namespace fg {

/// Slides a panel into sight and out of it along one axis, in real time. The panel's template places it where it is
/// shown; `hidden` is its anchored coordinate out of sight, 0 when nothing else is said.
class TweenEffect_MoveShowHide final : public UiComponent {
  public:
    enum class ShowHideType { X_Dir, Y_Dir };

    static void DescribeFields(Fields& fields);

    void Initialize();  ///< once, before anything else

    /// `onDone` comes when the panel has arrived, at once when it is shown already.
    void Show(Callback<> onDone = {});
    /// `onDone` comes when the panel has left, and never when it is hidden already.
    void Hide(Callback<> onDone = {});
    void HideWithoutAnimation();

    bool IsShow() const { return isShow_; }  ///< from the beginning of the movement

  private:
    struct Move {
        float delay, seconds;
        Ease ease;
    };
    void Slide(float from, float to, const Move& move, Callback<> onDone);
    float ShownCoordinate() const { return shownPosition_[type_ == ShowHideType::X_Dir ? 0 : 1]; }
    void Place(float coordinate);

    ShowHideType type_ = ShowHideType::X_Dir;
    float hidden_ = 0;
    bool isInitShow_ = false;
    float showDelay_ = 0, showTime_ = 0.7f, hideDelay_ = 0, hideTime_ = 0.3f;
    Ease easeShow_ = Ease::OutBack, easeHide_ = Ease::InBack;

    Vec2 shownPosition_{0};
    bool isShow_ = false;
};

// Otherwise the declaration below would hide those for other types.
using engine::ReadValue;
bool ReadValue(std::string_view text, TweenEffect_MoveShowHide::ShowHideType& out);  ///< x, y

}  // namespace fg
