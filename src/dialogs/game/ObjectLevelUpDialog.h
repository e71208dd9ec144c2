#pragma once
#include "ui/dialog/SideSheet.h"

namespace fg {

class LevelUpRow;
class OSOHost;

/// Levels for one building, for the armour of all of them, or for the player's hero: one with each tap.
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
