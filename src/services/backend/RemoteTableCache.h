#pragma once
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "core/Common.h"
#include "engine/base/Service.h"
#include "engine/frame/Routine.h"
#include "proto_egm_core.pb.h"

class ProtoEachMapInfo;

namespace fg {

/// What has become of a map that a player wants to publish: the `state` of its description.
enum ModState { kNotSubmitted, kUnderReview, kPublished, kTakenOff };

/// Of the maps that this game makes; it can't read those with a higher one.
constexpr int kMapVersion = 12;

/// The maps that players have published, as the backend lists them.
class RemoteTableCache : public Service<RemoteTableCache>, public Trackable {
  public:
    /// Brings the list in line with what RemoteFlagGate names; refresh that first. False when it can't be had: then the
    /// former list stays. See TryOnline.
    Routine<bool> Load(bool isInBackground);

    /// Null when nobody has published it.
    const Proto_EGM_ModDesc* TryGet(const std::string& modId) const;
    const std::vector<Proto_EGM_ModDesc>& All() const { return all_; }
    /// By this player, in the version that it describes: some may have what is still under review.
    static bool CanBeHad(const Proto_EGM_ModDesc& mod);
    /// It was published and isn't any more: it can't be had again. False as long as nobody knows.
    bool IsGone(const std::string& modId) const;
    /// The player's own counts before the next list comes.
    void CountLike(const std::string& modId);

  private:
    Routine<> Fetch(std::string name);
    void Read(const std::string& table);

    std::vector<Proto_EGM_ModDesc> all_;
    std::unordered_map<std::string, size_t> placeById_;  ///< in all_
    std::unordered_set<std::string> tooNew_;             ///< the ids of maps that only a newer game can read
    std::string loadedName_;
    std::weak_ptr<int> fetching_;  ///< lives as long as somebody fetches the list
};

/// How much players like a map.
struct MapHotValue {
    /// Its scores count: the author has shown that the map can be won.
    static bool HasRank(const ProtoEachMapInfo& map);
    static int HotValue(const ProtoEachMapInfo& map);
};

}  // namespace fg
