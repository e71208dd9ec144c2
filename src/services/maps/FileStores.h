#pragma once
#include "core/Common.h"

namespace fg {

/// The managers that know the maps and scripts on this device: DescFileIndex, LocalModStore, VirtualDirectoryStore.
class FileStores {
  public:
    /// Makes those that the scene doesn't have yet. For whoever is about to offer files.
    static void Open();
};

}  // namespace fg
