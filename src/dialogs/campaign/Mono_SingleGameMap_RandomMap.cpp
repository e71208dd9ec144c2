#include "core/Common.h"
#include "engine/objects/ComponentType.h"
#include "input/Mono_GameInput_ScreenTap_Agent.h"
#include "services/SingleGameProgress.h"
#include "ui/popups/FloatingToast.h"
#include "ui/popups/MessageDialog.h"

namespace fg {

/// A land off the campaign's road that looks different every time. It can be seen after a certain level; so far nobody
/// can go there, which a tap tells.
class Mono_SingleGameMap_RandomMap final : public Component {
  public:
    static void DescribeFields(Fields& fields) {
        fields.Add("unlockedBy", &Mono_SingleGameMap_RandomMap::unlockMapID_);
        fields.Add("open", &Mono_SingleGameMap_RandomMap::open_);
        fields.Add("lock", &Mono_SingleGameMap_RandomMap::lock_);
    }

    void OnStart() override {
        const bool isOpen = SingleGameProgress::Get().IsLevelFinished(unlockMapID_);
        open_->SetActive(isOpen);
        lock_->SetActive(!isOpen);
        GetNode().GetOrAdd<Mono_GameInput_ScreenTap_Agent>().onReceiveTapEvent.Add(this, [isOpen] {
            if (!isOpen) return FloatingToast::ShowLocalized("Campaign/Locked");
            MessageDialog::ShowLocalized("Campaign/MapMissing");
        });
    }

  private:
    std::string unlockMapID_;  ///< the level that has to be won; empty for none, and then it stays locked
    Part<Node> open_, lock_;
};
REGISTER_COMPONENT(Mono_SingleGameMap_RandomMap);

}  // namespace fg
