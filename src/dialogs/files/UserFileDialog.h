#pragma once
#include "engine/files/UserFiles.h"
#include "ui/dialog/FGDialog.h"

namespace fg {

/// Base of the windows in which players choose one of the files that they have beside the game. Their templates have
/// Core/List, of files/FolderRow, and Core/FolderTF.
class UserFileDialog : public FGDialog {
  protected:
    /// For files with one of these endings, such as ".png".
    UserFileDialog(const std::string& templateName, std::vector<std::string> endings, std::string icon);

    /// Shows what lies there. Call it first.
    void Enter(const std::filesystem::path& folder);
    /// The file whose row is lit; empty for none.
    void Mark(const std::filesystem::path& file);
    /// A file was tapped, or another folder entered: then the path is empty.
    virtual void Choose(const std::filesystem::path& file) = 0;

  private:
    void Fill(int index, Node& row);

    std::vector<std::string> endings_;
    std::string icon_;
    std::vector<UserFiles::Entry> entries_;  // the first leads up
    std::filesystem::path marked_;
};

}  // namespace fg
