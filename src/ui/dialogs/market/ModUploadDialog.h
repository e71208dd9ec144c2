#pragma once
#include "engine/frame/Routine.h"
#include "ui/dialogs/files/ProjectBrowserDialog.h"

namespace fg {

/// The player's own maps, to publish them and to see what has become of that.
class ModUploadDialog final : public ProjectBrowserDialog {
  public:
    /// Asks the backend first. What goes wrong is shown to the player.
    static Routine<> Open();

  private:
    friend class ProjectBrowserDialog;
    ModUploadDialog();
    void RefreshInfo() override;
    void AskToPublish();
    void AskToTakeOff();
    Routine<> Publish();
    Routine<> TakeOff();
};

}  // namespace fg
