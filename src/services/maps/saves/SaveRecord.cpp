/*
 * Packs the runtime folder into an archive and puts a description and a JPEG picture beside it.
 * Save does this in one go: TakeScreenshot asks the renderer, and Write does the rest from the
 * folder and picture it is given, so both can be prepared beforehand. Screenshot and
 * UnpackProgress read back what was written.
 */
#include "services/maps/saves/SaveRecord.h"

#include "data/schema/MessageIO.h"
#include "engine/files/Storage.h"
#include "engine/render/Renderer.h"
#include "proto_main_game_gameplay.pb.h"

namespace fg {
namespace {

constexpr int kPictureWidth = 300;

Proto_GamePlay_GlobalData_SaveData ReadProgress(const std::string& content) {
    const std::string file = content + "/Init/GlobalData.init";
    Proto_GamePlay_GlobalData_SaveData progress;
    ReadStoredMessage(Storage::Get().Read(file).value_or(""), progress, file);
    return progress;
}

}  // namespace

std::optional<Image> SaveRecord::Screenshot() const {
    const std::string path = FilePath(".jpeg");
    std::optional<std::string> bytes;
    if (Storage::Get().FileExists(path)) bytes = Storage::Get().Read(path);
    return bytes ? Image::Decode(*bytes, path) : std::nullopt;
}

Proto_GamePlay_GlobalData_SaveData SaveRecord::UnpackProgress() const {
    const std::string content = "/Temp/SavedProgress";
    Proto_GamePlay_GlobalData_SaveData progress;
    if (Storage::Get().UnpackFile(Archive(), content)) progress = ReadProgress(content);
    // Deleted after a failed unpacking too, so that nothing half unpacked stays behind.
    Storage::Get().Delete(content);
    return progress;
}

std::optional<PendingImage> SaveRecord::TakeScreenshot() {
    return Renderer::Exists() ? Renderer::Get().ReadScreen(kPictureWidth) : std::nullopt;
}

bool SaveRecord::Save() {
    std::optional<PendingImage> screenshot = TakeScreenshot();
    return Write(StoragePaths::kRuntimeFolder, screenshot ? std::optional(screenshot->Take()) : std::nullopt);
}

bool SaveRecord::Write(const std::string& content, const std::optional<Image>& screenshot) {
    desc.set_save_gametime(ReadProgress(content).gametimefordisplay());
    // The archive first: lists show what has a description, and that must have something to load.
    if (!Storage::Get().Pack(content, Archive()) || !SaveDesc()) return false;
    // A picture that can't be written doesn't make the save fail.
    if (screenshot) Storage::Get().Write(FilePath(".jpeg"), screenshot->EncodeJpeg());
    return true;
}

bool SaveRecord::KeepCopy() const {
    Storage& storage = Storage::Get();
    if (!storage.FileExists(Archive())) return true;
    std::string copy = Archive() + ".bad";
    // No earlier copy is overwritten: when a.save.bad and a.save.bad2 exist, the next one is
    // a.save.bad3.
    for (int number = 2; storage.FileExists(copy); ++number) copy = Archive() + ".bad" + std::to_string(number);
    return storage.Copy(Archive(), copy);
}

bool SaveRecord::KeepAside() {
    // Delete runs only once the archive has been put aside; otherwise it would take the archive
    // with it.
    return Storage::Get().KeepAside(Archive()) && Delete();
}

bool SaveRecord::Delete() {
    bool isGone = DeleteDesc();
    // Unlike &&, this goes on after a failure: both files are tried, and one failure is enough for
    // false.
    for (const char* extension : {".save", ".jpeg"}) isGone &= Storage::Get().Delete(FilePath(extension));
    return isGone;
}

}  // namespace fg
