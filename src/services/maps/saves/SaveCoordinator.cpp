/*
 * Saves the running map or game in two steps: Collect has everyone write their state into the
 * runtime folder, then a SaveRecord packs it. Save does both before it returns; SaveBeside copies
 * the folder and leaves the packing to a thread, while a routine waits for the screenshot and the
 * result. One such writing can be pending at a time, and Finish completes it before the next save
 * or when a scene has loaded. While isDamaged_ is set, saves aren't written beside the game, and
 * old files are copied before they are replaced.
 */
#include "services/maps/saves/SaveCoordinator.h"

#include "core/FGLog.h"
#include "engine/app/Engine.h"
#include "engine/files/Storage.h"
#include "engine/objects/Scenes.h"
#include "services/FileTroubles.h"
#include "services/StoragePaths.h"
#include "services/maps/LocalFileManager.h"
#include "ui/popups/FloatingToast.h"

namespace fg {
namespace {

std::string PathOf(const std::string& file) {
    return StoragePaths::kInitFolder + ("/" + file);
}

/// Copies what this save replaces, and the quick save: opening another version next would replace that.
bool KeepDamaged(const SaveRecord& replaced) {
    const std::optional<SaveRecord> quickSave = LocalFileManager::GetQuickSaveRecord();
    // Without a quick save, or when it is the one being replaced, a single copy is enough.
    const bool isOther = quickSave && quickSave->Archive() != replaced.Archive();
    return replaced.KeepCopy() && (!isOther || quickSave->KeepCopy());
}

}  // namespace

SaveCoordinator::SaveCoordinator() {
    Scenes::Get().onLoaded.Add(this, [this](const std::string&) { Finish(); });
}

SaveCoordinator::~SaveCoordinator() {
    // The thread's result is awaited, but no longer told to the player.
    if (writing_) WaitUntilWritten();
}

StoredState SaveCoordinator::ReadState(const std::string& file, google::protobuf::Message& message) {
    const std::string path = PathOf(file);
    message.Clear();
    // A missing file counts as whole: the message stays cleared, with its default values.
    if (!Storage::Get().FileExists(path)) return StoredState::Whole;
    std::optional<std::string> bytes = Storage::Get().Read(path);
    const StoredState state = bytes ? ReadStoredMessage(*bytes, message, path) : StoredState::Unreadable;
    if (state != StoredState::Whole) {
        // Stays set for later saves. The unreadable file is moved out of the way, so that it isn't
        // packed into the next one.
        isDamaged_ = true;
        Storage::Get().KeepAside(path);
    }
    return state;
}

void SaveCoordinator::Write(const std::string& file, const std::function<std::string()>& makeBytes) {
    try {
        // makeBytes runs inside the try block, so an exception while the state is gathered fails
        // this save and doesn't end the broadcast for the others.
        if (!Storage::Get().Write(PathOf(file), makeBytes())) MarkFailed();
    } catch (const std::exception& error) {
        MarkFailed();
        FGLog::LogError(file + " is not saved: " + error.what());
    }
}

bool SaveCoordinator::Collect() {
    // An earlier writing has to end first, as it uses the same saving folder.
    Finish();
    // Reset before the broadcast, so that the result covers the files of this save and not of an
    // earlier one.
    hasFailed_ = false;
    FarrowgateFacade::NOTIFY().Broadcast(Notices::kSave);
    return !hasFailed_;
}

void SaveCoordinator::TellResult(bool isSaved, bool showToast) {
    if (!isSaved) {
        FileTroubles::TellNotSaved();
    } else if (showToast) {
        FloatingToast::ShowSuccess("Manual/Toast_SaveSucceed");
    }
}

bool SaveCoordinator::Save(SaveRecord& record, bool showToast) {
    // The order matters: a failed collection or a failed copy of damaged files stops it before
    // record.Save replaces anything.
    const bool isSaved = Collect() && (!isDamaged_ || KeepDamaged(record)) && record.Save();
    TellResult(isSaved, showToast);
    return isSaved;
}

void SaveCoordinator::SaveBeside(const SaveRecord& record, bool showToast) {
    if (isDamaged_) {
        SaveRecord written = record;
        Save(written, showToast);
        return;
    }
    // The thread reads from this copy, so the game can go on changing the runtime folder.
    if (!Collect() || !Storage::Get().Copy(StoragePaths::kRuntimeFolder, StoragePaths::kSavingFolder))
        return TellResult(false, showToast);
    writing_.emplace(Writing{record, SaveRecord::TakeScreenshot(), showToast, {}});
    StartRoutine(this, FinishWhenWritten());
}

Routine<> SaveCoordinator::FinishWhenWritten() {
    // Where frames don't take their time, the same one brings the answer in every run.
    const bool isFast = Engine::Exists() && Engine::Get().Settings().isFast;
    // Waits for at least one frame. When someone else has called Finish meanwhile, writing_ is
    // empty, the loop ends and the call below does nothing.
    do {
        co_await NextFrame();
    } while (!isFast && writing_ && !Proceed());
    Finish();
}

bool SaveCoordinator::Proceed() {
    const std::optional<PendingImage>& screenshot = writing_->screenshot;
    std::future<bool>& isSaved = writing_->isSaved;
    // Called once a frame: first it waits for the screenshot, then starts the thread, then asks
    // without blocking whether that is done. True comes from this line alone.
    if (isSaved.valid()) return isSaved.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
    if (!screenshot || screenshot->HasCome()) StartWriting();
    return false;
}

void SaveCoordinator::StartWriting() {
    std::optional<PendingImage>& screenshot = writing_->screenshot;
    // Owns copies of the record and the image, so the thread doesn't touch writing_. It deletes
    // the saving folder itself, whether the save succeeded or not.
    const auto write = [record = writing_->record,
                        image = screenshot ? std::optional(screenshot->Take()) : std::nullopt]() mutable {
        const bool isSaved = record.Write(StoragePaths::kSavingFolder, image);
        Storage::Get().Delete(StoragePaths::kSavingFolder);
        return isSaved;
    };
    writing_->isSaved = std::async(std::launch::async, write);
}

bool SaveCoordinator::WaitUntilWritten() {
    // Starts the thread if the screenshot was still awaited, then blocks. The future gives its
    // result once, so this may be called a single time for each writing.
    if (!writing_->isSaved.valid()) StartWriting();
    return writing_->isSaved.get();
}

void SaveCoordinator::Finish() {
    if (!writing_) return;
    const bool isSaved = WaitUntilWritten(), showToast = writing_->showToast;
    // Both values were read before, because this destroys them. It also makes a second Finish
    // return at once.
    writing_.reset();
    TellResult(isSaved, showToast);
}

bool SaveCoordinator::QuickSave(bool showToast) {
    std::optional<SaveRecord> record = LocalFileManager::GetQuickSaveRecord();
    if (!record) return false;
    // A save without a toast doesn't overwrite a damaged map; it just warns. One with a toast goes
    // through, and Save copies the old files first.
    if (isDamaged_ && !showToast) {
        FloatingToast::ShowProblem("Manual/Toast_MapDamaged");
        return false;
    }
    if (!Save(*record, showToast)) return false;
    // The quick save now holds the current state and the damaged files have been copied, so later
    // saves can go the usual way.
    isDamaged_ = false;
    return true;
}

void SaveCoordinator::QuickSaveBeside(bool showToast) {
    if (isDamaged_) {
        QuickSave(showToast);
    } else if (const std::optional<SaveRecord> record = LocalFileManager::GetQuickSaveRecord()) {
        SaveBeside(*record, showToast);
    }
}

}  // namespace fg
