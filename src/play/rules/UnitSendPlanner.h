#pragma once
#include <vector>

#include "world/objects/OSOCreateBatchQueue.h"

namespace fg {

class OSOHost;
struct InfluenceData;

/// Where units that are sent come from and go to, when nobody has said it.
struct UnitSendPlanner {
    /// A march towards each enemy of the other alignment who has something to lose and somebody to defend it.
    static std::vector<OSOCreateBatchQueue::March> Plan(const InfluenceData& sender);

    /// Out of a portal, a home base or any other building; null when the faction has none.
    static const OSOHost* FindStart(const std::string& influenceID);
    /// A home base, a portal, or any other building that can be attacked.
    static const OSOHost* FindAim(const std::string& influenceID);
};

}  // namespace fg
