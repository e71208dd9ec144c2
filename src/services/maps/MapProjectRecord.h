#pragma once
#include <optional>

#include "core/scene/MapMode.h"
#include "engine/base/Math.h"
#include "services/maps/FileEntry.h"

namespace engine {
struct Image;
}

namespace fg {

/// A map with its saves and pictures, all in one folder.
struct MapProjectRecord : FileEntry {
    static constexpr int kDefence = 1, kTowerDefence = 2;  ///< desc.project_type()

    MapMode Mode() const { return desc.project_type() == kDefence ? MapMode::Defence : MapMode::TD; }
    /// In tiles.
    IVec2 MapSize() const;
    /// Kind and size. A saved game has its own, since an update may bring the map another land.
    static void CopyLand(const Proto_EGM_FileDesc& from, Proto_EGM_FileDesc& to);
    // For players
    std::string DisplayKind() const;
    std::string DisplaySize() const;

    /// A JPEG: what the player chose, else the land from above; nothing when there is neither.
    std::optional<std::string> PreviewBytes() const;
    bool SetPreview(const Image& picture);
    bool HasOwnPreview() const;  ///< chosen by the player
    bool DeletePreview();
    bool SetMiniMap(const Image& picture);

    /// With all saves. A map that was installed goes with its whole package.
    bool Delete() override;
};

}  // namespace fg
