#pragma once
#include "data/meta/records/BuildingMeta.h"

namespace fg {

/// A building of the attackers.
class GoblinBuildMeta final : public BuildingMeta, public IAreaDiameterMeta {
  public:
    int buildSize = 0;
    int areaDiameter = 0;

    void Serialize(MetaPropertyReader& reader) override;

    IVec2 BuildSize() const override { return IVec2(buildSize); }
    Struct_OSO_Type OSOType() const override;
    int AreaDiameter() const override { return areaDiameter; }
};

}  // namespace fg
