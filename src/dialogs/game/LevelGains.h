#pragma once
#include <string>

namespace fg {

/// What one level of a building has more of than another.
struct LevelGains {
    /// Lines like "Damage 14 > 27"; empty when nothing differs. Without the first one all that the other has.
    static std::string Describe(const std::string& fromMetaID, const std::string& toMetaID);
    /// The most important one in one line, for buttons.
    static std::string Main(const std::string& fromMetaID, const std::string& toMetaID);
};

}  // namespace fg
