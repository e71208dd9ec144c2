#pragma once
#include "world/objects/OSOComponent.h"

namespace fg {

/// A tap on the object selects it: "GUI_1" with its OSOHost*, unless the player is busy with something else.
class TapSelect_Cp final : public OSOComponent {
  public:
    void OnBegin(const OSOInitContext&) override;

  private:
    void OnTap();
};

}  // namespace fg
