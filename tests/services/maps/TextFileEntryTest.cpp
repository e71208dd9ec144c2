/*
 * Checks which script a guid leads to when a map and the library both have scripts, and that a
 * guid can't be used as a path. Add writes a script into storage, and the tests then look it up
 * through TextFileEntry::Find.
 */
#include "services/maps/TextFileEntry.h"

#include "core/scene/GameFacade.h"
#include "services/SavesWorld.h"
#include "services/maps/VirtualFolderDiskStore.h"

namespace fg {
namespace {

// The last part of the path serves as both name and guid, so "/Runtime/Script/own" is found as
// "own".
void Add(const std::string& path, const std::string& text) {
    TextFileEntry script;
    script.folder = path;
    script.name = path.substr(path.rfind('/') + 1);
    script.desc.set_type(FileEntry::kScript);
    script.desc.set_guid(script.name);
    EXPECT_TRUE(script.SetText(text));
}

/// Maps come from anybody, with any scripts and any lists of them.
TEST(TextFileEntry, AMapsListReachesItsOwnScriptsAlone) {
    TempFolder folder;
    Storage storage(folder.path);
    Add("/Runtime/Script/own", "x = 1");
    Add("/GameLibrary/Script/shared", "x = 2");
    Add("/GameLibrary/Script/own", "x = 3");
    Add("/Runtime/Script/huge", std::string(TextFileEntry::kLongest + 1, ' '));
    Add("/Market/secret", "x = 4");

    // "own" exists in both places and the map's copy wins; "huge" is one character over the limit,
    // so it is found but yields no text.
    const std::pair<const char*, const char*> cases[] = {{"own", "x = 1"}, {"shared", "x = 2"}, {"huge", ""}};
    for (const auto& [guid, text] : cases) {
        ASSERT_TRUE(TextFileEntry::Find(guid)) << guid;
        EXPECT_EQ(TextFileEntry::Find(guid)->Text(), text) << guid;
    }
    for (const char* guid : {"", ".", "..", "../../Market/secret", "../Script/own", "own/own", "*"})
        EXPECT_FALSE(TextFileEntry::Find(guid)) << guid;
}

TEST(TextFileEntry, AMapsOldCopyDoesNotReplaceWhatTheLibraryHas) {
    SavesWorld world;
    // Set up for MoveTextFile and disposed of at the end, so that it doesn't reach into other
    // tests.
    GameFacade::Create<VirtualDirectoryStore>();
    Add("/Runtime/Script/shared", "x = 1");
    Add("/GameLibrary/Script/shared", "x = 2");
    VirtualFolderDiskStore::MoveTextFile(*TextFileEntry::Find("shared"), StorageArea::GameLibrary, nullptr);
    EXPECT_EQ(world.storage.Read("/GameLibrary/Script/shared/shared.lua"), "x = 2");
    EXPECT_EQ(TextFileEntry::Find("shared")->Text(), "x = 1") << "the map has lost its own";
    GameFacade::DisposeManagers();
}

}  // namespace
}  // namespace fg
