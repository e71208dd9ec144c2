/*
 * Turns a tap that TapRaycastPicker gives to this node into onReceiveTapEvent while the component
 * runs.
 */
#pragma once
#include "engine/objects/Callback.h"
#include "engine/objects/Component.h"
#include "input/TapRaycastPicker.h"

namespace engine {
class Fields;
}

namespace fg {

/// Lets the player tap the collider of its node.
class Mono_GameInput_ScreenTap_Agent final : public Component, public IScreenTapReceiver {
  public:
    static void DescribeFields(Fields& fields);  ///< alwaysOnTop

    Event<> onReceiveTapEvent;

    bool IsCanRespondTapEvent() const override { return IsRunning(); }
    bool IsAlwaysOnTop() const override { return isAlwaysOnTop_; }
    void OnTapPerformed() override { onReceiveTapEvent(); }

  private:
    // When true, the picker takes this receiver without measuring how far its model is.
    bool isAlwaysOnTop_ = false;
};

}  // namespace fg
