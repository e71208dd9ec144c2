#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "engine/objects/ComponentType.h"
#include "ui/scene/SceneFlowState.h"
#include "ui/widget/Widgets.h"

namespace fg {

/// The buttons with which something is placed are gone while somebody speaks: they would lie over the words.
class GivesWayToTalk final : public Component {
  public:
    void OnStart() override {
        FarrowgateFacade::NOTIFY().AddListener(Notices::kUiModeChanged, this, [this] {
            NodeAt(GetNode(), "Safe").SetActive(!SceneFlowState::Get().notifyFlags.isTalkBarShown);
        });
    }
};
REGISTER_COMPONENT(GivesWayToTalk);

}  // namespace fg
