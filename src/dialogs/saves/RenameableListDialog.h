#pragma once
#include "ui/dialog/FGDialog.h"

namespace fg {

struct SaveRecord;

/// Saves the game or the map that is open: into a new save with a name, or over an old one. Deletes old ones too.
class RenameableListDialog final : public FGDialog {
  public:
    static void Show();

    void OnOpen() override;
    bool IsForReading() const override { return true; }

  private:
    RenameableListDialog();
    void AskNewSave();
    void AskOverwrite(const SaveRecord& save);
    void AskDelete(const SaveRecord& save);

    std::vector<std::string> names_;  ///< of the saves that are there
};

}  // namespace fg
