#include "dialogs/scripts/ScriptFileOperateDialog.h"

#include "dialogs/scripts/ScriptFilePicker.h"
#include "script/EmbedScriptSettings.h"
#include "services/maps/ScriptSources.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/popups/ConfirmDialog.h"
#include "ui/widget/FGButton.h"

namespace fg {

ScriptFileOperateDialog::ScriptFileOperateDialog(const VirtualFolderDiskStore::ScriptPtr& script, Callback<> onChanged)
    : FileOperateDialog("scripts/Operate", script, "Scripts/Name", std::move(onChanged)) {
    OnClick("Core/Group/Btn_File", [this, script] {
        Close();
        const auto follow = [script, onChanged = onChanged_](const std::filesystem::path& file,
                                                             const std::string& text) {
            const auto take = [=] {
                if (script->SetText(text)) ScriptSources::Follow(*script, file);
                onChanged();
            };
            const std::string former = script->Text();
            const bool isOnlyHere = !former.empty() && former != text && ScriptSources::FileOf(*script).empty();
            isOnlyHere ? ConfirmDialog::ShowLocalized("Scripts/ConfirmFile", Callback<>::Unowned(take)) : take();
        };
        ScriptFilePicker::Show(ScriptFilePicker::Result::Unowned(follow));
    });
    Offer("Core/Group/Btn_Free", [script] { ScriptSources::Follow(*script, {}); });
    const std::vector<StorageArea> all{StorageArea::Runtime, StorageArea::GameLibrary};
    // Other maps may use what is in the library: it can only be copied from there.
    OfferFolder("Core/Group/Btn_Move", script->area == StorageArea::Runtime ? all : std::vector{script->area},
                [script](StorageArea area, const FolderPtr& folder) {
                    VirtualFolderDiskStore::MoveTextFile(*script, area, folder);
                });
    OfferFolder("Core/Group/Btn_Clone", all, [script](StorageArea area, const FolderPtr& folder) {
        VirtualFolderDiskStore::DuplicateTextFile(*script, area, folder);
    });
    OfferAfter("Core/Group/Btn_Delete", "Scripts/ConfirmDelete", [script] {
        EmbedScriptSettings::RemoveEverywhere(script->desc.guid());
        VirtualFolderDiskStore::DeleteEntry(*script);
    });
    Child<FGButton>("Core/Group/Btn_Free").SetInteractable(!ScriptSources::FileOf(*script).empty());
}

void ScriptFileOperateDialog::Show(const VirtualFolderDiskStore::ScriptPtr& script, Callback<> onChanged) {
    FGDialogManager::Get().OpenPopup(
        std::unique_ptr<FGDialog>(new ScriptFileOperateDialog(script, std::move(onChanged))));
}

}  // namespace fg
