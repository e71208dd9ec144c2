#include "render/FxSpawner.h"

#include "core/GameSoundManager.h"
#include "core/pool/FGObjectPool.h"
#include "core/scene/GameFacade.h"
#include "core/scene/MapMode.h"
#include "input/GameCameraManager.h"
#include "render/SceneLayerRoots.h"

namespace fg {
namespace {

bool IsShown(Vec3 position, float size) {
    if (FxSpawner::StageAt(position)) return true;
    const auto* view = GameFacade::Find<GameCameraManager>();
    return view && view->IsShown(position, size);
}

}  // namespace

Node* FxSpawner::StageAt(Vec3 position) {
    constexpr float kRadius = 100;  // tiles
    Node* here = stage.Get();
    return here && glm::distance(here->Position(), position) < kRadius ? here : nullptr;
}

void FxSpawner::PlaySoundAt(const std::string& name, Vec3 position, float viewSize) {
    const bool isSilent = isStageSilent && StageAt(position);
    if (name.empty() || isSilent || !IsShown(position, viewSize)) return;
    GameSoundManager::Get().PlaySound(name);
}

Node* FxSpawner::SpawnAtPosition(const std::string& templateName, Vec3 position, float viewSize) {
    const auto* roots = GameFacade::Find<SceneLayerRoots>();
    Node* parent = StageAt(position);
    if (!parent && roots) parent = roots->fx.Get();
    if (templateName.empty() || !parent || !IsShown(position, viewSize)) return nullptr;
    return FGObjectPool::Request(templateName, {.parent = parent, .position = position});
}

Node* FxSpawner::SpawnAtTransform(const std::string& templateName, const Mat4& place, float viewSize) {
    Node* shown = SpawnAtPosition(templateName, Vec3(place[3]), viewSize);
    if (shown) shown->LookAt(Vec3(place[3] + place[2]));
    return shown;
}

void FxSpawner::Splash(Vec3 place) {
    SpawnAtPosition(CurrentMapMode() == MapMode::Defence ? "effects/Splash" : "effects/Splash_TD",
                    {place.x, kSeaLevel, place.z});
    PlaySoundAt("Audio_Dead_InWater", place);
}

}  // namespace fg
