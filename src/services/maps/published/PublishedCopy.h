#pragma once
#include <memory>
#include <string>

#include "core/Common.h"
#include "engine/frame/Routine.h"
#include "proto_egm_core.pb.h"

namespace fg {

struct MapProjectRecord;

/// One of the player's own published maps, as others get it. It isn't the map that the player goes on building.
class PublishedCopy {
  public:
    /// What has just been published, so that it needn't be downloaded.
    static void Keep(const Proto_EGM_ModDesc& desc, std::string archive);
    static void Delete(const std::string& modId);
    /// Null when it can't be had; the player knows why then.
    static Routine<std::shared_ptr<const MapProjectRecord>> Get(Proto_EGM_ModDesc desc);
};

}  // namespace fg
