#pragma once
#include "services/StoragePaths.h"
#include "services/maps/MapProjectRecord.h"
#include "services/maps/saves/SaveRecord.h"

namespace fg {

/// Names the saves of the map that is open.
class LocalFileManager {
  public:
    /// A new one that the player gives a name. Nothing is written before its Save. Nothing when no map is open.
    static std::optional<SaveRecord> CreateSaveRecord(const std::string& displayName);
    /// The one that the save button writes: the map has one for the editor and one for games.
    static std::optional<SaveRecord> GetQuickSaveRecord();
    /// The one in which the game keeps itself when its player leaves. Endless games and those with friends have their
    /// own: each waits for him also when he plays another kind on the same map and leaves that, too.
    static std::optional<SaveRecord> GetLeftGameRecord(bool isEndless, bool isAlone);
    /// Those of one kind that wait on a map, the latest first.
    static std::vector<SaveRecord> LeftGames(const MapProjectRecord& project, bool isEndless, bool isAlone);
    static bool IsLeftGame(const SaveRecord& save);
    /// That of the editor, for any map.
    static SaveRecord EditorQuickSave(const MapProjectRecord& project);

    static std::string RuntimeSaveFolder(const MapProjectRecord& project) {
        return project.folder + StoragePaths::kGameSaves;
    }
    /// Whether a game on this map can be gone on with.
    static bool HasRuntimeSaves(const MapProjectRecord& project);
};

}  // namespace fg
