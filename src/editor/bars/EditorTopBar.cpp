#include "core/scene/SceneSwitcher.h"
#include "editor/files/EditedMap.h"
#include "engine/app/Engine.h"
#include "engine/frame/Clock.h"
#include "engine/objects/ComponentType.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "play/session/SceneLauncher.h"
#include "services/FileTroubles.h"
#include "services/maps/LocalFileManager.h"
#include "services/maps/SaveCoordinator.h"
#include "ui/dialogs/saves/LoadGameDialog.h"
#include "ui/dialogs/saves/RenameableListDialog.h"
#include "ui/framework/popups/ConfirmDialog.h"
#include "ui/framework/popups/FloatingToast.h"
#include "ui/framework/widget/FGButton.h"
#include "ui/framework/widget/Widgets.h"

namespace fg {

/// What can be done with the map as a whole while it is built.
class EditorTopBar final : public Component {
  public:
    void OnStart() override {
        lastSave_ = Clock::Get().RealNow();
        Widget<Text>(GetNode(), "Safe/NameTF").SetText(Map()->DisplayName());
        Bind("Btn_Leave", &EditorTopBar::Leave);
        Bind("Group_Btn/Btn_Picture", &EditorTopBar::TakePicture);
        Bind("Group_Btn/Btn_Save", [](EditorTopBar&) { EditedMap::Save(true); });
        Bind("Group_Btn/Btn_SaveAs", [](EditorTopBar&) { RenameableListDialog::Show(); });
        Bind("Group_Btn/Btn_Load", &EditorTopBar::ChooseVersion);
        Bind("Group_Btn/Btn_Test", &EditorTopBar::Play);
        Engine::Get().onQuit.Add(this, [] {
            if (!SceneFlowState::Get().isSwitching) EditedMap::Save(false);
        });
    }

    /// So that a crash or a power cut costs little.
    void OnUpdate() override {
        constexpr double kInterval = 120;  // real seconds
        const double now = Clock::Get().RealNow();
        if (now - lastSave_ < kInterval || SceneFlowState::Get().isSwitching) return;
        lastSave_ = now;
        SaveCoordinator::Get().QuickSave(false);
    }

  private:
    static const std::shared_ptr<const MapProjectRecord>& Map() { return SceneFlowState::Get().enterArgs.mapProject; }

    template <class Action>
    void Bind(const std::string& path, Action action) {
        ButtonAt(GetNode(), "Safe/" + path).AddListener(this, [this, action] {
            if (!SceneFlowState::Get().isSwitching) std::invoke(action, *this);
        });
    }

    void Leave() {
        const auto leave = [] { SceneSwitcher::Get().GoToWorkspace(); };
        EditedMap::Save(false) ? leave() : ConfirmDialog::ShowLocalized("Editor/ConfirmLeaveUnsaved", {this, leave});
    }

    void Play() {
        if (EditedMap::Save(false)) SceneLauncher::StartSinglePlay(Map());
    }

    void ChooseVersion() {
        LoadGameDialog::Show(Map()->folder + StoragePaths::kEditorSaves, {this, &EditorTopBar::Open});
    }

    /// The present version takes its place among the others, so that nothing is lost.
    void Open(const SaveRecord& version) {
        std::optional<SaveRecord> present = LocalFileManager::CreateSaveRecord(Texts::Get().Find("Editor/Former"));
        if (present && SaveCoordinator::Get().Save(*present, false))
            SceneSwitcher::Get().GoToWorldEditor({.mapProject = Map(), .savePath = version.Archive()});
    }

    void TakePicture() {
        EditedMap::TakePicture() ? FloatingToast::ShowLocalized("Editor/PictureTaken") : FileTroubles::TellNotSaved();
    }

    double lastSave_ = 0;
};
REGISTER_COMPONENT(EditorTopBar);

}  // namespace fg
