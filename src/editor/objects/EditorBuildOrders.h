#pragma once
#include "play/construction/BuildModeController.h"

namespace fg {

class EditHistory;
class EditedObjects;

/// In the world editor everything is free, and there is no end to it.
class EditorBuildOrders final : public IBuildOrders {
  public:
    EditorBuildOrders(EditedObjects& objects, EditHistory& history) : objects_(objects), history_(history) {}

    bool CanHave(const BuildPlan&, int) const override { return true; }
    void Place(const BuildPlan& plan) override;

  private:
    EditedObjects& objects_;
    EditHistory& history_;
};

}  // namespace fg
