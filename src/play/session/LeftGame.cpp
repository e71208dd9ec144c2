#include "play/session/LeftGame.h"

#include "core/scene/GameFacade.h"
#include "play/rules/WinLoseSystem.h"
#include "services/maps/LocalFileManager.h"
#include "services/maps/saves/SaveCoordinator.h"
#include "ui/popups/ConfirmDialog.h"
#include "ui/scene/SceneFlowState.h"
#include "ui/scene/SceneSwitcher.h"
#include "world/combat/SideLevels.h"
#include "world/influence/GamePlayers.h"
#include "world/time/GameClock.h"

namespace fg {

bool LeftGame::CanSave() {
    const SceneFlowState& flow = SceneFlowState::Get();
    return flow.IsRuntimeOrEditActive() && !flow.notifyFlags.isForceCanNotSave;
}

bool LeftGame::IsWorthKeeping() {
    constexpr float kWorthKeeping = 20;  // seconds
    const bool isUnderWay = GameClock::Now() > kWorthKeeping && !GameFacade::Find<WinLoseSystem>()->OwnResult();
    return isUnderWay && CanSave() && !SaveCoordinator::Get().IsDamaged();
}

bool LeftGame::Keep(const std::string& next) {
    if (!IsWorthKeeping()) return false;
    std::optional<SaveRecord> record =
        LocalFileManager::GetLeftGameRecord(SideLevels::AreActive(), GamePlayers::WasAlwaysAlone());
    return record && record->Archive() != next && SaveCoordinator::Get().Save(*record, false);
}

void LeftGame::Leave() {
    const auto leave = [] { SceneSwitcher::Get().ReturnToEntryScene(); };
    if (!IsWorthKeeping() || Keep()) return leave();
    ConfirmDialog::ShowLocalized("GameMenu/LeaveUnsaved", Callback<>::Unowned(leave));
}

}  // namespace fg
