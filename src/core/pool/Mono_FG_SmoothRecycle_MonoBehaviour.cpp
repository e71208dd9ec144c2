/*
 * Puts a fade-out between the call to recycle and the return itself. CallToRecycleSelf() quiets
 * the object and notes which sprites it hid; the next request from the pool shows those again.
 */
#include "core/pool/Mono_FG_SmoothRecycle_MonoBehaviour.h"

#include "engine/frame/Delays.h"
#include "engine/render/ParticleEmitter.h"
#include "engine/render/TrailRenderer.h"

namespace fg {
namespace {

template <class T>
std::vector<T*> AllOf(const Node& node) {
    std::vector<T*> all;
    node.Collect(all, true);
    return all;
}

}  // namespace

void Mono_FG_SmoothRecycle_MonoBehaviour::CallToRecycleSelf() {
    // Detached first, so that the fading particles don't follow the former parent.
    GetNode().SetParent(nullptr);
    for (ParticleEmitter* emitter : AllOf<ParticleEmitter>(GetNode())) emitter->Stop();
    for (TrailRenderer* trail : AllOf<TrailRenderer>(GetNode())) trail->Clear();
    for (SpriteRenderer* sprite : AllOf<SpriteRenderer>(GetNode())) {
        // Sprites that were off already aren't noted, or the next hand-out would switch them on. A
        // repeated call during the wait adds none twice for the same reason.
        if (!sprite->IsEnabled()) continue;
        sprite->SetEnabled(false);
        hiddenSprites_.emplace_back(sprite);
    }
    if (waitRecycleTime > 0) {
        Delays::Get().Call(waitRecycleTime, this, &Mono_FG_SmoothRecycle_MonoBehaviour::ReturnToPool);
    } else {
        // With a wait of zero or less the object goes back within this call.
        ReturnToPool();
    }
}

void Mono_FG_SmoothRecycle_MonoBehaviour::On_RootGo_RequestFromPool() {
    FG_Recyclable_Mono::On_RootGo_RequestFromPool();
    for (Part<SpriteRenderer>& sprite : std::exchange(hiddenSprites_, {})) {
        if (sprite) sprite->SetEnabled(true);
    }
}

void Mono_FG_SmoothRecycle_MonoBehaviour::DescribeFields(Fields& fields) {
    fields.Add("waitRecycleTime", &Mono_FG_SmoothRecycle_MonoBehaviour::waitRecycleTime);
}

REGISTER_COMPONENT(Mono_FG_SmoothRecycle_MonoBehaviour);

}  // namespace fg
