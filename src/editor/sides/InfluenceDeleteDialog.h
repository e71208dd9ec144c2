#pragma once
#include "data/schema/InfluenceData.h"
#include "ui/dialog/FGDialog.h"

namespace fg {

/// Removes a side of the map: all that it owns goes to another side, or with it.
class InfluenceDeleteDialog final : public FGDialog {
  public:
    static void Show(const std::string& side);

    void OnOpen() override { Refresh(); }

  private:
    explicit InfluenceDeleteDialog(std::string side);
    bool IsHandedOver() const;
    void Refresh();
    void Confirm();

    const std::string side_;
    std::string heir_;  ///< empty for none yet
};

}  // namespace fg
