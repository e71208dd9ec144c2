#include "editor/EditedMap.h"

#include "core/scene/GameFacade.h"
#include "engine/objects/Node.h"
#include "input/GameCameraManager.h"
#include "services/maps/MapProjectRecord.h"
#include "services/maps/saves/SaveCoordinator.h"
#include "ui/scene/SceneFlowState.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/projects/MapPainting.h"
#include "world/terrain/TerrainService.h"

namespace fg {
namespace {

/// Where somebody looked when they last saved a map.
struct SavedView {
    std::string map;  ///< its folder
    Vec3 focus{0};
    float size = 0, yaw = 0;
} savedView;

Image PaintMap() {
    TerrainService& terrain = *GameFacade::Find<TerrainService>();
    const auto& influences = *GameFacade::Find<InfluenceManager>();
    MapPainting painting(terrain.Grid(), terrain.Settings().look.mode);
    for (const OSOHost* thing : GameFacade::Find<OSOServices>()->hosts.All()) {
        const Vec3 place = thing->Root().Position();
        const InfluenceData* side = influences.Find(thing->Container().ShiLi_String());
        if (side) painting.Mark(thing->Container().MetaID(), {place.x, place.z}, side->color);
    }
    return painting.Picture();
}

}  // namespace

bool EditedMap::Save() {
    if (!SaveCoordinator::Get().QuickSave(false)) return false;
    MapProjectRecord project = *SceneFlowState::Get().enterArgs.mapProject;
    const auto& view = *GameFacade::Find<GameCameraManager>();
    savedView = {project.folder, view.FocusPosition(), view.GetOrthographicSize(), view.GetYaw()};
    project.SetMiniMap(PaintMap());
    project.SaveDesc();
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

}  // namespace fg
