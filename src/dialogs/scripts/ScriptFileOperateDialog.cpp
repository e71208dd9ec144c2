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
    OfferCopy(StorageArea::Runtime, "Scripts/Copied", [script](const FolderPtr& folder) {
        return VirtualFolderDiskStore::DuplicateTextFile(*script, folder) != nullptr;
    });
    Offer("Core/Group/Btn_Library", [script] { VirtualFolderDiskStore::MoveToLibrary(*script); });
    OfferAfter("Core/Group/Btn_Delete", "Scripts/ConfirmDelete", [script] {
        EmbedScriptSettings::RemoveEverywhere(script->desc.guid());
        VirtualFolderDiskStore::DeleteEntry(*script);
    });
    Child<FGButton>("Core/Group/Btn_Free").SetInteractable(!ScriptSources::FileOf(*script).empty());
    Child<FGButton>("Core/Group/Btn_Library").SetInteractable(script->area != StorageArea::GameLibrary);
}

void ScriptFileOperateDialog::Show(const VirtualFolderDiskStore::ScriptPtr& script, Callback<> onChanged) {
    FGDialogManager::Get().OpenPopup(
        std::unique_ptr<FGDialog>(new ScriptFileOperateDialog(script, std::move(onChanged))));
}

}  // namespace fg
