#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "editor/EditedMap.h"
#include "editor/menu/MapDetailDialog.h"
#include "engine/app/Engine.h"
#include "engine/frame/Clock.h"
#include "engine/objects/ComponentType.h"
#include "engine/ui/text/Text.h"
#include "services/maps/MapProjectRecord.h"
#include "services/maps/saves/SaveCoordinator.h"
#include "ui/screen/TweenEffect_MoveShowHide.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/Widgets.h"

namespace fg {

/// Over the map that is being built: saves it, and leads to all else that concerns it as a whole.
class EditorTopBar final : public Component {
  public:
    void OnStart() override {
        lastSave_ = Clock::Get().RealNow();
        Widget<Text>(GetNode(), "Safe/NameTF").SetText(SceneFlowState::Get().enterArgs.mapProject->DisplayName());
        Bind("Btn_Save", [] { SaveCoordinator::Get().QuickSaveBeside(true); });
        Bind("Btn_Menu", MapDetailDialog::Show);
        GetNode().Collect(parts_);
        for (TweenEffect_MoveShowHide* part : parts_) part->Initialize();
        FarrowgateFacade::NOTIFY().AddListener(Notices::kUiModeChanged, this, [this] {
            for (TweenEffect_MoveShowHide* part : parts_) IsFree() ? part->Show() : part->Hide();
        });
        Engine::Get().onQuit.Add(this, [] {
            if (!SceneFlowState::Get().isSwitching) EditedMap::Save();
        });
    }

    /// So that a crash or a power cut costs little.
    void OnUpdate() override {
        constexpr double kInterval = 120;  // real seconds
        const double now = Clock::Get().RealNow();
        if (now - lastSave_ < kInterval || SceneFlowState::Get().isSwitching) return;
        lastSave_ = now;
        SaveCoordinator::Get().QuickSaveBeside(false);
    }

  private:
    /// The player isn't choosing a place on the map.
    static bool IsFree() { return SceneFlowState::Get().notifyFlags.IsAllClear(); }

    void Bind(const std::string& button, void (*action)()) {
        ButtonAt(GetNode(), "Safe/Group_Btn/" + button).AddListener(this, [action] {
            if (IsFree() && !SceneFlowState::Get().isSwitching) action();
        });
    }

    std::vector<TweenEffect_MoveShowHide*> parts_;
    double lastSave_ = 0;
};
REGISTER_COMPONENT(EditorTopBar);

}  // namespace fg
