#pragma once
#include "data/meta/records/BuildingMeta.h"

namespace fg {

/// One level of a building that earns, stores or houses something.
class EconomyBuildMeta final : public BuildingMeta, public BuildAmounts, public AnAUpgradeMeta, public IHonorPriceMeta {
  public:
    int buildSize = 0;
    int needHomebaseLevel = 0;
    bool isNeedInsideEnergyRange = false;
    bool isCanAttackFlyUnit = false;
    bool hasHonorIcon = false;
    int honorPrice = 0;

    void Serialize(MetaPropertyReader& reader) override;

    IVec2 BuildSize() const override { return IVec2(buildSize); }
    Struct_OSO_Type OSOType() const override;
    int HonorPrice() const override { return honorPrice; }
    bool HasHonorIcon() const override { return hasHonorIcon; }
};

}  // namespace fg
