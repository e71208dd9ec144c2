/*
 * Saves the edited map and takes its pictures: one of the whole map after each successful
 * QuickSave, and one of the main camera's present view on request. If the picture of the whole map
 * cannot be taken, Save goes on without it and still saves the description.
 */
#include "editor/files/EditedMap.h"

#include "core/scene/GameFacade.h"
#include "core/scene/SceneFlowState.h"
#include "engine/graphics/Image.h"
#include "engine/objects/Node.h"
#include "engine/render/Camera.h"
#include "input/GameCameraManager.h"
#include "services/maps/MapProjectRecord.h"
#include "services/maps/SaveCoordinator.h"
#include "world/map/TerrainService.h"

namespace fg {
namespace {

constexpr IVec2 kPicture{480, 360};

/// From where players look at it in a game, but all of it.
std::optional<Image> PictureOfWholeMap(IVec2 mapSize) {
    // A map of 60 x 40 gets a camera size of 60 * 0.55 = 33, from its longer side. The range of 1
    // to 300 has the map's centre, 150 away, near its middle.
    constexpr float kYaw = 45, kDistance = 150, kRoom = 0.55f;
    auto* view = GameFacade::Find<GameCameraManager>();
    auto* terrain = GameFacade::Find<TerrainService>();
    Camera* camera = view ? view->MainCamera() : nullptr;
    if (!camera || !terrain) return std::nullopt;

    // The land shows itself to the main camera alone, so that steps back for a moment.
    Node& place = camera->GetNode();
    const Vec3 position = place.LocalPosition(), turn = place.LocalEuler();
    const float size = camera->Size(), nearest = camera->Near(), farthest = camera->Far();
    // Turned first, since Forward() depends on the turn and the next line steps back along it.
    place.SetLocalEuler({turn.x, kYaw, 0});
    place.SetPosition(view->GetMapCenter() - place.Forward() * kDistance);
    camera->SetSize(static_cast<float>(std::max(mapSize.x, mapSize.y)) * kRoom);
    camera->SetRange(1, 2 * kDistance);
    // No frame passes before the picture, so the terrain is ticked by hand to catch up with the
    // moved camera.
    terrain->Tick();
    std::optional<Image> picture = camera->TakePicture(kPicture);
    // Everything changed above is put back, whether or not there is a picture, so the user's view
    // stays as it was.
    camera->SetRange(nearest, farthest);
    camera->SetSize(size);
    place.SetLocalEuler(turn);
    place.SetLocalPosition(position);
    return picture;
}

}  // namespace

bool EditedMap::Save(bool showToast) {
    if (!SaveCoordinator::Get().QuickSave(showToast)) return false;
    MapProjectRecord project = *SceneFlowState::Get().enterArgs.mapProject;
    if (std::optional<Image> picture = PictureOfWholeMap(project.MapSize())) project.SetMiniMap(*picture);
    project.SaveDesc();
    return true;
}

bool EditedMap::TakePicture() {
    Camera* camera = Camera::Main();
    const std::optional<Image> picture = camera ? camera->TakePicture(kPicture) : std::nullopt;
    MapProjectRecord project = *SceneFlowState::Get().enterArgs.mapProject;
    return picture && project.SetPreview(*picture);
}

}  // namespace fg
