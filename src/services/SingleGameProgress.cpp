#include "services/SingleGameProgress.h"

#include "data/schema/MessageIO.h"
#include "engine/files/Storage.h"
#include "services/StoragePaths.h"

namespace fg {
namespace {
constexpr const char* kFile = StoragePaths::kSingleGameFile;
}

SingleGameProgress::SingleGameProgress() {
    if (!Storage::Get().FileExists(kFile)) return;
    std::optional<std::string> bytes = Storage::Get().Read(kFile);
    if (!bytes || ReadStoredMessage(*bytes, root_, kFile) != StoredState::Whole) Storage::Get().KeepAside(kFile);
}

bool SingleGameProgress::IsLevelFinished(std::string_view mapID) const {
    if (mapID.empty()) return false;
    const auto& levels = root_.finishlevellist();
    return std::any_of(levels.begin(), levels.end(), [&](const auto& level) { return level.mapid() == mapID; });
}

void SingleGameProgress::MarkLevelFinished(const std::string& mapID) {
    if (mapID.empty() || IsLevelFinished(mapID)) return;
    root_.add_finishlevellist()->set_mapid(mapID);
    Storage::Get().Write(kFile, WriteMessage(root_));
}

}  // namespace fg
