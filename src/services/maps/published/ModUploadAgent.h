#pragma once
#include <memory>

#include "core/Common.h"
#include "engine/frame/Routine.h"

namespace fg {

struct MapProjectRecord;

/// Publishes the maps that the player has built.
class ModUploadAgent {
  public:
    using Project = std::shared_ptr<const MapProjectRecord>;

    /// The map as it was last saved becomes a new version of what others can have under this id. False when it fails,
    /// and the player knows why then.
    static Routine<bool> Upload(Project project, std::string modId);
};

}  // namespace fg
