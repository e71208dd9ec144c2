#pragma once
#include <string_view>
#include <vector>

#include "core/Common.h"

namespace fg {

class OSOHost;

/// The portals that stand, from which attackers come.
class GoblinPortalRegistry {
  public:
    static constexpr float kMouth = 3;  ///< tiles from a portal's middle; it destroys what its enemies have there

    /// Those whose factions are hostile to this one, in the order in which they came.
    std::vector<OSOHost*> GetHostilePortals(std::string_view influenceID) const;
    /// Its own.
    std::vector<OSOHost*> GetPortals(std::string_view influenceID) const;

    /// On the host: a wave of this faction begins here, and all players see it come through its portal.
    void OpenFor(std::string_view influenceID, Vec3 place) const;

    // For OSO_CP_GoblinPortal
    void Add(OSOHost& host) { portals_.push_back(&host); }
    void Remove(OSOHost& host) { std::erase(portals_, &host); }

  private:
    std::vector<OSOHost*> portals_;
};

}  // namespace fg
