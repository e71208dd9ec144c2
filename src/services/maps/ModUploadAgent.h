#pragma once
#include <memory>

#include "core/Common.h"
#include "engine/frame/Routine.h"
#include "proto_egm_core.pb.h"

namespace fg {

struct MapProjectRecord;

/// Publishes the maps that the player has built.
class ModUploadAgent {
  public:
    using Project = std::shared_ptr<const MapProjectRecord>;

    /// What the backend knows of this map; null when it was never published from this device, or by another account.
    static const Proto_EGM_ModDesc* PublishedAs(const MapProjectRecord& project);

    /// The map as it was last saved becomes a new version of what others can have. False when that fails; the player
    /// knows why then.
    static Routine<bool> Upload(Project project);
};

}  // namespace fg
