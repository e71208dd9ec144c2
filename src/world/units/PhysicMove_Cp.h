#pragma once
#include "engine/base/Math.h"
#include "world/objects/OSOComponent.h"

namespace fg {

/// Lets a unit be thrown about: it flies, comes down and goes on with what it wanted. Who comes down in the water is
/// gone. On who decides for the unit.
class PhysicMove_Cp final : public OSOComponent {
  public:
    /// Throws it, unless it is too heavy or flies through the air already. `influenceID` gets the credit if it doesn't
    /// survive.
    void AddInstantForce(Vec3 force, const std::string& influenceID);
    bool IsThrown() const { return isThrown_; }

    float TickInterval() const override { return isThrown_ ? 0 : kNever; }
    void OnTick() override;

  private:
    void Land();

    Vec3 velocity_{0};  ///< tiles a second
    bool isThrown_ = false;
};

}  // namespace fg
