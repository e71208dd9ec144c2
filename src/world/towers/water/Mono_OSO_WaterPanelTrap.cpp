#include "engine/objects/ComponentType.h"
#include "world/objects/OSOHost.h"
#include "world/objects/components/Common_BB_TerrainTileInfo_Reference_Occupy.h"
#include "world/objects/containers/Mono_OSO_Container_Build.h"
#include "world/towers/water/WaterPanelDrift_Cp.h"

namespace fg {

/// A raft in a channel. In the editor it stays where it was placed.
class Mono_OSO_WaterPanelTrap final : public Mono_OSO_Container_Build {
    void Install(OSOHost& host) override {
        Mono_OSO_Container_Build::Install(host);
        if (IsEdited()) {
            host.AddComponent<Common_BB_TerrainTileInfo_Reference_Occupy>(&TileInfo::waterOccupant);
        } else {
            host.AddComponent<WaterPanelDrift_Cp>();
        }
    }
    bool IsInTheWay() const override { return false; }
};
REGISTER_COMPONENT(Mono_OSO_WaterPanelTrap);

}  // namespace fg
