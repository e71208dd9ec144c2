#pragma once
#include <map>
#include <string>

#include "engine/frame/Routine.h"
#include "engine/objects/Callback.h"
#include "services/maps/published/LocalModRecord.h"

namespace fg {

struct MapProjectRecord;

/// All maps that are installed on this device, from the market and from the game itself, by their ids.
class LocalModStore : public Trackable {
  public:
    /// Looks for them on the disk.
    LocalModStore();

    /// Null when it isn't installed.
    const LocalModRecord* Find(const std::string& id) const;
    /// Who made that map; empty for the player's own while they have no name.
    std::string AuthorOf(const MapProjectRecord& project) const;

    /// With the games that were saved in it. False when it isn't installed or can't be deleted.
    bool Delete(const std::string& id);
    /// Tells an error code, or nothing when all went well. Called once.
    using Done = Callback<const std::string&>;
    /// Installs the latest version.
    void UpdateMod(const std::string& id, const Done& onDone);
    /// Installs a published map.
    void Download(const Proto_EGM_ModDesc& desc, const Done& onDone);

  private:
    Routine<> Install(Proto_EGM_ModDesc desc, std::string folder, Done onDone);
    void Refresh(const std::string& id, const std::string& folder);
    void ScanFolder(const std::string& folder);

    std::map<std::string, LocalModRecord> mods_;
};

}  // namespace fg
