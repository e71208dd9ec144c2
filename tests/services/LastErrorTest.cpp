#include "core/CoreWorld.h"
#include "engine/TempFolder.h"
#include "engine/base/Log.h"
#include "engine/files/Storage.h"
#include "services/LogReportRecord.h"
#include "support/FullDisk.h"

namespace fg {
namespace {

TEST(LastError, TheFirstOfSeveralIsKeptForWhoeverReportsIt) {
    const TempFolder folder;
    CoreWorld world;
    const Storage storage(folder.path);
    {
        const LastError lastError;
        Log::Warning("this is none");
        Log::Error("the bridge is gone");
        Log::Error("nobody can cross");
    }
    const std::string kept = storage.Read("/LastError.txt").value_or("");
    EXPECT_TRUE(kept.starts_with("the bridge is gone\nlevel: LogError\nstack traceback:\n")) << kept;
}

TEST(LastError, AFullDiskIsNoNewsForEver) {
    const TempFolder folder;
    CoreWorld world;
    Storage storage(folder.path);
    const LastError lastError;
    const FullDisk disk;
    Log::Error("the bridge is gone");
    const auto passes = [&world](int seconds) {
        for (int i = 0; i < seconds * 10; ++i) world.Frame();
    };
    passes(2);
    EXPECT_EQ(storage.TakeRefusal(), DiskRefusal::Full);
    passes(5);
    EXPECT_EQ(storage.TakeRefusal(), DiskRefusal::None);
}

}  // namespace
}  // namespace fg
