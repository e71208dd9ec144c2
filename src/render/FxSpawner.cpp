#include "render/FxSpawner.h"

#include "core/GameSoundManager.h"
#include "core/pool/FGObjectPool.h"
#include "core/scene/GameFacade.h"
#include "input/GameCameraManager.h"
#include "render/SceneLayerRoots.h"

namespace fg {
namespace {

bool IsShown(Vec3 position, float size) {
    const auto* view = GameFacade::Find<GameCameraManager>();
    return view ? view->IsShown(position, size) : static_cast<bool>(FxSpawner::stage);
}

}  // namespace

void FxSpawner::PlaySoundAt(const std::string& name, Vec3 position, float viewSize) {
    const bool isSilent = stage && isStageSilent;
    if (!name.empty() && !isSilent && IsShown(position, viewSize)) GameSoundManager::Get().PlaySound(name, true);
}

Node* FxSpawner::SpawnAtPosition(const std::string& templateName, Vec3 position, float viewSize) {
    const auto* roots = GameFacade::Find<SceneLayerRoots>();
    Node* parent = roots ? roots->fx.Get() : stage.Get();
    if (!parent || !IsShown(position, viewSize)) return nullptr;
    return FGObjectPool::Request(templateName, {.parent = parent, .position = position});
}

}  // namespace fg
