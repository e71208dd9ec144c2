#include "services/maps/saves/SaveRecord.h"

#include "core/FGToolUtil.h"
#include "engine/files/Storage.h"
#include "engine/graphics/Image.h"
#include "engine/render/Camera.h"

namespace fg {
namespace {
constexpr int kPictureWidth = 300;
}

std::optional<Image> SaveRecord::Screenshot() const {
    const std::string path = FilePath(".jpeg");
    std::optional<std::string> bytes;
    if (Storage::Get().FileExists(path)) bytes = Storage::Get().Read(path);
    return bytes ? Image::Decode(*bytes, path) : std::nullopt;
}

std::string SaveRecord::TakeScreenshot() {
    Camera* camera = Camera::Main();
    return camera ? FGToolUtil::CaptureCameraJpg(*camera, kPictureWidth) : "";
}

bool SaveRecord::Write(const std::string& content, const std::string& screenshot) {
    // The archive first: lists show what has a description, and that must have something to load.
    if (!Storage::Get().Pack(content, Archive()) || !SaveDesc()) return false;
    if (!screenshot.empty()) Storage::Get().Write(FilePath(".jpeg"), screenshot);
    return true;
}

bool SaveRecord::KeepCopy() const {
    Storage& storage = Storage::Get();
    if (!storage.FileExists(Archive())) return true;
    std::string copy = Archive() + ".bad";
    for (int number = 2; storage.FileExists(copy); ++number) copy = Archive() + ".bad" + std::to_string(number);
    return storage.Copy(Archive(), copy);
}

bool SaveRecord::KeepAside() {
    return Storage::Get().KeepAside(Archive()) && Delete();
}

bool SaveRecord::Delete() {
    bool isGone = DeleteDesc();
    for (const char* extension : {".save", ".jpeg"}) isGone &= Storage::Get().Delete(FilePath(extension));
    return isGone;
}

}  // namespace fg
