#pragma once
#include <functional>
#include <memory>

#include "services/maps/VirtualDirectoryStore.h"
#include "ui/dialog/FGDialog.h"

namespace fg {

/// Base of the dialogs that offer what can be done with a file besides its use.
class FileOperateDialog : public FGDialog {
  protected:
    /// `nameKey` asks for a new name.
    FileOperateDialog(const std::string& templateName, const std::shared_ptr<FileEntry>& file, std::string nameKey,
                      Callback<> onChanged);

    /// Does it and tells that the file has changed. The dialog closes first.
    void Offer(std::string_view button, std::function<void()> action);
    /// The same, once the player has chosen a folder in one of these areas, or none there.
    void OfferFolder(std::string_view button, std::vector<StorageArea> areas,
                     std::function<void(StorageArea, const FolderPtr&)> action);
    /// The same as Offer, once the player has said yes to a question with the file's name in it.
    void OfferAfter(std::string_view button, std::string questionKey, std::function<void()> action);

    const Callback<> onChanged_;

  private:
    void Rename();
    void Describe();

    std::shared_ptr<FileEntry> file_;
    std::string nameKey_;
};

}  // namespace fg
