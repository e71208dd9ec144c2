#include "dialogs/campaign/Mono_SingleGame_Level_TransitionAgent.h"

#include "engine/objects/ComponentType.h"
#include "engine/tween/Tween.h"
#include "engine/ui/WorldCanvas.h"

namespace fg {
namespace {

void Grow(Node& node, float delay, float seconds) {
    const Vec3 size = node.LocalScale();
    node.SetLocalScale(Vec3(0.001f));
    Tweens::Scale(node, size, seconds).Delay(delay).SetEase(Ease::OutBack);
}

}  // namespace

void Mono_SingleGame_Level_TransitionAgent::PlayShowEffect(float delay, float seconds) {
    Grow(GetNode(), delay, seconds);
    // Those don't follow the scale of what they hang over.
    std::vector<WorldCanvas*> badges;
    GetNode().Collect(badges);
    for (const WorldCanvas* badge : badges) Grow(badge->GetNode(), delay, seconds);
}
REGISTER_COMPONENT(Mono_SingleGame_Level_TransitionAgent);

}  // namespace fg
