#include "services/maps/TextFileEntry.h"

#include "engine/TempFolder.h"
#include "engine/files/Storage.h"

namespace fg {
namespace {

/// Maps come from anybody, with any scripts and any lists of them.
TEST(TextFileEntry, AMapsListReachesItsOwnScriptsAlone) {
    TempFolder folder;
    Storage storage(folder.path);
    const auto add = [](const std::string& path, const std::string& text) {
        TextFileEntry script;
        script.folder = path;
        script.name = path.substr(path.rfind('/') + 1);
        script.desc.set_type(FileEntry::kScript);
        script.desc.set_guid(script.name);
        EXPECT_TRUE(script.SetText(text));
    };
    add("/Runtime/Script/own", "x = 1");
    add("/GameLibrary/Script/shared", "x = 2");
    add("/GameLibrary/Script/own", "x = 3");
    add("/Runtime/Script/huge", std::string(TextFileEntry::kLongest + 1, ' '));
    add("/Market/secret", "x = 4");

    const std::pair<const char*, const char*> cases[] = {{"own", "x = 1"}, {"shared", "x = 2"}, {"huge", ""}};
    for (const auto& [guid, text] : cases) {
        ASSERT_TRUE(TextFileEntry::Find(guid)) << guid;
        EXPECT_EQ(TextFileEntry::Find(guid)->Text(), text) << guid;
    }
    for (const char* guid : {"", ".", "..", "../../Market/secret", "../Script/own", "own/own", "*"})
        EXPECT_FALSE(TextFileEntry::Find(guid)) << guid;
}

}  // namespace
}  // namespace fg
