#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "engine/objects/ComponentType.h"
#include "ui/scene/SceneFlowState.h"
#include "ui/screen/TweenEffect_MoveShowHide.h"
#include "ui/widget/Widgets.h"

namespace fg {

/// What the player should know of, at the left edge. Out of the way while something is placed or told.
class EventBarHUD final : public Component {
  public:
    void OnStart() override {
        slide_ = GetNode().Get<TweenEffect_MoveShowHide>();
        slide_->Initialize();
        FarrowgateFacade::NOTIFY().AddListener(Notices::kUiModeChanged, this, &EventBarHUD::Refresh);
        Refresh();  // a guest may come while somebody speaks
    }

  private:
    void Refresh() {
        if (SceneFlowState::Get().notifyFlags.IsAllClear()) {
            slide_->Show();
        } else {
            slide_->Hide();
        }
    }

    TweenEffect_MoveShowHide* slide_ = nullptr;
};
REGISTER_COMPONENT(EventBarHUD);

}  // namespace fg
