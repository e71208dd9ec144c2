/*
 * Stores each project as a text file whose path is made of the area's folder, the name and the
 * ending, so a project is its area and name and holds no open file. For the open map's projects,
 * Scripts.json links the name to the id of the script. As the name is the key there, moving and
 * deleting must keep that table in step with the files. Create, CopyTo and MoveTo first ask
 * FindObstacle about the target and touch nothing when it gives a reason.
 */
#include "services/maps/BlockProject.h"

#include "engine/base/Utf8.h"
#include "engine/files/Entries.h"
#include "engine/files/Storage.h"
#include "services/StoragePaths.h"

namespace fg {
namespace {

constexpr std::string_view kEnding = ".txt";

// Every area but Runtime leads to the library's folder.
std::string FolderOfBlocks(StorageArea area) {
    return area == StorageArea::Runtime ? StoragePaths::kRuntimeBlocklyProjectFolder
                                        : StoragePaths::kBlocklyProjectFolder;
}

/// The ids of the scripts by the names of their projects.
Entries ScriptsOfBlocks() {
    return Entries(FolderOfBlocks(StorageArea::Runtime) + "/Scripts.json");
}

// An empty name fails as well, and so does one of dots and spaces alone: find_first_not_of gives
// npos for them, not 0. As a slash is refused, Create, CopyTo and MoveTo can't put anything into a
// subfolder.
bool IsFileName(const std::string& name) {
    constexpr size_t kLongest = 120;  // bytes; disks take 255, and folders come before it
    // The letters are taken as unsigned: where char is signed, the bytes of UTF-8 letters beyond
    // ASCII would be negative and pass for control characters.
    const bool isPlain =
        std::ranges::none_of(name, [](unsigned char letter) { return letter < ' ' || letter == 0x7F; });
    return isPlain && IsUtf8(name) && name.size() <= kLongest && name.find_first_not_of(" .") == 0 &&
           name.find('/') == std::string::npos;
}

}  // namespace

std::vector<BlockProject> BlockProject::ListAll(StorageArea area) {
    const std::string folder = FolderOfBlocks(area) + "/";
    std::vector<BlockProject> projects;
    for (const std::string& path : Storage::Get().ListFiles(folder, "*" + std::string(kEnding))) {
        // With the folder "a/", the path "a/b/c.txt" has 9 - 2 - 4 = 3 letters left, which gives
        // the name "b/c".
        const size_t length = path.size() - folder.size() - kEnding.size();
        projects.push_back({area, path.substr(folder.size(), length)});
    }
    std::ranges::stable_sort(projects, std::greater(),
                             [](const BlockProject& each) { return Storage::Get().ModifiedAt(each.Path()); });
    return projects;
}

BlockProject BlockProject::Unused(StorageArea area, const std::string& name) {
    BlockProject project{area, name};
    // The number is put behind the wished name, not behind the last try: if "Door" and "Door 2"
    // are taken, the result is "Door 3".
    for (int i = 2; project.Exists(); ++i) project.name = fmt::format("{} {}", name, i);
    return project;
}

std::string BlockProject::Path() const {
    return FolderOfBlocks(area) + "/" + name + std::string(kEnding);
}

bool BlockProject::Exists() const {
    return Storage::Get().FileExists(Path());
}

std::string BlockProject::Text() const {
    return Exists() ? Storage::Get().Read(Path()).value_or("") : "";
}

bool BlockProject::SetText(const std::string& text) const {
    return Storage::Get().Write(Path(), text);
}

/// Why nothing can be made there.
const char* BlockProject::FindObstacle() const {
    if (!IsFileName(name)) return "Blocks/Page/BadName";
    return Exists() ? "Blocks/Page/NameTaken" : nullptr;
}

const char* BlockProject::Create() const {
    if (const char* obstacle = FindObstacle()) return obstacle;
    return SetText("") ? nullptr : "Blocks/Page/NotSaved";
}

const char* BlockProject::CopyTo(const BlockProject& place) const {
    if (const char* obstacle = place.FindObstacle()) return obstacle;
    return Storage::Get().Copy(Path(), place.Path()) ? nullptr : "Blocks/Page/NotSaved";
}

const char* BlockProject::MoveTo(const BlockProject& place) const {
    if (const char* obstacle = place.FindObstacle()) return obstacle;
    // Must come before the table forgets the name below, since the script's id is found by it.
    const auto script = Script();
    if (!Storage::Get().Move(Path(), place.Path())) return "Blocks/Page/NotSaved";
    if (!script) return nullptr;
    ScriptsOfBlocks().Delete(name);
    // Outside the map the link is dropped and the script stays as it is. Within the map the new
    // name gets the link, and the script is renamed to match.
    if (place.area != StorageArea::Runtime) return nullptr;
    place.SetScript(*script);
    script->desc.set_name(place.name);
    script->SaveDesc();
    return nullptr;
}

void BlockProject::Delete() const {
    // The script goes first, because Script needs the entry that the next step deletes.
    if (const auto script = Script()) script->Delete();
    if (area == StorageArea::Runtime) ScriptsOfBlocks().Delete(name);
    Storage::Get().Delete(Path());
}

std::shared_ptr<TextFileEntry> BlockProject::Script() const {
    // Projects of the library have no entry in the table, so they give null without a look at it.
    const std::string guid = area == StorageArea::Runtime ? ScriptsOfBlocks().GetText(name) : "";
    return guid.empty() ? nullptr : TextFileEntry::Find(guid);
}

void BlockProject::SetScript(const TextFileEntry& script) const {
    ScriptsOfBlocks().SetText(name, script.desc.guid());
}

std::optional<BlockProject> BlockProject::Of(const std::string& scriptGuid) {
    // Goes through the files and not through the table, so an entry whose project is gone can't be
    // the answer.
    for (const BlockProject& project : ListAll(StorageArea::Runtime)) {
        if (ScriptsOfBlocks().GetText(project.name) == scriptGuid) return project;
    }
    return std::nullopt;
}

}  // namespace fg
