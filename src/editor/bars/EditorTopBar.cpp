#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "core/scene/GameFacade.h"
#include "editor/EditedMap.h"
#include "editor/menu/MapDetailDialog.h"
#include "engine/app/Engine.h"
#include "engine/frame/Clock.h"
#include "engine/objects/ComponentType.h"
#include "engine/ui/text/Text.h"
#include "lobby/SceneLauncher.h"
#include "services/maps/MapProjectRecord.h"
#include "services/maps/saves/SaveCoordinator.h"
#include "ui/popups/ConfirmDialog.h"
#include "ui/scene/SceneSwitcher.h"
#include "ui/screen/TweenEffect_MoveShowHide.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/Widgets.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/OSOServices.h"

namespace fg {

/// Over the map that is being built: leaves it, saves it, tries it out, and leads to all else that concerns it as a
/// whole.
class EditorTopBar final : public Component {
  public:
    void OnStart() override {
        lastSave_ = Clock::Get().RealNow();
        Widget<Text>(GetNode(), "Safe/NameTF").SetText(Map()->DisplayName());
        Bind("Btn_Leave", &EditorTopBar::Leave);
        Bind("Group_Btn/Btn_Save", [](EditorTopBar&) { SaveCoordinator::Get().QuickSaveBeside(true); });
        Bind("Group_Btn/Btn_Menu", [](EditorTopBar&) { MapDetailDialog::Show(); });
        Bind("Group_Btn/Btn_Test", &EditorTopBar::AskToTry);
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
    static const std::shared_ptr<const MapProjectRecord>& Map() { return SceneFlowState::Get().enterArgs.mapProject; }

    /// The player isn't choosing a place on the map.
    static bool IsFree() { return SceneFlowState::Get().notifyFlags.IsAllClear(); }

    template <class Action>
    void Bind(const std::string& path, Action action) {
        ButtonAt(GetNode(), "Safe/" + path).AddListener(this, [this, action] {
            if (IsFree() && !SceneFlowState::Get().isSwitching) std::invoke(action, *this);
        });
    }

    void Leave() {
        const auto leave = [] { SceneSwitcher::Get().GoToWorkspace(); };
        EditedMap::Save() ? leave() : ConfirmDialog::ShowLocalized("Editor/ConfirmLeaveUnsaved", {this, leave});
    }

    void AskToTry() {
        const Callback<> go(this, &EditorTopBar::Try);
        const InfluenceData* homeless = FindHomeless();
        if (!homeless) return ConfirmDialog::ShowLocalized("Manual/ConfirmStartTestGame", go);
        ConfirmDialog::ShowLocalized("Editor/ConfirmTryHomeless", go, {}, homeless->DisplayName());
    }

    /// Whoever plays for this side has nothing to defend and can't build. Null when there is none.
    static const InfluenceData* FindHomeless() {
        const auto& things = GameFacade::Find<OSOServices>()->index;
        for (const InfluenceData& side : GameFacade::Find<InfluenceManager>()->All()) {
            if (side.isPlayerCanJoin && !things.HasHomebase(side.id)) return &side;
        }
        return nullptr;
    }
    void Try() {
        if (EditedMap::Save()) SceneLauncher::StartLanHost(Map(), {}, {}, EnterMode::EGM_MAP_TEST);
    }

    std::vector<TweenEffect_MoveShowHide*> parts_;
    double lastSave_ = 0;
};
REGISTER_COMPONENT(EditorTopBar);

}  // namespace fg
