/*
 * Gives a map's record its player-facing texts and looks after the pictures and files in its
 * folder. Size and kind come from the description, while pictures are read, written and deleted
 * through Storage under fixed names. Deletion goes through LocalModStore when that knows the map;
 * otherwise the folder itself is removed.
 */
#include "services/maps/MapProjectRecord.h"

#include "core/FGLog.h"
#include "core/scene/GameFacade.h"
#include "engine/files/Storage.h"
#include "engine/graphics/Image.h"
#include "engine/ui/text/Texts.h"
#include "services/StoragePaths.h"
#include "services/maps/published/LocalModStore.h"

namespace fg {
namespace {
constexpr const char *kPreview = "/MapPreview.jpeg", *kMiniMap = "/MiniMap.jpeg";
constexpr const char* kFormerMiniMap = "/MapPlan.jpeg";  // of maps that were installed before
constexpr int kLargestMap = 300;                         // descriptions come from other players too
}  // namespace

IVec2 MapProjectRecord::MapSize() const {
    // A description of 500 by -3 tiles gives 300 by 0, so callers get sides from 0 to 300 whatever
    // the file says.
    return glm::clamp(IVec2(desc.project_mapsize_x(), desc.project_mapsize_y()), 0, kLargestMap);
}

void MapProjectRecord::CopyLand(const Proto_EGM_FileDesc& from, Proto_EGM_FileDesc& to) {
    to.set_project_type(from.project_type());
    to.set_project_mapsize_x(from.project_mapsize_x());
    to.set_project_mapsize_y(from.project_mapsize_y());
}

std::string MapProjectRecord::DisplayKind() const {
    if (MapSize().x == 0) return "";
    return Texts::Get().Find(Mode() == MapMode::TD ? "塔防" : "防守");
}

std::string MapProjectRecord::DisplaySize() const {
    if (MapSize().x == 0) return "";
    return fmt::format("{} × {}", MapSize().x, MapSize().y);
}

std::optional<std::string> MapProjectRecord::PreviewBytes() const {
    // The first picture that exists decides: if it can't be read, the later ones aren't tried.
    for (const char* picture : {kPreview, kMiniMap, kFormerMiniMap}) {
        if (Storage::Get().FileExists(folder + picture)) return Storage::Get().Read(folder + picture);
    }
    return std::nullopt;
}

bool MapProjectRecord::SetPreview(const Image& picture) {
    return Storage::Get().Write(folder + kPreview, picture.EncodeJpeg());
}

bool MapProjectRecord::HasOwnPreview() const {
    return Storage::Get().FileExists(folder + kPreview);
}

bool MapProjectRecord::SetMiniMap(const Image& picture) {
    return Storage::Get().Write(folder + kMiniMap, picture.EncodeJpeg());
}

bool MapProjectRecord::DeletePreview() {
    return Storage::Get().Delete(folder + kPreview);
}

bool MapProjectRecord::Delete() {
    auto* mods = GameFacade::Find<LocalModStore>();
    if (mods && mods->Find(desc.guid())) return mods->Delete(desc.guid());
    // The search skips the leading slash: "/Maps/abc" has another at 5 and may go, while "/Maps"
    // has none, and deleting it would take the other maps along.
    if (folder.find('/', 1) == std::string::npos) {
        FGLog::LogError("{} lies among other maps: its folder isn't its own", FilePath(".desc"));
        return false;
    }
    return Storage::Get().Delete(folder);
}

}  // namespace fg
