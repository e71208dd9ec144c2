#include "services/maps/saves/SaveCoordinator.h"

#include "core/FGLog.h"
#include "engine/files/Storage.h"
#include "services/FileTroubles.h"
#include "services/StoragePaths.h"
#include "services/maps/LocalFileManager.h"
#include "ui/framework/popups/FloatingToast.h"

namespace fg {
namespace {

std::string PathOf(const std::string& file) {
    return StoragePaths::kInitFolder + ("/" + file);
}

/// Copies what this save replaces, and the quick save: if the player opens another version next, that takes its place.
bool KeepDamaged(const SaveRecord& replaced) {
    const std::optional<SaveRecord> quickSave = LocalFileManager::GetQuickSaveRecord();
    const bool isOther = quickSave && quickSave->Archive() != replaced.Archive();
    return replaced.KeepCopy() && (!isOther || quickSave->KeepCopy());
}

}  // namespace

StoredState SaveCoordinator::ReadState(const std::string& file, google::protobuf::Message& message) {
    const std::string path = PathOf(file);
    message.Clear();
    if (!Storage::Get().FileExists(path)) return StoredState::Whole;
    std::optional<std::string> bytes = Storage::Get().Read(path);
    const StoredState state = bytes ? ReadStoredMessage(*bytes, message, path) : StoredState::Unreadable;
    if (state != StoredState::Whole) {
        isDamaged_ = true;
        Storage::Get().KeepAside(path);
    }
    return state;
}

void SaveCoordinator::Write(const std::string& file, const std::function<std::string()>& makeBytes) {
    try {
        if (!Storage::Get().Write(PathOf(file), makeBytes())) MarkFailed();
    } catch (const std::exception& error) {
        MarkFailed();
        FGLog::LogError(file + " is not saved: " + error.what());
    }
}

bool SaveCoordinator::Save(SaveRecord& record, bool showToast) {
    hasFailed_ = false;
    FarrowgateFacade::NOTIFY().Broadcast(Notices::kSave);
    const bool isSaved = !hasFailed_ && (!isDamaged_ || KeepDamaged(record)) && record.Save();
    if (!isSaved) {
        FileTroubles::TellNotSaved();
    } else if (showToast) {
        FloatingToast::ShowSuccess("Manual/Toast_SaveSucceed");
    }
    return isSaved;
}

bool SaveCoordinator::QuickSave(bool showToast) {
    std::optional<SaveRecord> record = LocalFileManager::GetQuickSaveRecord();
    if (!record) return false;
    if (isDamaged_ && !showToast) {
        FloatingToast::ShowProblem("Manual/Toast_MapDamaged");
        return false;
    }
    if (!Save(*record, showToast)) return false;
    isDamaged_ = false;
    return true;
}

}  // namespace fg
