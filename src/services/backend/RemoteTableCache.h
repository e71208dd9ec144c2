#pragma once
#include <string>
#include <unordered_map>
#include <vector>

#include "core/Common.h"
#include "engine/base/Service.h"
#include "engine/frame/Routine.h"
#include "proto_egm_core.pb.h"

class ProtoEachMapInfo;

namespace fg {

/// The maps that players have published, as the backend lists them.
class RemoteTableCache : public Service<RemoteTableCache>, public Trackable {
  public:
    /// Brings the list in line with what RemoteFlagGate names; refresh that first. False when it can't be had: then the
    /// former list stays. Errors are shown unless it happens in the background.
    Routine<bool> Load(bool isInBackground);

    /// Null when nobody has published it.
    const Proto_EGM_ModDesc* TryGet(const std::string& modId) const;
    const std::vector<Proto_EGM_ModDesc>& All() const { return all_; }

  private:
    void Read(const std::string& table);

    std::vector<Proto_EGM_ModDesc> all_;
    std::unordered_map<std::string, size_t> placeById_;  ///< in all_
    std::string loadedName_;
};

/// How much players like a map.
struct MapHotValue {
    /// Its scores count: the author has shown that the map can be won.
    static bool HasRank(const ProtoEachMapInfo& map);
    static int HotValue(const ProtoEachMapInfo& map);
};

/// Ids of maps from elsewhere become names of files: letters, digits, "_" and "-", not too many.
bool IsSafeId(std::string_view id);

}  // namespace fg
