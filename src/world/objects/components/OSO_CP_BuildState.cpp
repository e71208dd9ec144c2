#include "world/objects/components/OSO_CP_BuildState.h"

#include "core/FGLog.h"
#include "core/GameSoundManager.h"
#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "data/meta/objects/Properties.h"
#include "engine/frame/Clock.h"
#include "render/FxSpawner.h"
#include "world/objects/OSOHost.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {
namespace {
const PropertyKey<ShareBB_Int> kStateKey{"GM_Property_BuildState"};
}

int OSO_CP_BuildState::State() const {
    return state_ ? state_->Value() : kBuilt;
}

float OSO_CP_BuildState::GetProgress01() const {
    return IsUnderConstruction() ? std::clamp(static_cast<float>(State()) / kWhole, 0.0f, 1.0f) : 1;
}

void OSO_CP_BuildState::OnBegin(const OSOInitContext& context) {
    ShareBB_Table& properties = Host().OwnProperties();
    const bool isKnown = properties.TryGet(kStateKey) != nullptr;
    state_ = &properties.GetOrCreate(kStateKey);
    state_->onChanged.Add(this, &OSO_CP_BuildState::OnChanged);
    if (!context.isMasterClient) return;

    const bool isNew =
        context.mode == OSOInitMode::GamePlay_First_Create || context.mode == OSOInitMode::GamePlay_OSO_LevelUp;
    const bool isStored = context.mode == OSOInitMode::GamePlay_LoadFromSave && isKnown;
    if (isNew) state_->SetValue(0);
    if (!isNew && !isStored) state_->SetValue(kBuilt);  // with its map
    if (!IsUnderConstruction()) return;

    const std::optional<int> seconds = Host().Property(Properties::kBuildTime);
    if (!seconds) FGLog::LogError("Error_61981: " + Container().MetaID());
    seconds_ = std::max(seconds.value_or(1), 1);
    begunWith_ = std::clamp(State(), 0, kWhole);
}

void OSO_CP_BuildState::OnSceneStarted() {
    begunAt_ = Clock::Get().Now();
    ShowProgress();
}

void OSO_CP_BuildState::OnDead(DeadReason) {
    if (bar_) bar_->Release();
}

void OSO_CP_BuildState::OnEnd() {
    if (bar_) bar_->Release();
}

float OSO_CP_BuildState::TickInterval() const {
    constexpr float kStep = 0.1f;
    return Container().IsMasterClient() && IsUnderConstruction() ? kStep : kNever;
}

void OSO_CP_BuildState::OnTick() {
    const double part = (Clock::Get().Now() - begunAt_) / seconds_;
    const int state = begunWith_ + static_cast<int>(part * kWhole);
    if (state_) state_->SetValue(state < kWhole ? state : kBuilt);
}

void OSO_CP_BuildState::OnChanged() {
    if (Host().IsBeginning()) return;
    ShowProgress();
    Host().ForEachComponent<IBuildStateListener>(
        [&](IBuildStateListener& listener) { listener.OnBuildStateChanged(State()); });
    if (IsUnderConstruction()) return;
    FxSpawner::SpawnAtPosition("effects/Dust", Root().Position());
    if (Host().IsOwn()) GameSoundManager::Get().PlaySound("Audio_Building_Finish");
    FarrowgateFacade::NOTIFY().Broadcast(Notices::kBuilt, &Host());
}

void OSO_CP_BuildState::ShowProgress() {
    if (!IsUnderConstruction() || !Host().IsShown()) {
        if (bar_) bar_->Release();
        bar_ = nullptr;
        return;
    }
    if (!bar_) bar_ = OSOTopProgressBar::Create("objects/BuildBar", Root());
    if (bar_) bar_->SetProgress(GetProgress01());
}

}  // namespace fg
