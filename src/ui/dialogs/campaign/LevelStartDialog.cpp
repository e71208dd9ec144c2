#include "ui/dialogs/campaign/LevelStartDialog.h"

#include "core/FGLog.h"
#include "core/scene/GameFacade.h"
#include "play/session/SceneLauncher.h"
#include "services/maps/DescFileIndex.h"
#include "services/maps/LocalFileManager.h"
#include "services/maps/LocalModStore.h"
#include "ui/dialogs/campaign/CampaignLevelMap.h"
#include "ui/dialogs/campaign/MapInfoPanel.h"
#include "ui/dialogs/saves/LoadGameDialog.h"
#include "ui/framework/dialog/FGDialogManager.h"
#include "ui/framework/popups/ConfirmDialog.h"
#include "ui/framework/popups/FloatingToast.h"

namespace fg {
namespace {

const std::string kButtons = "Core/GroupBtn/";

}  // namespace

LevelStartDialog::LevelStartDialog(std::shared_ptr<const MapProjectRecord> map)
    : FGDialog("campaign/LevelStart"), map_(std::move(map)) {
    MapInfoPanel::Show(ChildNode("Core/Group_MapInfo"), *map_);
    OnClick("Core/CloseBtn", &LevelStartDialog::Close);
    OnClick(kButtons + "Btn_Start", [this] { SceneLauncher::StartSinglePlay(map_); });
    OnClick(kButtons + "Btn_Load", &LevelStartDialog::ChooseSave);
    OnClick(kButtons + "Btn_Update", &LevelStartDialog::AskToUpdate);
}

bool LevelStartDialog::Open(const std::string& mapID) {
    std::shared_ptr<const MapProjectRecord> map = GameFacade::Find<DescFileIndex>()->FindProject(mapID);
    if (!map) {
        FGLog::LogWarning("无法加载地图: " + mapID);
        return false;
    }
    FGDialogManager::Get().OpenWindow(std::unique_ptr<FGDialog>(new LevelStartDialog(std::move(map))));
    return true;
}

void LevelStartDialog::OnOpen() {
    const LocalModRecord* mod = GameFacade::Find<LocalModStore>()->Find(map_->desc.guid());
    ChildNode(kButtons + "Btn_Load").SetActive(LocalFileManager::HasRuntimeSaves(*map_));
    ChildNode(kButtons + "Btn_Update").SetActive(mod && mod->HasNewerVersion());
}

/// Perhaps with another hero.
void LevelStartDialog::OnClose() {
    if (auto* map = GameFacade::Find<CampaignLevelMap>()) map->Refresh();
}

void LevelStartDialog::ChooseSave() {
    LoadGameDialog::Show(
        LocalFileManager::RuntimeSaveFolder(*map_),
        {this, [this](const SaveRecord& save) { SceneLauncher::StartSinglePlay(map_, save.Archive()); }});
}

void LevelStartDialog::AskToUpdate() {
    ConfirmDialog::ShowLocalized(
        "Manual/ConfirmUpdateMod_Map",
        {this, [this] {
             GameFacade::Find<LocalModStore>()->UpdateMod(
                 map_->desc.guid(), {this, [this](const std::string& error) {
                                         FloatingToast::ShowLocalized(error.empty() ? "Manual/Toast_Update_Succeed"
                                                                                    : "Manual/Toast_Update_Failed");
                                         if (error.empty()) Close();
                                     }});
         }});
}

}  // namespace fg
