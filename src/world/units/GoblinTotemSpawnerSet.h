#pragma once
#include <string>
#include <vector>

#include "core/Common.h"
#include "engine/base/Math.h"

namespace fg {

class InfluenceManager;
class OSOServices;

/// Factions that have a totem set up more of them around it, as far as there is room. On the host.
class GoblinTotemSpawnerSet : public Trackable {
  public:
    GoblinTotemSpawnerSet(OSOServices& objects, const InfluenceManager& influences);

    /// Every frame.
    void Tick();

  private:
    struct Spawner {
        std::string influenceID;
        double next;  ///< game time
    };

    /// False when there is no place for another one.
    bool Spread(const std::string& influenceID);
    std::vector<IVec2> TotemsOf(const std::string& influenceID) const;
    bool IsFree(IVec2 tile) const;

    OSOServices& objects_;
    std::vector<Spawner> spawners_;
};

}  // namespace fg
