#pragma once
#include <optional>

#include "engine/graphics/PendingImage.h"
#include "services/StoragePaths.h"
#include "services/maps/FileEntry.h"

class Proto_GamePlay_GlobalData_SaveData;

namespace fg {

/// A game or a state of an edited map that can be gone on with: an archive of the runtime folder with a picture.
struct SaveRecord : FileEntry {
    std::string Archive() const { return FilePath(".save"); }
    /// Nothing when there is none or it can't be read.
    std::optional<Image> Screenshot() const;
    /// How far the game had come and who played it; empty when that can't be read. Unpacks the whole archive: ask only
    /// when the description doesn't tell the time, as those of older versions.
    Proto_GamePlay_GlobalData_SaveData UnpackProgress() const;

    /// Writes what is in the runtime folder now. On failure the archive is what it was.
    bool Save();
    /// The same from a copy of that folder, on any thread.
    bool Write(const std::string& content, const std::optional<Image>& screenshot);
    /// What the player sees; nothing when it can't be had.
    static std::optional<PendingImage> TakeScreenshot();
    /// Copies the archive beside itself, so that the next Save destroys nothing. True also when there is none yet.
    bool KeepCopy() const;
    /// For one that can't be read: the archive stays under another name, and the save is in no list any more.
    bool KeepAside();
    bool Delete() override;
};

}  // namespace fg
