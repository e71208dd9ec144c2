#pragma once
#include <string>

namespace fg {

/// What one level of a building has more of than another. Of a certain one, known by its instance id, the next level
/// keeps what its map or a script has set.
struct LevelGains {
    /// Lines like "Damage 14 > 27"; empty when nothing differs. Without the first one all that the other has.
    static std::string Describe(const std::string& fromMetaID, const std::string& toMetaID,
                                const std::string& instanceID = "");
    /// The most important one in one line, for buttons.
    static std::string Main(const std::string& fromMetaID, const std::string& toMetaID, const std::string& instanceID);
};

}  // namespace fg
