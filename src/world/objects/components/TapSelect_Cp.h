#pragma once
#include "world/objects/OSOComponent.h"

namespace fg {

class Mono_GameInput_ScreenTap_Agent;

/// Players select their own objects by a tap: Notices::kSelected with the OSOHost*, unless they are busy with something
/// else.
class TapSelect_Cp final : public OSOComponent {
  public:
    void OnBegin(const OSOInitContext&) override;
    void OnSceneStarted() override { OnInfluenceChanged(); }
    void OnInfluenceChanged() override;

  private:
    void OnTap();

    Mono_GameInput_ScreenTap_Agent* agent_ = nullptr;
};

}  // namespace fg
