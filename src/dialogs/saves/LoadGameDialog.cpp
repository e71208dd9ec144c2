#include "dialogs/saves/LoadGameDialog.h"

#include "core/scene/SceneFlowState.h"
#include "dialogs/saves/SaveCell.h"
#include "services/maps/DescFileIndex.h"
#include "services/maps/saves/SaveCoordinator.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/popups/ConfirmDialog.h"
#include "ui/widget/FGScrollList.h"

namespace fg {
namespace {

bool IsSomethingOpen() {
    const SceneId scene = SceneFlowState::Get().scene;
    return scene == SceneId::RUNTIME || scene == SceneId::EGM_EDIT;
}

}  // namespace

LoadGameDialog::LoadGameDialog(std::string saveFolder, Loaded onLoad)
    : FGDialog("saves/LoadGame"), saveFolder_(std::move(saveFolder)), onLoad_(std::move(onLoad)) {
    OnClick("Core/CloseBtn", &LoadGameDialog::Close);
}

void LoadGameDialog::Show(const std::string& saveFolder, Loaded onLoad) {
    SaveCoordinator::Get().Finish();
    const std::vector<SaveRecord> saves = DescFileIndex::ScanSaves(saveFolder);
    if (saves.size() == 1 && !IsSomethingOpen()) return onLoad(saves[0]);
    FGDialogManager::Get().OpenWindow(std::unique_ptr<FGDialog>(new LoadGameDialog(saveFolder, std::move(onLoad))));
}

void LoadGameDialog::OnOpen() {
    auto& list = Child<FGScrollList>("Core/List");
    list.CleanAll();
    SaveCoordinator::Get().Finish();
    for (SaveRecord& save : DescFileIndex::ScanSaves(saveFolder_)) {
        auto cell = std::make_unique<SaveCell>("saves/LoadSaveCell", std::move(save));
        cell->OnClick("Btn_Load", {this, &LoadGameDialog::AskToLoad});
        list.AddCellRender(std::move(cell));
    }
    ChildNode("Core/NoSaveTF").SetActive(list.AllCellRenderList().empty());
}

void LoadGameDialog::AskToLoad(const SaveRecord& save) {
    const auto load = [this, save] {
        Close();
        onLoad_(save);
    };
    IsSomethingOpen() ? ConfirmDialog::ShowLocalized("Manual/ConfirmLoadGame", {this, load}) : load();
}

}  // namespace fg
