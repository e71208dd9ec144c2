#include "dialogs/files/FileOperateDialog.h"

#include "core/scene/GameFacade.h"
#include "dialogs/files/FolderChoiceDialog.h"
#include "dialogs/files/VirtualFolderListing.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "ui/popups/ConfirmDialog.h"
#include "ui/popups/FloatingToast.h"
#include "ui/popups/TextEditDialog.h"
#include "ui/popups/TextInputDialog.h"

namespace fg {

FileOperateDialog::FileOperateDialog(const std::string& templateName, const std::shared_ptr<FileEntry>& file,
                                     std::string nameKey, Callback<> onChanged)
    : FGDialog(templateName), onChanged_(std::move(onChanged)), file_(file), nameKey_(std::move(nameKey)) {
    Child<Text>("Core/Title").SetText(file->DisplayName());
    OnClick("Core/CloseBtn", &FileOperateDialog::Close);
    OnClick("Core/Group/Btn_Edit_Title", &FileOperateDialog::Rename);
    OnClick("Core/Group/Btn_Edit_Desc", &FileOperateDialog::Describe);
    OnClick("Core/Group/Btn_Move", &FileOperateDialog::Move);
}

void FileOperateDialog::Offer(std::string_view button, std::function<void()> action) {
    OnClick(button, [this, action = std::move(action)] {
        Close();
        action();
        onChanged_();
    });
}

// The next dialog outlives this one, so its answers belong to whoever wants to hear of the change.

void FileOperateDialog::OfferCopy(StorageArea area, std::string key, std::function<bool(const FolderPtr&)> copy) {
    OnClick("Core/Group/Btn_Clone", [this, area, key = std::move(key), copy = std::move(copy)] {
        Close();
        const auto act = [key, copy, onChanged = onChanged_](const FolderPtr& folder) {
            if (!copy(folder)) return;
            const std::string text = Texts::Get().Find(folder ? key + "ToFolder" : key);
            FloatingToast::Show(folder ? Texts::Fill(text, "{}", folder->name) : text, Color());
            onChanged();
        };
        FolderChoiceDialog::ShowForCopy(area, Callback<const FolderPtr&>::Unowned(act));
    });
}

void FileOperateDialog::OfferAfter(std::string_view button, std::string questionKey, std::function<void()> action) {
    OnClick(button, [this, questionKey = std::move(questionKey), action = std::move(action)] {
        Close();
        const auto act = [action, onChanged = onChanged_] {
            action();
            onChanged();
        };
        ConfirmDialog::ShowLocalized(questionKey, Callback<>::Unowned(act), {}, file_->DisplayName());
    });
}

void FileOperateDialog::Rename() {
    Close();
    const auto rename = [file = file_, onChanged = onChanged_](const std::string& name) {
        VirtualFolderListing::Describe(*file, name, file->desc.desc());
        onChanged();
    };
    TextInputDialog::Show(nameKey_, TextInputDialog::Result::Unowned(rename), file_->DisplayName());
}

void FileOperateDialog::Describe() {
    Close();
    const auto describe = [file = file_, onChanged = onChanged_](const std::string& text) {
        VirtualFolderListing::Describe(*file, file->desc.name(), text);
        onChanged();
    };
    TextEditDialog::Show(file_->desc.desc(), true, false, TextEditDialog::Result::Unowned(describe));
}

void FileOperateDialog::Move() {
    Close();
    const auto move = [file = file_, onChanged = onChanged_](const FolderPtr& folder) {
        GameFacade::Find<VirtualDirectoryStore>()->MoveFile(*file, folder);
        onChanged();
    };
    FolderChoiceDialog::Show(*file_, Callback<const FolderPtr&>::Unowned(move));
}

}  // namespace fg
