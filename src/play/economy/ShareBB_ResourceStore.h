#pragma once
#include <map>
#include <span>
#include <string>

#include "data/meta/objects/OSOPropertyReader.h"

namespace fg {

/// What each faction has in its store. A change is told as Notices::kStoreChanged, one of the player's own faction also
/// as Notices::kOwnStoreChanged.
class ShareBB_ResourceStore : public Trackable {
  public:
    /// For these factions; the player belongs to `ownFaction`.
    ShareBB_ResourceStore(OSOPropertyReader& properties, std::span<const std::string> factions,
                          const std::string& ownFaction);

    /// When a game begins from its map rather than from a save: what everybody begins with, by the map mode.
    void SetStartAmounts();

    /// An unknown faction is logged, and has a store that nobody else knows.
    ShareBB_Resource& Get(const std::string& factionID);
    ShareBB_Resource& GetSelfEconomy() { return Get(ownFaction_); }

  private:
    std::map<std::string, ShareBB_Resource*> stores_;
    std::string ownFaction_;
    ShareBB_Resource nobodys_;
};

}  // namespace fg
