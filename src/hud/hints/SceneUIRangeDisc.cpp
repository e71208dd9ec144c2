#include "core/scene/GameFacade.h"
#include "data/meta/objects/OSOPropertyReader.h"
#include "data/meta/objects/Properties.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "engine/objects/Templates.h"
#include "engine/render/GroundShape.h"
#include "play/construction/PlacementHint.h"

namespace fg {
namespace {

/// How far a tower shoots, or barracks send their soldiers.
float ReachOf(const std::string& metaID) {
    const auto* type = ActorConfigTable::Get().TryGet<IOSOTypeMeta>(metaID);
    if (!type || type->OSOType().category != Struct_OSO_Type::Category::Build) return 0;
    const auto& properties = *GameFacade::Find<OSOPropertyReader>();
    switch (type->OSOType().buildInfo.type) {
        case BuildType::Tower:
            return properties.TryGet(Properties::kAttackRange, "", metaID).value_or(Vec2(0)).y;
        case BuildType::Barrack:
            return static_cast<float>(properties.TryGet(Properties::kSetFlagRange, "", metaID).value_or(0));
        default:
            return 0;
    }
}

/// Draws that reach around the preview, with which it moves and goes, on the ground where enemies walk.
class SceneUIRangeDisc final : public PlacementHint {
    bool IsRelevant(const BuildDragContext& context) const override { return ReachOf(context.plan.spot.metaID) > 0; }
    void OnPreviewBegin(BuildDragContext& context) override {
        const Node* disc = Instantiate("play/RangeDisc", context.root.Get());
        disc_ = disc ? disc->Get<GroundShape>() : nullptr;
        if (disc_) disc_->SetRadius(ReachOf(context.plan.spot.metaID));
    }
    void Refresh(BuildDragContext& context) override {
        if (disc_ && context.root) disc_->PutBelow(context.root->Position());
    }

    Ref<GroundShape> disc_;
};
REGISTER_KIND(PlacementHint, SceneUIRangeDisc, "RangeDisc");

}  // namespace
}  // namespace fg
