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
    /// Copies it into the folder that the player chooses in this area, and says where the copy is: the text `key`, or
    /// `key`ToFolder with the folder's name. `copy` is false when it fails.
    void OfferCopy(StorageArea area, std::string key, std::function<bool(const FolderPtr&)> copy);
    /// The same as Offer, once the player has said yes to a question with the file's name in it.
    void OfferAfter(std::string_view button, std::string questionKey, std::function<void()> action);

    const Callback<> onChanged_;

  private:
    void Rename();
    void Describe();
    void Move();

    std::shared_ptr<FileEntry> file_;
    std::string nameKey_;
};

}  // namespace fg
