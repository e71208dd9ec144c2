#pragma once
#include "ui/dialog/SideSheet.h"

namespace fg {

/// What the player's side can make stronger in the endless game. Those with the fewest levels stand first; they keep
/// their places while it is open, so that one can tap again and again.
class AnALevelUpListDialog final : public SideSheet {
  public:
    static void Open();

    void OnOpen() override;

  private:
    AnALevelUpListDialog();
    void Refresh();
};

}  // namespace fg
