#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "core/scene/GameFacade.h"
#include "engine/objects/ComponentType.h"
#include "hud/bars/BuildBarPanel.h"
#include "ui/scene/SceneFlowState.h"
#include "ui/screen/TweenEffect_MoveShowHide.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/Widgets.h"
#include "world/influence/GamePlayers.h"
#include "world/objects/OSOServices.h"

namespace fg {

/// The button with which building begins, for those who have a home base.
class HUDBarShowHide final : public Component {
  public:
    void OnStart() override {
        slide_ = GetNode().Get<TweenEffect_MoveShowHide>();
        slide_->Initialize();
        ButtonAt(GetNode(), "Btn").AddListener(this, [this] {
            GetNode().Parent()->Find("BuildBar")->Get<BuildBarPanel>()->Open();
        });
        FarrowgateFacade::NOTIFY().AddListener(Notices::kUiModeChanged, this, &HUDBarShowHide::Refresh);
        FarrowgateFacade::NOTIFY().AddListener(Notices::kHomebasesChanged, this, &HUDBarShowHide::Refresh);
        Refresh();
    }

  private:
    void Refresh() {
        const auto& homebases = GameFacade::Find<OSOServices>()->index;
        const bool hasHomebase = homebases.GetMaxHomebaseLevel(GamePlayers::Self().influenceID) > 0;
        if (hasHomebase && SceneFlowState::Get().notifyFlags.IsAllClear()) {
            slide_->Show();
        } else {
            slide_->Hide();
        }
    }

    TweenEffect_MoveShowHide* slide_ = nullptr;
};
REGISTER_COMPONENT(HUDBarShowHide);

}  // namespace fg
