#include "play/economy/BuildingEconomy.h"

#include "world/objects/OSOHost.h"

namespace fg {
namespace {

template <class T>
T Read(const OSOHost& building, const HashedName& key) {
    return building.Property<T>(key).value_or(T());
}

const HashedName kEnergyRange("Property_EnergyRange"), kWoodRange("Property_WoodCollectRange"),
    kStoneRange("Property_StoneCollectRange"), kStorageRange("Property_StorageBuffRange"),
    kBankRange("Proerty_BankBuffRange"), kStorageRate("Property_StorageBuffRate"), kBankRate("Property_BankBuffRate"),
    kMaintain("Property_Economy_Maintain"), kMax("Property_Economy_Max"), kExtra("Property_Economy_Extra");

}  // namespace

BuildingEconomy::BuildingEconomy(const OSOHost& building)
    : energyRange(Read<int>(building, kEnergyRange)),
      woodCollectRange(Read<int>(building, kWoodRange)),
      stoneCollectRange(Read<int>(building, kStoneRange)),
      storageBuffRange(Read<int>(building, kStorageRange)),
      bankBuffRange(Read<int>(building, kBankRange)),
      storageBuffRate(Read<float>(building, kStorageRate)),
      bankBuffRate(Read<float>(building, kBankRate)),
      maintain(Read<ResourceAmounts>(building, kMaintain)),
      most(Read<ResourceAmounts>(building, kMax)),
      extra(Read<ResourceAmounts>(building, kExtra)) {}

}  // namespace fg
