#include "dialogs/campaign/LevelMapTransition.h"

#include "core/scene/GameFacade.h"
#include "dialogs/campaign/CampaignLevelMap.h"
#include "dialogs/campaign/Mono_SingleGame_Level_TransitionAgent.h"
#include "engine/tween/Tween.h"
#include "ui/scene/FakeTransitionFacade.h"
#include "ui/scene/SceneSwitcher.h"

namespace fg {
namespace {
constexpr float kRise = 0.5f;  // seconds in which the land comes out of the sea, before anything grows on it
constexpr float kDepth = 1, kEffectTime = 0.3f;
}  // namespace

void LevelMapTransition::Enter() {
    FakeTransitionFacade::Play(Callback<>::Unowned([] { ShowBoard(); }));
}

void LevelMapTransition::ShowBoard(float delayBetween) {
    auto* map = GameFacade::Find<CampaignLevelMap>();
    if (!map) return;
    map->Build();
    if (!map->Board()) return;

    std::vector<Mono_SingleGame_Level_TransitionAgent*> agents;
    map->Board()->Collect(agents);
    std::stable_sort(agents.begin(), agents.end(), [](const auto* a, const auto* b) {
        return a->GetNode().Position().x < b->GetNode().Position().x;
    });
    map->Board()->SetLocalPosition({0, -kDepth, 0});
    Tweens::MoveAxis(*map->Board(), 1, 0, kRise);
    float delay = kRise;
    for (auto* agent : agents) {
        agent->PlayShowEffect(delay, kEffectTime);
        delay += delayBetween;
    }
}

void LevelMapTransition::Back() {
    FakeTransitionFacade::Play(Callback<>::Unowned([] { SceneSwitcher::Get().GoToWelcome(); }));
}

}  // namespace fg
