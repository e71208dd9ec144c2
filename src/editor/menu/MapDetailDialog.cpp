#include "editor/menu/MapDetailDialog.h"

#include "core/scene/GameFacade.h"
#include "dialogs/saves/LoadGameDialog.h"
#include "dialogs/saves/RenameableListDialog.h"
#include "dialogs/scripts/BlocksDialog.h"
#include "dialogs/scripts/EmbeddedScriptListDialog.h"
#include "dialogs/scripts/OutGameMainPanel.h"
#include "editor/EditedMap.h"
#include "editor/fill/MapFillDialog.h"
#include "editor/pick/MapTilePickTool.h"
#include "editor/sides/InfluenceListDialog.h"
#include "engine/ui/text/Texts.h"
#include "services/FileTroubles.h"
#include "services/maps/LocalFileManager.h"
#include "services/maps/saves/SaveCoordinator.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/popups/FloatingToast.h"
#include "ui/scene/SceneSwitcher.h"

namespace fg {
namespace {

/// The present version takes its place among the others, so that nothing is lost.
void Open(const SaveRecord& version) {
    std::optional<SaveRecord> present = LocalFileManager::CreateSaveRecord(Texts::Get().Find("Editor/Former"));
    if (present && SaveCoordinator::Get().Save(*present, false))
        SceneSwitcher::Get().GoToWorldEditor(
            {.mapProject = SceneFlowState::Get().enterArgs.mapProject, .savePath = version.Archive()});
}

void ChooseVersion() {
    const std::string& map = SceneFlowState::Get().enterArgs.mapProject->folder;
    LoadGameDialog::Show(map + StoragePaths::kEditorSaves, LoadGameDialog::Loaded::Unowned(Open));
}

void TakePicture() {
    EditedMap::TakePicture() ? FloatingToast::ShowLocalized("Editor/PictureTaken") : FileTroubles::TellNotSaved();
}

}  // namespace

MapDetailDialog::MapDetailDialog() : FGDialog("editor/Menu") {
    OnClick("Core/Group/Btn_Influence", [] { InfluenceListDialog::Show(); });
    OnClick("Core/Group/Btn_UnitFill", [] { MapFillDialog::Show(); });
    OnClick("Core/Group/Btn_Scripts", [] { EmbeddedScriptListDialog::OpenGlobal(); });
    OnClick("Core/Group/Btn_Blocks", [] { BlocksDialog::Show(nullptr); });
    OnClick("Core/Group/Btn_BrowserScript", [] { OutGameMainPanel::ShowBrowser(); });
    OnClick("Core/Group/Btn_Info",
            [] { GameFacade::Find<MapTilePickTool>()->Open(TilePickMode::ViewInfo, IVec2(-1), {}); });
    OnClick("Core/Group/Btn_Picture", [this] {
        Close();
        TakePicture();
    });
    OnClick("Core/Group/Btn_Save", [this] {
        RenameableListDialog::Show();
        Close();
    });
    OnClick("Core/Group/Btn_Load", [this] {
        ChooseVersion();
        Close();
    });
    OnClick("Core/CloseBtn", &MapDetailDialog::Close);
}

void MapDetailDialog::Show() {
    FGDialogManager::Get().OpenWindow(std::unique_ptr<FGDialog>(new MapDetailDialog));
}

}  // namespace fg
