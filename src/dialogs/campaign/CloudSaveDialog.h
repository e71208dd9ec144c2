#pragma once
#include "engine/frame/Routine.h"
#include "ui/dialog/FGDialog.h"

namespace fg {

/// Brings the progress of the campaign into the cloud, and from there to another device of the same account. It takes
/// the place of what was there.
class CloudSaveDialog final : public FGDialog {
  public:
    static void Open();

  private:
    CloudSaveDialog();
    /// Once in ten minutes, and if the player is sure. `replaced` is the text for where progress may be lost.
    void Begin(Routine<> (CloudSaveDialog::*work)(), const char* replaced);
    Routine<> Upload();
    Routine<> Download();
};

}  // namespace fg
