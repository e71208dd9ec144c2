#include "play/session/LeftGame.h"

#include "core/scene/GameFacade.h"
#include "core/util/FGRandomHexId.h"
#include "engine/files/Storage.h"
#include "play/rules/WinLoseSystem.h"
#include "play/session/Mono_GamePlay_GlobalData.h"
#include "proto_main_game_gameplay.pb.h"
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

constexpr float kWorthKeeping = 20;  // seconds

std::vector<SaveRecord> FindLeftGames(bool isEndless) {
    return LocalFileManager::LeftGames(*SceneFlowState::Get().enterArgs.mapProject, isEndless,
                                       GamePlayers::WasAlwaysAlone());
}

/// What an older version has kept tells only inside how far it had come, and games of all kinds may have one name.
/// Infinite for those of another kind, and for what can't be read.
float ReadTime(const SaveRecord& left) {
    const Proto_GamePlay_GlobalData_SaveData saved = left.UnpackProgress();
    const int players = saved.playerarray_size();
    const bool isSameKind = players > 0 && (players == 1) == GamePlayers::WasAlwaysAlone() &&
                            saved.isactive_ana() == SideLevels::AreActive();
    return isSameKind ? saved.gametimefordisplay() : INFINITY;
}

/// The running game has come as far, give or take a moment.
bool IsPassed(const SaveRecord& left) {
    const float told = left.desc.save_gametime();
    const float time = told > 0 ? told : ReadTime(left);
    return time < Mono_GamePlay_GlobalData::Current()->GameTimeForDisplay() + kWorthKeeping;
}

std::vector<SaveRecord> FindPassed() {
    std::vector<SaveRecord> games = FindLeftGames(SideLevels::AreActive());
    std::erase_if(games, [](const SaveRecord& left) { return !IsPassed(left); });
    return games;
}

/// Leaves what the archive `next` holds as it is.
bool KeepBeside(const std::string& next) {
    std::optional<SaveRecord> record =
        LocalFileManager::GetLeftGameRecord(SideLevels::AreActive(), GamePlayers::WasAlwaysAlone());
    if (!record) return false;
    std::vector<SaveRecord> passed = FindPassed();
    std::erase_if(passed, [&next](const SaveRecord& left) { return left.Archive() == next; });
    if (!passed.empty()) {
        record->name = passed.back().name;
        passed.pop_back();
    } else if (Storage::Get().FileExists(record->Archive())) {
        record->name = FGRandomHexId::NewId();
    }
    if (!SaveCoordinator::Get().Save(*record, false)) return false;
    for (SaveRecord& game : passed) game.Delete();
    return true;
}

}  // namespace

bool LeftGame::CanSave() {
    const SceneFlowState& flow = SceneFlowState::Get();
    return flow.IsRuntimeOrEditActive() && !flow.notifyFlags.isForceCanNotSave;
}

bool LeftGame::IsWorthKeeping() {
    const bool isOver = GameFacade::Find<WinLoseSystem>()->IsOver(GamePlayers::Self().influenceID);
    return GameClock::Now() > kWorthKeeping && !isOver && CanSave() && !SaveCoordinator::Get().IsDamaged();
}

bool LeftGame::Keep() {
    return IsWorthKeeping() && KeepBeside("");
}

void LeftGame::Leave() {
    LeaveFor("", Callback<>::Unowned([] { SceneSwitcher::Get().ReturnToEntryScene(); }));
}

void LeftGame::LeaveFor(const std::string& next, Callback<> leave) {
    if (!IsWorthKeeping() || KeepBeside(next)) return leave();
    ConfirmDialog::ShowLocalized("GameMenu/LeaveUnsaved", std::move(leave));
}

void LeftGame::DeletePassed() {
    if (!SceneFlowState::Get().IsRuntimeOrEditActive()) return;  // those that a guest has left are other games
    for (SaveRecord& left : FindPassed()) left.Delete();
}

void LeftGame::BeginAnew(const MapProjectRecord& map, bool isAlone, const Callback<>& begin) {
    if (LocalFileManager::LeftGames(map, false, isAlone).empty()) return begin();
    ConfirmDialog::ShowLocalized("Campaign/ConfirmRestart", begin);
}

void LeftGame::BeginEndless(const Callback<>& begin) {
    if (!CanSave() || FindLeftGames(true).empty()) return begin();
    ConfirmDialog::ShowLocalized("Result/ConfirmEndless", begin);
}

}  // namespace fg
