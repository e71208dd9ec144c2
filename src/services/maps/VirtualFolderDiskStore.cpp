/*
 * Lists, creates, copies, moves and deletes scripts, and keeps two things in step: the files,
 * which TextFileEntry and Storage handle, and the folder lists of VirtualDirectoryStore, which
 * know scripts by id. Where both change, the files come first, and the lists follow only if that
 * worked. Copies are made through CreateTextFile, so they get an id of their own.
 */
#include "services/maps/VirtualFolderDiskStore.h"

#include "core/scene/GameFacade.h"
#include "core/util/FGGuidUtil.h"
#include "engine/files/Storage.h"
#include "engine/ui/text/Texts.h"
#include "services/FileTroubles.h"
#include "services/maps/DescFileIndex.h"
#include "ui/popups/FloatingToast.h"

namespace fg {

using ScriptPtr = VirtualFolderDiskStore::ScriptPtr;

std::vector<ScriptPtr> VirtualFolderDiskStore::ListTextFiles(StorageArea area, const FolderPtr& folder) {
    std::vector<ScriptPtr> scripts;
    for (const std::string& path : Storage::Get().ListFiles(TextFileEntry::FolderOf(area), "*.desc")) {
        auto script = std::dynamic_pointer_cast<TextFileEntry>(DescFileIndex::Read(path, area));
        // A null folder means no filter here: scripts in folders are listed along with those in
        // none.
        const bool isWanted =
            script && (!folder || GameFacade::Find<VirtualDirectoryStore>()->FolderOf(*script) == folder);
        if (isWanted) scripts.push_back(std::move(script));
    }
    // Latest first; scripts with equal dates keep the order in which they were found.
    std::ranges::stable_sort(scripts, std::greater(), [](const ScriptPtr& script) { return script->date; });
    return scripts;
}

ScriptPtr VirtualFolderDiskStore::CreateTextFile(const std::string& name, const std::string& text, StorageArea area,
                                                 const FolderPtr& folder) {
    auto script = std::make_shared<TextFileEntry>();
    script->name = FGGuidUtil::NewGuidText();
    script->folder = TextFileEntry::FolderOf(area) + "/" + script->name;
    script->area = area;
    script->desc.set_type(FileEntry::kScript);
    script->desc.set_guid(script->name);
    script->desc.set_name(name);
    // SetText may have written one of its two files before it failed, so the new folder is removed
    // again.
    if (!script->SetText(text)) {
        script->Delete();
        FileTroubles::TellNotSaved();
        return nullptr;
    }
    if (folder) GameFacade::Find<VirtualDirectoryStore>()->MoveFile(*script, folder);
    return script;
}

void VirtualFolderDiskStore::DuplicateTextFile(const TextFileEntry& original, StorageArea area,
                                               const FolderPtr& folder) {
    const std::string name = Texts::Get().Find("副本") + "_" + original.DisplayName();
    const ScriptPtr copy = CreateTextFile(name, original.Text(), area, folder);
    if (!copy) return;
    // CreateTextFile takes no description text, so this is added in a second write.
    copy->desc.set_desc(original.desc.desc());
    copy->SaveDesc();
}

void VirtualFolderDiskStore::MoveTextFile(TextFileEntry& script, StorageArea area, const FolderPtr& folder) {
    auto& folders = *GameFacade::Find<VirtualDirectoryStore>();
    if (script.area != area) {
        const std::string place = TextFileEntry::FolderOf(area) + "/" + script.name;
        // A map that was published brings copies of the library's scripts, which may have changed there since.
        if (Storage::Get().FolderExists(place)) return FloatingToast::ShowProblem("Scripts/IsThere");
        if (!Storage::Get().Move(script.folder, place)) return FileTroubles::TellNotSaved();
        // Must come before script.area changes: MoveFile looks in the area that the file names, so
        // later the id would stay behind in the old area's folders.
        folders.MoveFile(script, nullptr);
        script.folder = place;
        script.area = area;
    }
    // By now the script names the target area, so its folders are the ones searched. Within one
    // area this is the only step.
    folders.MoveFile(script, folder);
}

void VirtualFolderDiskStore::DeleteEntry(TextFileEntry& script) {
    // The script leaves its folder only once its files are gone; after a failure it stays listed
    // where it was.
    if (!script.Delete()) return FileTroubles::TellNotSaved();
    GameFacade::Find<VirtualDirectoryStore>()->MoveFile(script, nullptr);
}

}  // namespace fg
