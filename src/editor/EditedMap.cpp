#include "editor/EditedMap.h"

#include "core/scene/GameFacade.h"
#include "engine/objects/Node.h"
#include "engine/render/Camera.h"
#include "services/maps/MapProjectRecord.h"
#include "services/maps/saves/SaveCoordinator.h"
#include "ui/scene/SceneFlowState.h"
#include "world/projects/MapPhotograph.h"
#include "world/terrain/TerrainService.h"

namespace fg {
namespace {

/// The land shows itself to the main camera alone, so that one steps back for a moment.
std::optional<Image> PictureOfWholeMap(IVec2 mapSize) {
    auto* terrain = GameFacade::Find<TerrainService>();
    Camera* camera = Camera::Main();
    if (!camera || !terrain) return std::nullopt;

    Node& place = camera->GetNode();
    const Vec3 position = place.LocalPosition(), turn = place.LocalEuler();
    const float size = camera->Size(), nearest = camera->Near(), farthest = camera->Far();
    MapPhotograph::LookAtAll(*camera, mapSize);
    terrain->Tick();
    std::optional<Image> picture = camera->TakePicture(MapPhotograph::kPixels);
    camera->SetRange(nearest, farthest);
    camera->SetSize(size);
    place.SetLocalEuler(turn);
    place.SetLocalPosition(position);
    return picture;
}

}  // namespace

bool EditedMap::Save() {
    if (!SaveCoordinator::Get().QuickSave(false)) return false;
    MapProjectRecord project = *SceneFlowState::Get().enterArgs.mapProject;
    if (std::optional<Image> picture = PictureOfWholeMap(project.MapSize())) project.SetMiniMap(*picture);
    project.SaveDesc();
    return true;
}

bool EditedMap::TakePicture() {
    Camera* camera = Camera::Main();
    const std::optional<Image> picture = camera ? camera->TakePicture(MapPhotograph::kPixels) : std::nullopt;
    MapProjectRecord project = *SceneFlowState::Get().enterArgs.mapProject;
    return picture && project.SetPreview(*picture);
}

}  // namespace fg
