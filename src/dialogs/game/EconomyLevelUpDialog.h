#pragma once
#include "ui/dialog/SideSheet.h"

namespace fg {

class OSOHost;

/// Extends an economy building in the endless game, or as many of its kind as can be paid.
class EconomyLevelUpDialog final : public SideSheet {
  public:
    static void Open(OSOHost& building);

    void OnOpen() override { Refresh(); }

  private:
    explicit EconomyLevelUpDialog(OSOHost& building);
    void Refresh();
    void Ask(bool isLevelUpAll);

    Ref<OSOHost> building_;
};

}  // namespace fg
