#include "render/FxSpawner.h"

#include "core/GameSoundManager.h"
#include "core/pool/FGObjectPool.h"
#include "core/scene/GameFacade.h"
#include "input/GameCameraManager.h"
#include "render/SceneLayerRoots.h"

namespace fg {
namespace {

bool IsInView(Vec3 position, float size) {
    const auto* view = GameFacade::Find<GameCameraManager>();
    return view && view->IsCubeInView(position, size);
}

}  // namespace

void FxSpawner::PlaySoundAt(const std::string& name, Vec3 position, float viewSize) {
    if (!name.empty() && IsInView(position, viewSize)) GameSoundManager::Get().PlaySound(name);
}

Node* FxSpawner::SpawnAtPosition(const std::string& templateName, Vec3 position, float viewSize) {
    const auto* roots = GameFacade::Find<SceneLayerRoots>();
    if (!roots || !roots->fx || !IsInView(position, viewSize)) return nullptr;
    Node* effect = FGObjectPool::Request(templateName);
    if (!effect) return nullptr;
    effect->SetParent(roots->fx.Get());
    effect->SetPosition(position);
    return effect;
}

Node* FxSpawner::SpawnAtNode(const std::string& templateName, const Node& from, float viewSize) {
    Node* effect = SpawnAtPosition(templateName, from.Position(), viewSize);
    if (effect) effect->SetRotation(from.Rotation());
    return effect;
}

}  // namespace fg
