#pragma once
#include "world/objects/OSOComponent.h"

namespace fg {

/// Nobody else may build in a circle around the object.
class Common_BB_TerrainTileInfo_Reference_Barren final : public OSOComponent {
  public:
    explicit Common_BB_TerrainTileInfo_Reference_Barren(int diameter) : diameter_(diameter) {}

    void OnBegin(const OSOInitContext&) override;
    void OnEnd() override;

  private:
    void MarkTiles();

    int diameter_;  ///< in tiles
};

}  // namespace fg
