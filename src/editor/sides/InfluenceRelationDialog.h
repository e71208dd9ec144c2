#pragma once
#include "data/schema/InfluenceData.h"
#include "ui/dialog/FGDialog.h"

namespace fg {

/// What a side and the others think of each other: a tap goes on from neutral to allies, to enemies and back.
class InfluenceRelationDialog final : public FGDialog {
  public:
    static void Show(const std::string& side);

    void OnOpen() override;

  private:
    explicit InfluenceRelationDialog(std::string side);

    std::string side_;
};

}  // namespace fg
