/*
 * Unpacks a downloaded or just published archive into a temporary folder, checks it there, and
 * puts it in the place of the installed package once every check has passed. On the way the
 * player's saved games are carried over from the old package and, where they lack it, learn on
 * which land they were begun. All steps of Install form one chain that stops at the first failure.
 * The fixed temporary folders are shared, so two installations must not overlap.
 */
#include "services/maps/published/ModPackage.h"

#include <ranges>

#include "core/FGLog.h"
#include "data/schema/MessageIO.h"
#include "engine/files/Storage.h"
#include "proto_game_core.pb.h"
#include "services/StoragePaths.h"
#include "services/maps/DescFileIndex.h"

namespace fg {
namespace {

constexpr const char *kTempFolder = "/Temp/Mod", *kStateFolder = "/Temp/State";
constexpr size_t kLongestDesc = 64 * 1024;

bool HaveSameLand(const Proto_EGM_FileDesc& a, const Proto_EGM_FileDesc& b) {
    return a.project_type() == b.project_type() && a.project_mapsize_x() == b.project_mapsize_x() &&
           a.project_mapsize_y() == b.project_mapsize_y();
}

/// Saved games move from one version of a package to the next. Those that an older program has saved don't know yet on
/// which land they were begun, so it is noted in them.
bool TellFormerLand(const std::string& formerMap, const std::string& nextMap, const std::string& games) {
    if (!Storage::Get().FileExists(formerMap)) return true;
    const auto former = FileEntry::ReadDesc(formerMap), next = FileEntry::ReadDesc(nextMap);
    // Games need no note when the land is the same, and can't get one when either description is
    // unreadable. Neither stops the installation.
    if (!former || !next || HaveSameLand(*former, *next)) return true;
    bool isTold = true;
    std::vector<SaveRecord> saves = DescFileIndex::ScanSaves(games);
    for (SaveRecord& game : saves | std::views::reverse) {  // so that the latest stays the latest
        // A width of 0 means that no land is noted yet. Games that have one keep it, as it may
        // stem from a still older version.
        if (game.desc.project_mapsize_x() != 0) continue;
        MapProjectRecord::CopyLand(*former, game.desc);
        // Goes on after a failure, but the result stays false and Install gives up.
        isTold &= game.SaveDesc();
    }
    return isTold;
}

/// Of what the map begins with, if it has it.
template <class Message>
bool IsReadable(const char* file) {
    const std::string path = std::string(kStateFolder) + "/Init/" + file;
    // A missing file is fine, a partly readable one isn't: just StoredState::Whole passes below.
    if (!Storage::Get().FileExists(path)) return true;
    const std::optional<std::string> bytes = Storage::Get().Read(path);
    Message message;
    return bytes && ReadStoredMessage(*bytes, message, path) == StoredState::Whole;
}

/// Games refuse what is damaged.
bool CanBePlayed(const std::string& folder) {
    Storage& storage = Storage::Get();
    const bool isReadable =
        storage.UnpackFile(folder + StoragePaths::kEditorQuickSave, kStateFolder) &&
        IsReadable<Proto_Terrain_SaveData>("Terrain.init") && IsReadable<Proto_Influence_SaveData>("Influence.init") &&
        IsReadable<Proto_OSO_SaveData>("OSO.init") && IsReadable<Proto_ShareBB_SaveData>("ShareBB.init");
    // Runs whether the checks passed or not, so that the next package isn't judged by leftovers of
    // this one.
    storage.Delete(kStateFolder);
    return isReadable;
}

}  // namespace

/// No package can pass itself off as another map.
bool ModPackage::IsWhole(const std::string& folder, const std::string& id) {
    Storage& storage = Storage::Get();
    const std::string path = folder + "/" + id + ".desc";
    const std::optional<std::string> bytes = storage.FileExists(path) ? storage.Read(path) : std::nullopt;
    Proto_EGM_FileDesc desc;
    // The size is checked before parsing: more than 64 * 1024 = 65536 bytes is refused. The guid
    // has to match, since the file name alone could be chosen freely.
    if (bytes && bytes->size() <= kLongestDesc && ReadMessage(*bytes, desc, path) &&
        desc.type() == FileEntry::kMapProject && desc.guid() == id &&
        storage.IsWholeArchive(folder + StoragePaths::kEditorQuickSave))
        return true;
    FGLog::LogError("the package of " + id + " holds no such map");
    return false;
}

bool ModPackage::Install(const std::string& folder) {
    Storage& storage = Storage::Get();
    const std::string package = folder + "/Mod", map = "/" + desc.mod_id() + ".desc";
    const std::string saves = StoragePaths::kGameSaves;
    // Everything happens in the temporary folder until Move, so a failure before it leaves the
    // installed package as it was. Saves in the archive are deleted before the player's own are
    // copied in, and TellFormerLand needs both the old description and the copied games, so it
    // comes after Copy and before Move. For id 7 the results are folder/Mod/7.desc and, written
    // last, folder/7.mod.
    const bool isInstalled =
        storage.Unpack(archive, kTempFolder) && IsWhole(kTempFolder, desc.mod_id()) && CanBePlayed(kTempFolder) &&
        storage.Delete(kTempFolder + saves) &&
        (!storage.FolderExists(package + saves) || storage.Copy(package + saves, kTempFolder + saves)) &&
        TellFormerLand(package + map, kTempFolder + map, kTempFolder + saves) && storage.Move(kTempFolder, package) &&
        storage.Write(folder + "/" + desc.mod_id() + ".mod", WriteMessage(desc));
    storage.Delete(kTempFolder);
    return isInstalled;
}

}  // namespace fg
