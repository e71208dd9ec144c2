#pragma once
#include <filesystem>

#include "dialogs/files/FileBrowserWindow.h"
#include "services/maps/VirtualFolderDiskStore.h"

namespace fg {

/// The scripts of the map that is being built, and those of the player's library: to choose one, and to look after
/// them.
class OutGameMainPanel final : public FileBrowserWindow {
  public:
    using ScriptPtr = VirtualFolderDiskStore::ScriptPtr;
    using Result = Callback<const ScriptPtr&>;

    /// Not called when the player leaves without a choice. Whoever writes a new one has chosen that.
    static void ShowPicker(Result onChosen);
    /// Only to look after them.
    static void ShowBrowser() { ShowPicker({}); }

  private:
    explicit OutGameMainPanel(Result onChosen);
    std::vector<FilePtr> ListFiles() override;
    void FillRow(const FileEntry& file, Node& row) override;
    void RefreshInfo() override;
    bool CanOperate() const override { return !onChosen_; }
    void Operate() override;

    ScriptPtr Script() const { return std::static_pointer_cast<TextFileEntry>(File()); }
    void AskForName();
    void Take(const std::filesystem::path& file, const std::string& text);
    void ShowText();
    void Choose();

    Result onChosen_;
};

}  // namespace fg
