#pragma once
#include <string>

#include "world/objects/OSOComponent.h"

namespace fg {

/// A short text over a building, for the players of its own side, while the endless game runs and the camera sees it.
class OSO_CP_Sign : public OSOComponent {
  public:
    void OnBegin(const OSOInitContext& context) override;
    void OnTick() override;
    float TickInterval() const override;
    TimeKind TickTime() const override { return TimeKind::Real; }
    void OnDead(DeadReason) override { Hide(); }
    void OnEnd() override { Hide(); }

  protected:
    /// Empty while there is nothing to tell.
    virtual std::string Text() const = 0;

  private:
    Vec3 Place() const;
    void Hide();

    Ref<Node> sign_;
};

}  // namespace fg
