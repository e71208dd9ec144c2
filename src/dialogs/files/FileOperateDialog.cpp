/*
 * Puts the file's name in the title and ties buttons to actions that change the file. Derived
 * dialogs add their own buttons through Offer, OfferFolder and OfferAfter, while renaming and
 * describing are tied in the constructor. A click closes this dialog first, then acts at once or
 * opens another dialog for the answer that is still needed. Once the change is made, the callback
 * in onChanged_ reports it.
 */
#include "dialogs/files/FileOperateDialog.h"

#include "dialogs/files/FolderChoiceDialog.h"
#include "dialogs/files/VirtualFolderListing.h"
#include "engine/ui/text/Text.h"
#include "ui/popups/ConfirmDialog.h"
#include "ui/popups/TextEditDialog.h"
#include "ui/popups/TextInputDialog.h"

namespace fg {

FileOperateDialog::FileOperateDialog(const std::string& templateName, const std::shared_ptr<FileEntry>& file,
                                     std::string nameKey, Callback<> onChanged)
    : FGDialog(templateName), onChanged_(std::move(onChanged)), file_(file), nameKey_(std::move(nameKey)) {
    // `file` is dereferenced here, so a null one has to be turned away before construction.
    Child<Text>("Core/Title").SetText(file->DisplayName());
    OnClick("Core/CloseBtn", &FileOperateDialog::Close);
    OnClick("Core/Group/Btn_Edit_Title", &FileOperateDialog::Rename);
    OnClick("Core/Group/Btn_Edit_Desc", &FileOperateDialog::Describe);
}

void FileOperateDialog::Offer(std::string_view button, std::function<void()> action) {
    OnClick(button, [this, action = std::move(action)] {
        Close();
        action();
        onChanged_();
    });
}

// The next dialog outlives this one, so its answers belong to whoever wants to hear of the change.

void FileOperateDialog::OfferFolder(std::string_view button, std::vector<StorageArea> areas,
                                    std::function<void(StorageArea, const FolderPtr&)> action) {
    OnClick(button, [this, areas = std::move(areas), action = std::move(action)] {
        Close();
        // Holds copies of the action and of onChanged_ instead of `this`, because the answer comes
        // after this dialog has closed.
        const auto act = [action, onChanged = onChanged_](StorageArea area, const FolderPtr& folder) {
            action(area, folder);
            onChanged();
        };
        FolderChoiceDialog::Show(areas, FolderChoiceDialog::Result::Unowned(act));
    });
}

void FileOperateDialog::OfferAfter(std::string_view button, std::string questionKey, std::function<void()> action) {
    OnClick(button, [this, questionKey = std::move(questionKey), action = std::move(action)] {
        Close();
        const auto act = [action, onChanged = onChanged_] {
            action();
            onChanged();
        };
        // file_ is still read after Close(), so the dialog object has to last until this handler
        // returns.
        ConfirmDialog::ShowLocalized(questionKey, Callback<>::Unowned(act), {}, file_->DisplayName());
    });
}

void FileOperateDialog::Rename() {
    Close();
    const auto rename = [file = file_, onChanged = onChanged_](const std::string& name) {
        // Name and description are written together, so the present description is passed along
        // with the new name. It is read when the answer arrives, not when the question was asked.
        VirtualFolderListing::Describe(*file, name, file->desc.desc());
        onChanged();
    };
    TextInputDialog::Show(nameKey_, TextInputDialog::Result::Unowned(rename), file_->DisplayName());
}

void FileOperateDialog::Describe() {
    Close();
    const auto describe = [file = file_, onChanged = onChanged_](const std::string& text) {
        // The counterpart of Rename: here the name is the half that is kept.
        VirtualFolderListing::Describe(*file, file->desc.name(), text);
        onChanged();
    };
    TextEditDialog::Show(file_->desc.desc(), true, false, TextEditDialog::Result::Unowned(describe));
}

}  // namespace fg
