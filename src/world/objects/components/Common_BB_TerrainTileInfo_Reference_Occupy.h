#pragma once
#include <string_view>

#include "data/meta/objects/Struct_OSO_Type.h"
#include "world/map/TileInfo.h"
#include "world/objects/OSOComponent.h"

namespace fg {

/// Tells the tiles under the object's footprint that it stands there.
class Common_BB_TerrainTileInfo_Reference_Occupy final : public OSOComponent {
  public:
    using Slot = Ref<OSOHost> TileInfo::*;

    explicit Common_BB_TerrainTileInfo_Reference_Occupy(Slot slot = &TileInfo::buildingOccupant) : slot_(slot) {}

    /// What is built stands on tiles that nobody else may have, but for what lies under others.
    static bool IsNeededBy(const Struct_OSO_Type& type, std::string_view metaID, bool isEdited);

    void OnBegin(const OSOInitContext&) override;
    void OnEnd() override;

  private:
    template <class Action>
    void ForEachTile(Action action);

    Slot slot_;
};

}  // namespace fg
