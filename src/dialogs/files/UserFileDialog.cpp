/*
 * Shows the entries of a folder as rows and turns a tap into either a step to another folder or a
 * call of the subclass's Choose. Enter fills entries_, and the grid then has Fill draw its rows
 * from entries_ and marked_. Whatever changes one of the two has to refresh the grid as well.
 */
#include "dialogs/files/UserFileDialog.h"

#include "dialogs/files/Mono_FileSystem_Display_Cell_Normal.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Theme.h"
#include "engine/ui/layout/ItemGrid.h"
#include "engine/ui/text/Text.h"

namespace fg {

UserFileDialog::UserFileDialog(const std::string& templateName, std::vector<std::string> endings, std::string icon)
    : FGDialog(templateName), endings_(std::move(endings)), icon_(std::move(icon)) {
    OnClick("Core/CloseBtn", &UserFileDialog::Close);
    Child<ItemGrid>("Core/List").SetProvider({this, &UserFileDialog::Fill});
}

void UserFileDialog::Enter(const std::filesystem::path& folder) {
    entries_ = UserFiles::List(folder, endings_);
    // The parent goes in front as entry 0, which Fill relies on to name it "..". At a root,
    // parent_path is the root itself, so that row leads back to the same folder.
    entries_.insert(entries_.begin(), {folder.parent_path(), true});
    Child<ItemGrid>("Core/List").SetCount(static_cast<int>(entries_.size()), true);
    Child<ItemGrid>("Core/List").RefreshShown();
    Child<Text>("Core/FolderTF").SetText(folder.string());
    Choose({});
}

void UserFileDialog::Mark(const std::filesystem::path& file) {
    marked_ = file;
    Child<ItemGrid>("Core/List").RefreshShown();
}

void UserFileDialog::Fill(int index, Node& row) {
    const UserFiles::Entry entry = entries_[static_cast<size_t>(index)];
    const std::string name = index == 0 ? ".." : entry.path.filename().string();
    // The callback holds its own copy of the entry: Enter replaces entries_, and a reference into
    // it would dangle.
    const Callback<> onTap(this, [this, entry] { entry.isFolder ? Enter(entry.path) : Choose(entry.path); });
    Widget<Mono_FileSystem_Display_Cell_Normal>(row, "").Refresh(name, entry.path == marked_, onTap);
    Widget<Picture>(row, "Wrap/Icon").SetSprite(Theme::Get().FindSprite(entry.isFolder ? "icon/folder" : icon_));
}

}  // namespace fg
