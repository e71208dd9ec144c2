#pragma once
#include <string>

#include "ui/widget/FGScrollList.h"

namespace fg {

class BuildBarPanel;

/// Something that the player can build: how it looks, what it is called, and its price or how many are left. When it
/// can't be had now, the card says why.
class BuildBarCard final : public ListCell {
  public:
    BuildBarCard(std::string metaID, bool isStored, BuildBarPanel& bar);

    void Refresh() override;
    int SortOrder() const override;

  private:
    const std::string metaID_;
    const bool isStored_;
};

}  // namespace fg
