#pragma once
#include <vector>

#include "services/maps/TextFileEntry.h"

namespace fg {

/// What a player has put together of blocks: a file with the text of the page on which that is done. Those of
/// StorageArea::Runtime belong to the map that is open and are saved with it; those of the library can be taken into
/// any map on this device.
///
/// What can't be done changes nothing and gives the reason, a key of the text table; else null.
struct BlockProject {
    StorageArea area = StorageArea::Runtime;
    std::string name;  ///< for players; one that lies in a folder of the area's has that before it

    bool operator==(const BlockProject&) const = default;

    /// The latest first.
    static std::vector<BlockProject> ListAll(StorageArea area);
    /// As the player wishes; with a number behind it when that is taken.
    static BlockProject Unused(StorageArea area, const std::string& name);

    bool Exists() const;
    std::string Text() const;
    bool SetText(const std::string& text) const;

    const char* Create() const;
    const char* CopyTo(const BlockProject& place) const;
    /// Its script comes along, unless it leaves the map, which goes on playing that.
    const char* MoveTo(const BlockProject& place) const;
    /// With its script.
    void Delete() const;

    /// What the map runs of it. Null when it has no script yet, or that was deleted.
    std::shared_ptr<TextFileEntry> Script() const;
    void SetScript(const TextFileEntry& script) const;
    /// From which a script of the map is made; nothing for those that were written.
    static std::optional<BlockProject> Of(const std::string& scriptGuid);

  private:
    std::string Path() const;
    const char* FindObstacle() const;
};

}  // namespace fg
