#include "dialogs/help/PreviewStage.h"

#include "data/meta/objects/ObjectTemplates.h"
#include "engine/model/Animator.h"
#include "engine/model/ModelView.h"
#include "engine/objects/Templates.h"
#include "engine/render/Camera.h"
#include "engine/render/GroundShape.h"
#include "engine/ui/Theme.h"
#include "render/FxSpawner.h"
#include "ui/widget/LivePicture.h"
#include "ui/widget/Widgets.h"

namespace fg {

void PreviewStage::Begin(Picture& picture, IVec2 pixels) {
    performance_.Stop();
    ShowLive(Widget<Camera>(GetNode(), "Eye/Camera"), picture, pixels);
    Clear(NodeAt(GetNode(), "Traces"));
    performance_ = StartRoutine(this, Repeat());
}

Routine<> PreviewStage::Repeat() {
    constexpr float kPause = 1.2f;
    FxSpawner::stage = &NodeAt(GetNode(), "Traces");
    FxSpawner::isStageSilent = false;
    while (true) {
        Clear(NodeAt(GetNode(), "Actors"));
        co_await Perform();
        co_await RealSeconds(kPause);
        FxSpawner::isStageSilent = true;
    }
}

void PreviewStage::Clear(Node& node) {
    while (!node.Children().empty()) node.Children().back()->DestroyNow();
}

Node& PreviewStage::SetUp(const std::string& metaID, Vec3 place, float yaw) {
    constexpr float kShadow = 2.2f;  // of half its size
    Node& actor = *Instantiate("previews/Actor", &NodeAt(GetNode(), "Actors"));
    actor.SetLocalPosition(place);
    const Node* original = Templates::Get().Find(metaID);
    const Node* looks = original ? original->Find("Model") : nullptr;
    if (!looks) return actor;
    std::vector<ModelView*> models;
    Node::Copy(*looks, &actor).Collect(models);
    const Color* side = Theme::Get().FindColor(IsOfGoblins(metaID) ? "foe" : "team");
    for (ModelView* model : models) {
        if (side) model->SetTeamColor(*side);
    }
    const Vec3 half = BoundsOf(actor).HalfSize();
    Widget<GroundShape>(actor, "Shadow").size = Vec2(half.x, half.z) * kShadow;
    actor.SetLocalEuler({0, yaw, 0});  // now, as the shadow turns with it
    return actor;
}

Animator& PreviewStage::MovesOf(Node& actor) {
    return Widget<Animator>(actor, "Model");
}

Bounds PreviewStage::BoundsOf(const Node& actor) {
    std::vector<ModelView*> models;
    actor.Collect(models);
    Bounds all{actor.Position(), actor.Position()};
    for (ModelView* model : models) {
        const ModelData* looks = model->Data();
        for (int corner = 0; looks && corner < 8; ++corner) {
            const glm::bvec3 isFar(corner & 1, corner & 2, corner & 4);
            all.Include(model->GetNode().ToWorld(glm::mix(looks->bounds.min, looks->bounds.max, isFar)));
        }
    }
    return all;
}

/// Whoever has struck rests; the dead stay where they are.
void PreviewStage::OnUpdate() {
    for (Node* actor : NodeAt(GetNode(), "Actors").Children()) {
        Animator& moves = MovesOf(*actor);
        const bool hasStruck = moves.IsFinished() && moves.Playing()->name != "Dead" && moves.Playing()->name != "Idle";
        if (hasStruck) moves.Play("Trigger_Idle");
    }
}

void PreviewStage::OnDisable() {
    if (FxSpawner::stage && FxSpawner::stage->IsUnder(GetNode())) FxSpawner::stage = nullptr;
}

}  // namespace fg
