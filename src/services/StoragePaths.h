#pragma once
#include "core/Common.h"

namespace fg {

/// Where things lie in the storage. The values are paths for engine::Storage.
struct StoragePaths {
    /// The state of the map or game that is open: emptied and filled from a save whenever one is opened.
    static constexpr const char* kRuntimeFolder = "/Runtime";
    static constexpr const char* kInitFolder = "/Runtime/Init";  ///< one file of each system
    static constexpr const char* kScriptFolder = "/Runtime/Script";
    static constexpr const char* kRuntimeBlocklyProjectFolder = "/Runtime/BlocklyProject";

    /// What a save has collected, until it is written.
    static constexpr const char* kSavingFolder = "/Saving";

    static constexpr const char* kWorkSpaceFolder = "/WorkSpace";  ///< the player's maps, a folder for each
    static constexpr const char* kSingleMapFolder = "/SingleMap";  ///< maps that come with the game
    static constexpr const char* kMarketFolder = "/Market";
    static constexpr const char* kGameLibraryFolder = "/GameLibrary";
    static constexpr const char* kModFolder = "/Mod";
    static constexpr const char* kSelfModFolder = "/Self_Mod";
    static constexpr const char* kBlocklyProjectFolder = "/BlocklyProject";

    static constexpr const char* kRenderSettingFile = "/OutGame/GameSetting.save";
    static constexpr const char* kSingleGameFile = "/OutGame/SingleGame.save";
    static constexpr const char* kMapStatisticsFile = "/OutGame/MapStatistics.save";
    static constexpr const char* kLastErrorFile = "/LastError.txt";

    // Inside the folder of a map
    static constexpr const char* kEditorSaves = "/Save/EGM";
    static constexpr const char* kGameSaves = "/Save/Runtime";
    static constexpr const char* kEditorQuickSave = "/Save/EGM/Special_GUID_QuickSave_EGM.save";
    static constexpr const char* kGameQuickSave = "/Save/Runtime/Special_GUID_QuickSave_Runtime.save";
};

}  // namespace fg
