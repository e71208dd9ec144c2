#include "editor/files/EditedMap.h"

#include "core/scene/GameFacade.h"
#include "core/scene/SceneFlowState.h"
#include "engine/graphics/Image.h"
#include "engine/objects/ComponentType.h"
#include "engine/render/Camera.h"
#include "input/GameCameraManager.h"
#include "services/MapProjectRecord.h"
#include "services/SaveCoordinator.h"

namespace fg {
namespace {

constexpr IVec2 kPicture{480, 360};

/// From where players look at it in a game, but all of it.
std::optional<Image> PictureOfWholeMap(IVec2 mapSize) {
    constexpr float kYaw = 45, kDistance = 150, kRoom = 0.58f;
    auto* view = GameFacade::Find<GameCameraManager>();
    const Camera* usual = view ? view->MainCamera() : nullptr;
    if (!usual) return std::nullopt;
    Node& place = Node::Make("MapPhotographer");
    place.SetLocalEuler({usual->GetNode().LocalEuler().x, kYaw, 0});
    place.SetPosition(view->GetMapCenter() - place.Forward() * kDistance);
    auto& camera = place.Add<Camera>();
    camera.SetSize(static_cast<float>(std::max(mapSize.x, mapSize.y)) * kRoom);
    camera.SetRange(1, 2 * kDistance);
    camera.SetBackground(usual->Background());
    std::optional<Image> picture = camera.TakePicture(kPicture);
    place.DestroyNow();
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
