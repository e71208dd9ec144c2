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
    /// The map of this device that was last published so; null when it isn't here.
    static Project SourceOf(const std::string& modId);

    /// The map as it was last saved becomes a new version of what others can have, under a new id when `modId` is
    /// empty. Gives that id; nothing when it fails, and the player knows why then.
    static Routine<std::string> Upload(Project project, std::string modId);
};

}  // namespace fg
