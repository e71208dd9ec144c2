#include "data/meta/FGCommonUtil.h"
#include "engine/objects/ComponentType.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/buildings/WallShape.h"
#include "world/objects/components/OSO_CP_Display.h"
#include "world/objects/containers/Mono_OSO_Container_Build.h"
#include "world/terrain/TerrainService.h"

namespace fg {
namespace {

/// Joins the walls of its kind on the four tiles around it.
class OSO_CP_Wall final : public OSOComponent {
  public:
    void OnBegin(const OSOInitContext&) override {
        Join();
        JoinNeighbours();
    }
    void OnEnd() override { JoinNeighbours(); }

  private:
    OSO_CP_Wall* WallAt(IVec2 side) const {
        const TileInfo* tile = Services().terrain.Grid().TryGetTile(FGCommonUtil::CellKey(Root().Position()) + side);
        const OSOHost* other = tile ? tile->buildingOccupant.Get() : nullptr;
        const bool isSameKind = other && other->Container().MetaID() == Container().MetaID();
        return isSameKind ? other->TryGetComponent<OSO_CP_Wall>() : nullptr;
    }
    void JoinNeighbours() const {
        for (IVec2 side : WallShape::kSides) {
            if (OSO_CP_Wall* neighbour = WallAt(side)) neighbour->Join();
        }
    }
    void Join();
};

void OSO_CP_Wall::Join() {
    uint32_t sides = 0;
    for (int i = 0; i < 4; ++i) sides |= WallAt(WallShape::kSides[i]) ? 1u << i : 0;
    const WallShape shape = WallShape::Join(sides);
    if (auto* display = Host().GetComponent<OSO_CP_Display>())
        display->ShowModel(fmt::format("{}_{}", Container().MetaID(), shape.piece), shape.yaw);
}

}  // namespace

/// A piece of wall.
class Mono_OSO_Wall final : public Mono_OSO_Container_Build {
    void Install(OSOHost& host) override {
        Mono_OSO_Container_Build::Install(host);
        host.AddComponent<OSO_CP_Wall>();
    }
};
REGISTER_COMPONENT(Mono_OSO_Wall);

}  // namespace fg
