#include "world/objects/components/OSO_CP_Display.h"

#include <bit>

#include "core/AppConstants.h"
#include "core/FGLog.h"
#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "core/pool/FGObjectPool.h"
#include "core/scene/GameFacade.h"
#include "engine/model/ModelView.h"
#include "engine/objects/Node.h"
#include "engine/render/FlatRenderer.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/OSOHost.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {
namespace {

/// Covers the model as far as its alpha says. What is large turns less red, as it may flicker for a long time.
Color TintOf(OSODisplayState state, bool isBuilt) {
    switch (state) {
        case OSODisplayState::DuringBuild:
            return {0.72f, 0.8f, 0.88f, 0.6f};
        case OSODisplayState::NotWorking:
            return {0.33f, 0.33f, 0.33f, 0.6f};
        case OSODisplayState::Buff_Fire:
        case OSODisplayState::FlashBlood:
            return {0.75f, 0, 0, isBuilt ? 0.3f : 0.5f};
        case OSODisplayState::Buff_Ice:
            return {0.64f, 0.84f, 1, 0.65f};
        case OSODisplayState::Buff_Poison:
            return {0.18f, 0.91f, 0.07f, 0.45f};
        default:
            return {0, 0, 0, 0};
    }
}

constexpr uint32_t BitOf(OSODisplayState state) {
    return 1u << static_cast<int>(state);
}

}  // namespace

void OSO_CP_Display::OnBegin(const OSOInitContext&) {
    Root().Collect(models_);
    if (models_.empty()) FGLog::LogError(Container().MetaID() + " has no model");
    FarrowgateFacade::NOTIFY().AddListener(Notices::kFactionColorChanged, this, &OSO_CP_Display::OnColorChanged);
    Refresh();
    OnInfluenceChanged();
}

void OSO_CP_Display::OnSceneStarted() {
    const auto* building = Host().TryGetComponent<OSO_CP_BuildState>();
    Set(OSODisplayState::DuringBuild, building && building->IsUnderConstruction());
}

void OSO_CP_Display::OnBuildStateChanged(int state) {
    Set(OSODisplayState::DuringBuild, state != OSO_CP_BuildState::kBuilt);
}

void OSO_CP_Display::OnBeaten(const HitInfo& hit) {
    if (hit.damage <= 0) return;
    if (!flash_.IsBlinking()) Wake();
    flash_.Blink();
}

float OSO_CP_Display::TickInterval() const {
    return flash_.IsBlinking() ? 0 : kNever;
}

void OSO_CP_Display::OnTick() {
    if (flash_.Step()) Set(OSODisplayState::FlashBlood, flash_.IsOn());
}

void OSO_CP_Display::OnEnd() {
    Set(OSODisplayState::Unseen, false);
    SetSelected(false);
}

void OSO_CP_Display::Set(OSODisplayState state, bool holds) {
    const OSODisplayState before = Current();
    states_ = holds ? states_ | BitOf(state) : states_ & ~BitOf(state);
    if (Current() != before) Refresh();
}

OSODisplayState OSO_CP_Display::Current() const {
    return static_cast<OSODisplayState>(std::countr_zero(states_ | BitOf(OSODisplayState::Default)));
}

/// Animators go on while nothing is seen: fights are paced by them.
void OSO_CP_Display::Refresh() {
    const OSODisplayState state = Current();
    const bool isBuilt = Container().Quick_OSO_Type().category == Struct_OSO_Type::Category::Build;
    for (ModelView* model : models_) model->SetTint(TintOf(state, isBuilt));
    for (const Ref<Component>& drawn : std::exchange(unseen_, {})) {
        if (drawn) drawn->SetEnabled(true);
    }
    for (const Ref<Node>& effect : std::exchange(unseenEffects_, {})) {
        if (effect && effect->IsUnder(Root())) effect->SetActive(true);  // else it has ended, and waits for its pool
    }
    if (state != OSODisplayState::Unseen) return;
    HideEffects();
    HideAll<MeshRenderer>();  // what it stands on too
    HideAll<FlatRenderer>();  // its smoke and lights
}

/// As a whole: they may go back to their pool meanwhile, which makes them active again for the next one, but not what
/// is drawn of them.
void OSO_CP_Display::HideEffects() {
    for (Node* child : Root().Children()) {
        if (!child->IsActiveSelf() || !FGObjectPool::IsFromPool(*child)) continue;
        child->SetActive(false);
        unseenEffects_.emplace_back(child);
    }
}

template <class Drawn>
void OSO_CP_Display::HideAll() {
    std::vector<Drawn*> all;
    Root().Collect(all);
    const auto isOfEffect = [this](const Node& node) {
        return std::ranges::any_of(unseenEffects_, [&](const Ref<Node>& effect) { return node.IsUnder(*effect); });
    };
    for (Drawn* drawn : all) {
        if (!drawn->IsEnabled() || isOfEffect(drawn->GetNode())) continue;
        drawn->SetEnabled(false);
        unseen_.push_back(drawn);
    }
}

void OSO_CP_Display::SetSelected(bool isSelected) {
    std::vector<MeshRenderer*> meshes;
    Root().Collect(meshes);
    for (MeshRenderer* mesh : meshes) mesh->SetOutlined(isSelected);
}

void OSO_CP_Display::OnInfluenceChanged() {
    const auto* influences = GameFacade::Find<InfluenceManager>();
    const InfluenceData* owner = influences ? influences->Find(Container().ShiLi_String()) : nullptr;
    for (ModelView* model : models_) model->SetTeamColor(owner ? owner->color : AppConstants::kNobodysColor);
}

void OSO_CP_Display::OnColorChanged(const std::string& influenceID) {
    if (influenceID == Container().ShiLi_String()) OnInfluenceChanged();
}

void OSO_CP_Display::ShowModel(const std::string& model, float yaw) {
    if (models_.empty()) return;
    models_[0]->SetModel(model);
    models_[0]->GetNode().SetYaw(yaw);
}

}  // namespace fg
