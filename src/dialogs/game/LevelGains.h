#pragma once
#include <string>

namespace fg {

class OSOHost;

/// What one level of a building has more of than another. One that stands on the map keeps what its map or a script has
/// set, and earns more where banks are near.
struct LevelGains {
    /// Lines like "Damage 14 > 27"; empty when nothing differs. Without the first one all that the other has.
    static std::string Describe(const std::string& fromMetaID, const std::string& toMetaID,
                                const OSOHost* building = nullptr);
    /// The most important one in one line, for buttons.
    static std::string Main(const std::string& fromMetaID, const std::string& toMetaID, const OSOHost& building);
};

}  // namespace fg
