#include "core/scene/GameFacade.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "play/construction/PlacementHint.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"

namespace fg {
namespace {

/// Warns the makers of maps: what stands in the mouth of an enemy's portal is gone as soon as a game begins.
class PortalMouthHint final : public PlacementHint {
    bool IsRelevant(const BuildDragContext& context) const override { return context.plan.spot.isEdited; }
    void Refresh(BuildDragContext& context) override {
        const PlacementSpot& spot = context.plan.spot;
        const IVec2 size = ActorConfigTable::Get().Get<IBuildSizeMeta>(spot.metaID)->BuildSize();
        const float reach = GoblinPortalRegistry::kMouth + static_cast<float>(std::max(size.x, size.y)) / 2;
        const Vec3 place = context.root->Position();
        for (const OSOHost* portal : GameFacade::Find<OSOServices>()->portals.GetHostilePortals(spot.influenceID)) {
            const Vec3 mouth = portal->Root().Position();
            if (glm::distance(Vec2(mouth.x, mouth.z), Vec2(place.x, place.z)) < reach)
                context.AddError(PlacementError::NoBuildZone);
        }
    }
};
REGISTER_KIND(PlacementHint, PortalMouthHint, "PortalMouth");

}  // namespace
}  // namespace fg
