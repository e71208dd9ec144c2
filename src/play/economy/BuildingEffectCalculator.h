#pragma once
#include <set>

#include "core/Common.h"
#include "engine/objects/Ref.h"
#include "world/influence/Side.h"

namespace fg {

class EconomyManager;
class OSOHost;
class OSOServices;

/// Writes on the tiles how far the buildings of a side reach: with energy, for wood and stone, as storages and banks.
/// Once a frame at most, on every peer, when something has changed; Notices::kEffectsCalculated tells the side, and the
/// economy counts anew.
class BuildingEffectCalculator : public Trackable {
  public:
    BuildingEffectCalculator(OSOServices& objects, EconomyManager& economy);

    /// What the buildings of this side do may have changed.
    void MarkDirty(Side side) { dirty_.insert(side); }

    /// Every frame.
    void Tick();

  private:
    void Paint(const OSOHost& building);

    OSOServices& objects_;
    EconomyManager& economy_;
    std::set<Side> dirty_;
};

}  // namespace fg
