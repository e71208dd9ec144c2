#pragma once
#include <memory>
#include <string>

#include "core/Common.h"
#include "proto_egm_core.pb.h"

namespace fg {

struct MapProjectRecord;

/// One of the player's own published maps, as others get it. It isn't the map that the player goes on building.
class PublishedCopy {
  public:
    /// What has just been published from this device.
    static void Keep(const Proto_EGM_ModDesc& desc, std::string archive);
    static void Delete(const std::string& modId);
    /// Null when the version that others get now wasn't published from this device.
    static std::shared_ptr<const MapProjectRecord> Find(const Proto_EGM_ModDesc& desc);
};

}  // namespace fg
