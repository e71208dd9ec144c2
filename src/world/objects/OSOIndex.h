#pragma once
#include <string_view>
#include <vector>

#include "core/Common.h"

namespace fg {

class OSOHost;

/// The home bases that stand. Any change of them is told as Notices::kHomebasesChanged at the end of its frame.
class OSOIndex {
  public:
    /// The level of a faction's best one; one that is being built counts as the level before. -1 when there is none.
    int GetMaxHomebaseLevel(std::string_view influenceID) const;
    /// In the order in which they came.
    std::vector<OSOHost*> GetHomebases(std::string_view influenceID) const;
    /// Those of the player of this device.
    std::vector<OSOHost*> GetOwnHomebases() const;
    bool HasHomebase(std::string_view influenceID) const { return !GetHomebases(influenceID).empty(); }
    /// Null when there is none.
    OSOHost* GetRandomHomebase(std::string_view influenceID) const;
    /// Its own and those of all who take it for an ally.
    std::vector<OSOHost*> GetFriendlyHomebases(std::string_view influenceID) const;

    // For OSO_CP_Homebase
    void Add(OSOHost& host);
    void Remove(OSOHost& host);
    /// The faction or the level of one has changed.
    void MarkDirty();

  private:
    std::vector<OSOHost*> homebases_;
};

}  // namespace fg
