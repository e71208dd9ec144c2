#pragma once
#include "engine/frame/Routine.h"
#include "services/maps/BlockProject.h"
#include "ui/dialog/FGDialog.h"

namespace fg {

class OSOHost;

/// Leads to the page of blocks in the player's browser, and goes by itself once that is open.
class BlocksDialog final : public FGDialog {
  public:
    /// See BlockEditor::Open. What is missing is told.
    static void Show(OSOHost* thing, const std::optional<BlockProject>& project = {});

  private:
    explicit BlocksDialog(bool isOpening);  ///< false: the player has to open the page
    Routine<> WaitForPage(bool isOpening);
    void CopyAddress();
};

}  // namespace fg
