#pragma once
#include <memory>

#include "services/maps/FileEntry.h"

namespace fg {

/// A script of a map or of the player's library. Its text lies beside its description, both in a folder of their own.
struct TextFileEntry : FileEntry {
    static constexpr size_t kLongest = 1 << 20;  ///< bytes of a text that is run

    /// Where the scripts of an area lie: those of the map that is open, or the library.
    static std::string FolderOf(StorageArea area);
    /// In the open map, else in the library; null when neither has it.
    static std::shared_ptr<TextFileEntry> Find(const std::string& guid);

    /// Empty, and logged, when it can't be read or is too long.
    std::string Text() const;
    /// "NAME:LINE: why" when it can't be run at all; empty when all is well.
    std::string FindFault() const;
    /// Writes the description too. False when it can't.
    bool SetText(const std::string& text);
    bool Delete() override;
};

}  // namespace fg
