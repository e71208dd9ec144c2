#include "editor/EditedMap.h"

#include "core/scene/GameFacade.h"
#include "dialogs/files/VirtualFolderListing.h"
#include "engine/objects/Node.h"
#include "engine/render/Camera.h"
#include "input/GameCameraManager.h"
#include "render/SceneLayerRoots.h"
#include "services/maps/MapProjectRecord.h"
#include "services/maps/saves/SaveCoordinator.h"
#include "ui/scene/SceneFlowState.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/projects/MapMarks.h"
#include "world/projects/MapPhotograph.h"
#include "world/terrain/TerrainService.h"

namespace fg {
namespace {

/// Where somebody looked when they last saved a map.
struct SavedView {
    std::string map;  ///< its folder
    Vec3 focus{0};
    float size = 0, yaw = 0;
} savedView;

void MarkSides(MapMarks marks) {
    const auto& influences = *GameFacade::Find<InfluenceManager>();
    for (const OSOHost* thing : GameFacade::Find<OSOServices>()->hosts.All()) {
        const Mono_OSO_Container_Core& container = thing->Container();
        const InfluenceData* side = influences.Find(container.ShiLi_String());
        if (side) marks.Add(container.MetaID(), thing->Root().Position(), side->color);
    }
}

/// The land shows itself to the main camera alone, so that one steps back for a moment. The brush leaves no mark on it.
std::optional<Image> PictureOfWholeMap(IVec2 mapSize) {
    auto* terrain = GameFacade::Find<TerrainService>();
    Camera* camera = Camera::Main();
    if (!camera || !terrain) return std::nullopt;

    Node& place = camera->GetNode();
    const Vec3 position = place.LocalPosition(), turn = place.LocalEuler();
    const float size = camera->Size(), nearest = camera->Near(), farthest = camera->Far();
    Node& groundMarks = *GameFacade::Find<SceneLayerRoots>()->sui;
    groundMarks.SetActive(false);
    MapPhotograph::LookAtAll(*camera, mapSize);
    terrain->Tick();
    std::optional<Image> picture = camera->TakePicture(MapPhotograph::kPixels);
    groundMarks.SetActive(true);
    if (picture) MarkSides({*picture, *camera});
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
    const auto& view = *GameFacade::Find<GameCameraManager>();
    savedView = {project.folder, view.FocusPosition(), view.GetOrthographicSize(), view.GetYaw()};
    if (std::optional<Image> picture = PictureOfWholeMap(project.MapSize())) project.SetMiniMap(*picture);
    project.SaveDesc();
    VirtualFolderListing::MarkLastBuilt(project);
    return true;
}

bool EditedMap::LookWhereSaved() {
    if (savedView.map != SceneFlowState::Get().enterArgs.mapProject->folder) return false;
    auto& view = *GameFacade::Find<GameCameraManager>();
    view.SetYaw(savedView.yaw);
    view.SetOrthographicSize(savedView.size);
    view.SetFocusPosition(savedView.focus);
    return true;
}

bool EditedMap::TakePicture() {
    Camera* camera = Camera::Main();
    const std::optional<Image> picture = camera ? camera->TakePicture(MapPhotograph::kPixels) : std::nullopt;
    MapProjectRecord project = *SceneFlowState::Get().enterArgs.mapProject;
    return picture && project.SetPreview(*picture);
}

}  // namespace fg
