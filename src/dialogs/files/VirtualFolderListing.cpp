/*
 * Carries out what the map lists offer: listing, creating, copying, deleting and describing
 * projects. New maps and copies are both put together in the one workshop folder and pass through
 * Deliver, which moves them to the work space, has the index scan them and files them in a virtual
 * folder. DescFileIndex holds the records and VirtualDirectoryStore knows their folders, so a
 * change here often has to reach both.
 */
#include "dialogs/files/VirtualFolderListing.h"

#include "core/scene/GameFacade.h"
#include "core/util/FGGuidUtil.h"
#include "engine/files/Storage.h"
#include "engine/ui/text/Texts.h"
#include "script/LevelScript.h"
#include "services/AccountStore.h"
#include "services/FileTroubles.h"
#include "services/StoragePaths.h"
#include "services/maps/DescFileIndex.h"
#include "ui/popups/FloatingToast.h"
#include "world/projects/MapMaker.h"

namespace fg {
namespace {

using ProjectPtr = VirtualFolderListing::ProjectPtr;

/// New maps are put together here, so that the lists never see a part of one.
constexpr const char* kWorkshop = "/Temp/Map";

/// The finished map goes from the workshop to the player's others.
ProjectPtr Deliver(bool isFinished, const std::string& guid, const FolderPtr& folder) {
    Storage& storage = Storage::Get();
    const std::string place = std::string(StoragePaths::kWorkSpaceFolder) + "/" + guid;
    // An unfinished map is never moved, as the move is tried only after isFinished. The folder is
    // named by the guid, the same key by which the index is asked below.
    const bool isThere = isFinished && storage.Move(kWorkshop, place);
    storage.Delete(kWorkshop);
    auto& files = *GameFacade::Find<DescFileIndex>();
    if (isThere) files.ScanFolder(place, StorageArea::WorkSpace);
    // The caller gets the record that the index made from the moved files. Null covers a failed
    // build, move or scan alike, and the player is told once for all of them.
    ProjectPtr project = isThere ? files.FindProject(guid) : nullptr;
    if (!project) {
        FileTroubles::TellNotSaved();
        return nullptr;
    }
    GameFacade::Find<VirtualDirectoryStore>()->MoveFile(*project, folder);
    return project;
}

/// The latest first, then the levels in the order in which they are played, and the challenges.
bool ComesBefore(const ProjectPtr& a, const ProjectPtr& b) {
    // The player's maps rank 0, levels 1 and challenges 2. Dates count only within rank 0; equal
    // dates and the other ranks fall back to the guid, so the order doesn't change from one
    // listing to the next.
    const auto place = [](const MapProjectRecord& map) {
        if (map.area != StorageArea::SingleMap) return 0;
        return map.desc.guid().starts_with("Challenge_") ? 2 : 1;
    };
    if (place(*a) != place(*b)) return place(*a) < place(*b);
    if (place(*a) == 0 && a->date != b->date) return a->date > b->date;
    return a->desc.guid() < b->desc.guid();
}

}  // namespace

std::vector<ProjectPtr> VirtualFolderListing::ListProjects(StorageArea area, const FolderPtr& folder) {
    auto& folders = *GameFacade::Find<VirtualDirectoryStore>();
    std::vector<ProjectPtr> projects;
    for (const auto& [guid, entry] : GameFacade::Find<DescFileIndex>()->Entries()) {
        // The index also holds entries that are not maps; for these the cast gives null and they
        // are skipped.
        auto project = std::dynamic_pointer_cast<MapProjectRecord>(entry);
        const bool isThere = project && VirtualDirectoryStore::ListedIn(project->area) == area &&
                             (!folder || folders.FolderOf(*project) == folder);
        if (isThere) projects.push_back(std::move(project));
    }
    std::ranges::sort(projects, ComesBefore);
    return projects;
}

ProjectPtr VirtualFolderListing::CreateProject(const std::string& name, const MapPlan& land, const FolderPtr& folder) {
    MapSource source = MapSource::ForPlayer(land);
    source.id = FGGuidUtil::NewGuidText();
    source.title = name;
    Storage::Get().Delete(kWorkshop);  // what a program left that was killed at this
    return Deliver(MapMaker(source).SaveProject(kWorkshop), source.id, folder);
}

ProjectPtr VirtualFolderListing::CloneProject(const MapProjectRecord& original, const FolderPtr& folder) {
    MapProjectRecord copy = original;
    copy.folder = kWorkshop;
    const bool isCopied =
        Storage::Get().Copy(original.folder, kWorkshop) && copy.DeleteDesc() && LevelScript::GiveTo(copy, original);
    copy.name = FGGuidUtil::NewGuidText();
    copy.desc.set_guid(copy.name);
    copy.desc.set_ismarket(false);
    copy.desc.set_name(Texts::Get().Find("副本") + "_" + original.DisplayName());
    copy.desc.set_desc(original.DisplayDesc());
    return Deliver(isCopied && copy.SaveDesc(), copy.name, folder);
}

void VirtualFolderListing::DeleteProject(MapProjectRecord& project) {
    if (!project.Delete()) return FileTroubles::TellNotSaved();
    // The store and the index are told only after the files are gone, so a failed deletion leaves
    // the map in its list and folder. A null folder takes it out of the one it was in.
    GameFacade::Find<VirtualDirectoryStore>()->MoveFile(project, nullptr);
    GameFacade::Find<DescFileIndex>()->Forget(project.desc.guid());
}

void VirtualFolderListing::Describe(FileEntry& file, const std::string& name, const std::string& description) {
    // Kept so that the record in memory goes back to its former text when saving fails.
    const Proto_EGM_FileDesc former = file.desc;
    file.desc.set_name(name);
    file.desc.set_desc(description);
    if (file.SaveDesc()) return;
    file.desc = former;
    FileTroubles::TellNotSaved();
}

}  // namespace fg
