#pragma once
#include "ui/dialog/SideSheet.h"

namespace fg {

struct InfluenceData;

/// The levels of attack and armour that each side has in the endless game. It begins with the goblins.
class InfluenceStateBrowserDialog final : public SideSheet {
  public:
    static void Show();

    void OnOpen() override;

  private:
    InfluenceStateBrowserDialog();
    const InfluenceData& Selected() const;
    void Turn(int steps);
    void FillList();

    size_t selected_ = 0;
};

}  // namespace fg
