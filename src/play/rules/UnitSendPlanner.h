#pragma once
#include <initializer_list>
#include <optional>
#include <string>

#include "core/Common.h"
#include "data/schema/AnAInfo.h"
#include "engine/objects/Ref.h"
#include "play/rules/SendSettings.h"

namespace fg {

class OSOHost;

/// Where units that are sent come out: at the place that was set, else of whoever sends them, else of a portal, a home
/// base or any other building of their faction. On the server.
class UnitSendPlanner {
  public:
    struct Start {
        Vec3 position{0};
        Struct_AnA_Info strength;  ///< they are as strong as the building they come out of
        uint32_t uniqueID = 0;     ///< of that building; 0 for a tile
    };

    /// `sender` is the object whose script sends them; null for the map's own.
    UnitSendPlanner(const SendSettings& settings, OSOHost* sender);

    /// Keeps to a building as long as it stands. Nothing when the faction has none.
    std::optional<Start> FindStart(const std::string& influenceID);
    /// The building to which it keeps; null for a tile, and as long as there is none.
    OSOHost* Chosen() const { return chosen_.Get(); }
    void KeepTo(OSOHost& building) { chosen_ = &building; }

    /// The best building of the faction to march against: the one with the tag, a home base, a portal, or any that can
    /// be attacked. Null when there is none.
    static OSOHost* FindAim(const std::string& influenceID, const std::string& tag);

  private:
    OSOHost* Choose(const std::string& influenceID) const;

    SendSettings settings_;
    bool isOfMap_;
    Ref<OSOHost> sender_, chosen_;
    std::string chosenFor_;
};

}  // namespace fg
