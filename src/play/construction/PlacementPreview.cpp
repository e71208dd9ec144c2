/*
 * Shows the planned building as a ghost, moves it from tile to tile and colours it by whether it
 * may stand there. Open makes the object, gathers its hints and runs the first Refresh; after that
 * a drag goes through MoveTo and TrackPlacer::Snap into Refresh again. Notices about the land only
 * set context_.needsRefresh, which Tick or IsPlaceable works off later, so several in a row cost
 * one check. The hints work on the same context_ and may change it while Refresh runs.
 */
#include "play/construction/PlacementPreview.h"

#include "core/FGLog.h"
#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "core/scene/GameFacade.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "engine/objects/Templates.h"
#include "engine/physics/Collider.h"
#include "engine/render/GroundShape.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Renderer.h"
#include "input/Mono_GameInput_DragDrop_Agent.h"
#include "play/construction/BuildPreviewResponderList.h"
#include "play/construction/TrackPlacer.h"
#include "render/SceneLayerRoots.h"
#include "ui/widget/Widgets.h"
#include "world/fog/FogOfWarManager.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/OSOHost.h"
#include "world/terrain/TerrainService.h"

namespace fg {
namespace {

constexpr float kGridHeight = 0.01f, kModelHeight = 0.02f;
constexpr float kMargin = 0.5f;     // tiles that its mark on the ground is larger
constexpr float kLeastGrip = 2.5f;  // tiles: what a finger can get hold of

constexpr Color kGoodOutline{0, 1, 0.1207f, 1}, kBadOutline{1, 0.02f, 0, 1};

// Null both when metaID has no template and when the template lacks this part, so callers need one
// test for the two.
const Node* FindPart(const std::string& metaID, std::string_view part) {
    const Node* building = Templates::Get().Find(metaID);
    return building ? building->Find(part) : nullptr;
}

}  // namespace

std::unique_ptr<PlacementPreview> PlacementPreview::Open(const BuildPlan& plan,
                                                         const BuildPreviewResponderList& hints) {
    const Node* model = FindPart(plan.spot.metaID, "Model");
    if (!model || !ActorConfigTable::Get().TryGet<IBuildSizeMeta>(plan.spot.metaID)) {
        FGLog::LogError(plan.spot.metaID + " can't be placed");
        return nullptr;
    }
    std::unique_ptr<PlacementPreview> preview(new PlacementPreview(plan, *model));
    // The constructor has already made the root and the ghost, so the hints find them in
    // OnPreviewBegin. The first check comes only with Refresh below: in OnPreviewBegin,
    // isPlaceable and errorBits say nothing about the spot yet.
    preview->hints_ = hints.GetResponders(preview->context_);
    for (PlacementHint* hint : preview->hints_) hint->OnPreviewBegin(preview->context_);
    preview->Refresh();
    return preview;
}

// Relies on Open, which has made sure that metaID has an IBuildSizeMeta; the pointer is
// dereferenced here without a test.
PlacementPreview::PlacementPreview(const BuildPlan& plan, const Node& model)
    : context_{.plan = plan}, size_(ActorConfigTable::Get().TryGet<IBuildSizeMeta>(plan.spot.metaID)->BuildSize()) {
    context_.root = Instantiate("play/Preview", GameFacade::Find<SceneLayerRoots>()->sui.Get());
    // Hidden until the destructor shows it again, or the building would be seen twice while its
    // ghost moves.
    if (plan.spot.moved) plan.spot.moved->Root().SetActive(false);
    if (const Node* top = FindPart(plan.spot.metaID, "TopPH")) context_.top = top->LocalPosition();
    ShowModel(model);
    Widget<Mono_GameInput_DragDrop_Agent>(*context_.root, "")
        .onDragDropMoveAction.Add(this, &PlacementPreview::OnDragMove);
    FarrowgateFacade::NOTIFY().AddListener(Notices::kTilesTaken, this, &PlacementPreview::MarkDirty);
    FarrowgateFacade::NOTIFY().AddListener(Notices::kEconomyCounted, this, &PlacementPreview::MarkDirty);
}

PlacementPreview::~PlacementPreview() {
    // The hints hear of the end first, while the root and the context that they may have kept
    // still exist.
    for (PlacementHint* hint : hints_) hint->OnPreviewEnd();
    // Paint sets this one colour for the whole Renderer, so a preview closed on a bad spot would
    // otherwise leave it red.
    Renderer::Get().outlineColor = kGoodOutline;  // as whatever is selected has it
    if (context_.root) context_.root->Destroy();
    if (context_.plan.spot.moved) context_.plan.spot.moved->Root().SetActive(true);
}

void PlacementPreview::ShowModel(const Node& model) {
    Node& copy = Node::Copy(model, context_.root.Get());
    copy.Collect(meshes_);
    const InfluenceData* owner = GameFacade::Find<InfluenceManager>()->Find(context_.plan.spot.influenceID);
    float height = 0;
    // Tops are measured from the root, so the height is right although Refresh puts the root in
    // its place only later.
    for (MeshRenderer* mesh : meshes_) {
        if (owner) mesh->SetTeamColor(owner->color);
        mesh->SetMaterial(Material::Load("Ghost"));
        mesh->SetOutlined(true);
        height = std::max(height, mesh->WorldBounds().max.y - context_.root->Position().y);
    }
    auto& grip = Widget<BoxCollider>(*context_.root, "");
    // A building of 1x1 gets a grip of 2.5 by 2.5 tiles, as 1 + 0.5 is below kLeastGrip; one of
    // 3x2 gets 3.5 by 2.5. The mark below follows the size alone and is 1.5 by 1.5 for the first.
    const Vec2 ground = glm::max(Vec2(size_) + kMargin, Vec2(kLeastGrip));
    grip.SetCenter({0, height / 2, 0});
    grip.SetSize({ground.x, height, ground.y});
    Widget<GroundShape>(*context_.root, "Bottom").size = Vec2(size_) + kMargin;
}

void PlacementPreview::OnDragMove(const PointerRayData& drag) {
    MoveTo(FGCommonUtil::CellKey(drag.GroundAboveFinger()));
}

void PlacementPreview::MoveTo(IVec2 tile) {
    if (tile == context_.GetCell()) return;
    context_.plan.spot.position = FGCommonUtil::CellCentre(tile);
    // Snap starts from the middle of the dragged tile, not from the place it found last, so the
    // ghost comes loose from a track once the drag is out of its reach.
    TrackPlacer::Snap(context_.plan.spot);
    Refresh();
}

void PlacementPreview::Tick() {
    // Before the test below, so that a hint which sets needsRefresh here gets its Refresh in the
    // same frame.
    for (PlacementHint* hint : hints_) hint->Tick();
    const auto* fog = GameFacade::Find<FogOfWarManager>();
    const uint32_t seen = fog ? fog->LocalVersion() : 0;
    // exchange stores the new version and returns the old one, so a change of the fog causes one
    // Refresh and not one in every frame. Without a FogOfWarManager the version counts as 0.
    context_.needsRefresh |= std::exchange(checkedFog_, seen) != seen;
    if (context_.needsRefresh) Refresh();
}

bool PlacementPreview::IsPlaceable() {
    // A notice may have come since the last Tick; without this the answer would be about the land
    // as it was before.
    if (context_.needsRefresh) Refresh();
    return context_.isPlaceable;
}

void PlacementPreview::Refresh() {
    // Reset before the work and not after it, so that a hint which sets it again during its own
    // Refresh is served on the next Tick.
    context_.needsRefresh = false;
    context_.footprintGrid.Clear();
    context_.hintGrid.Clear();
    const PlacementCheck check(context_.plan.spot, GameFacade::Find<TerrainService>()->Grid());
    context_.isPlaceable = check.IsPlaceable();
    context_.errorBits = check.Errors();
    context_.daily = {};
    // Tiles are coloured one by one. All of them may be free while the spot is still barred, by a
    // rule about the place as a whole.
    for (const PlacementCheck::Cell& cell : check.Cells()) {
        context_.footprintGrid.SetCellColor(cell.tile, cell.isFree ? GuideGridMesh::kFree : GuideGridMesh::kBlocked,
                                            GuideGridMesh::kFootprint);
    }
    if (context_.root) Place();
    // After the check and Place, so that hints can use both results. Whatever reads isPlaceable
    // below comes later still: a hint that changes it also changes the colours, and what it draws
    // into the grids is in them when they are rebuilt.
    for (PlacementHint* hint : hints_) hint->Refresh(context_);
    context_.footprintGrid.SetOnTop(!context_.isPlaceable);
    context_.footprintGrid.Rebuild();
    context_.hintGrid.Rebuild();
    if (context_.root) Paint();
}

void PlacementPreview::Place() {
    const PlacementSpot& spot = context_.plan.spot;
    // Hills below the clouds stay hidden.
    const auto* fog = GameFacade::Find<FogOfWarManager>();
    const bool isUnknown = fog && fog->GetLocalVisibility(context_.GetCell()) == FowStatus::Black;
    const float ground = isUnknown ? 0 : TerrainService::GroundHeightAt(spot.position);
    // A hundredth above the grid, since surfaces at the same height would flicker through each
    // other.
    const Vec3 origin(spot.position.x, ground + kModelHeight, spot.position.z);
    context_.footprintGrid.SetHeight(ground + kGridHeight);
    // The spot's position is on the origin tile, but the root stands in the middle of the
    // footprint, and where that lies depends on the yaw.
    context_.root->SetPosition(FGCommonUtil::FootprintCentreFromCell(size_, origin, spot.yaw));
    context_.root->SetYaw(spot.yaw);
}

void PlacementPreview::Paint() {
    Renderer::Get().outlineColor = context_.isPlaceable ? kGoodOutline : kBadOutline;
    auto& mark = Widget<GroundShape>(*context_.root, "Bottom");
    mark.rimColor = context_.isPlaceable ? kGoodOutline : kBadOutline;
}

}  // namespace fg
