#pragma once
#include "world/objects/OSOComponent.h"

namespace fg {

class Mono_GameInput_ScreenTap_Agent;

/// Players select their own objects by a tap: Notices::kSelected with the OSOHost*, unless they are busy with something
/// else. Bridges only when scripts have given them buttons: else the tap is meant for whoever shall walk there.
class TapSelect_Cp final : public OSOComponent {
  public:
    void OnBegin(const OSOInitContext&) override;
    void OnSceneStarted() override { Refresh(); }
    void OnInfluenceChanged() override { Refresh(); }

  private:
    bool IsWay() const;
    void Refresh();
    void OnTap();

    Mono_GameInput_ScreenTap_Agent* agent_ = nullptr;
};

}  // namespace fg
