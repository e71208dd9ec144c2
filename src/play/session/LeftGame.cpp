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
namespace {

std::optional<SaveRecord> FindRecord() {
    return LocalFileManager::GetLeftGameRecord(SideLevels::AreActive(), GamePlayers::WasAlwaysAlone());
}

}  // namespace

bool LeftGame::CanSave() {
    const SceneFlowState& flow = SceneFlowState::Get();
    return flow.IsRuntimeOrEditActive() && !flow.notifyFlags.isForceCanNotSave;
}

bool LeftGame::IsWorthKeeping() {
    constexpr float kWorthKeeping = 20;  // seconds
    const bool isUnderWay = GameClock::Now() > kWorthKeeping && !GameFacade::Find<WinLoseSystem>()->OwnResult();
    return isUnderWay && CanSave() && !SaveCoordinator::Get().IsDamaged();
}

bool LeftGame::Keep() {
    std::optional<SaveRecord> record = IsWorthKeeping() ? FindRecord() : std::nullopt;
    return record && SaveCoordinator::Get().Save(*record, false);
}

void LeftGame::Leave() {
    LeaveFor("", Callback<>::Unowned([] { SceneSwitcher::Get().ReturnToEntryScene(); }));
}

void LeftGame::LeaveFor(const std::string& next, Callback<> leave) {
    const auto isNext = [&next](const auto& record) { return record && record->Archive() == next; };
    if (!IsWorthKeeping() || isNext(FindRecord()) || Keep()) return leave();
    ConfirmDialog::ShowLocalized("GameMenu/LeaveUnsaved", std::move(leave));
}

void LeftGame::BeginAnew(const MapProjectRecord& map, bool isAlone, const Callback<>& begin) {
    if (!LocalFileManager::HasLeftGame(map, false, isAlone)) return begin();
    ConfirmDialog::ShowLocalized("Campaign/ConfirmRestart", begin);
}

void LeftGame::BeginEndless(const Callback<>& begin) {
    const auto& map = SceneFlowState::Get().enterArgs.mapProject;
    if (!CanSave() || !LocalFileManager::HasLeftGame(*map, true, GamePlayers::WasAlwaysAlone())) return begin();
    ConfirmDialog::ShowLocalized("Result/ConfirmEndless", begin);
}

}  // namespace fg
