#pragma once
#include <map>
#include <string>
#include <vector>

#include "editor/mods/LocalModRecord.h"
#include "engine/objects/Callback.h"

namespace fg {

/// All maps that are installed on this device, from the market and from the game itself, by their ids.
class LocalModStore {
  public:
    /// Looks for them on the disk.
    LocalModStore();

    /// Null when it isn't installed.
    const LocalModRecord* Find(const std::string& id) const;
    /// The latest first.
    std::vector<const LocalModRecord*> AllMods() const;

    /// With the games that were saved in it. False when it isn't installed or can't be deleted.
    bool Delete(const std::string& id);
    /// Installs the latest version and then tells none or an error code.
    void UpdateMod(const std::string& id, const Callback<const std::string&>& onDone);

  private:
    void ScanFolder(const std::string& folder);

    std::map<std::string, LocalModRecord> mods_;
};

}  // namespace fg
