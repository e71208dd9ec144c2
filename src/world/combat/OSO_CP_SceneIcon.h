#pragma once
#include "world/objects/components/OSO_CP_Sign.h"

namespace fg {

/// "+3" over a building at which levels can be bought: those of its own attack, or of the armour of all buildings.
class OSO_CP_SceneIcon final : public OSO_CP_Sign {
  public:
    static constexpr const char* kAttack = "<icon=sword>";
    static constexpr const char* kArmour = "<color=info><icon=shield></color>";

    static bool IsNeededBy(const OSOHost& host);

  private:
    std::string Text() const override;
};

}  // namespace fg
