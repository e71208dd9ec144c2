#pragma once
#include "ui/dialog/SideSheet.h"

namespace fg {

class LevelUpRow;
class OSOHost;

/// The next level of one building, of the armour of all of them, or of the player's hero.
class ObjectLevelUpDialog final : public SideSheet {
  public:
    /// The building at which they are bought; null for the hero.
    static void Open(OSOHost* building);

    void OnOpen() override { Refresh(); }

  private:
    explicit ObjectLevelUpDialog(OSOHost* building);
    void Refresh();

    Ref<LevelUpRow> row_;  ///< in the list
};

}  // namespace fg
