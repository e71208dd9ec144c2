#pragma once
#include <string>

#include "core/Common.h"
#include "engine/base/Math.h"

namespace fg {

/// Whose units a script sends, from where and against whom; empty texts leave the choice to the game. A tag is one that
/// buildings or factions were given on the map, or what they are called anyway.
struct SendSettings {
    enum class StartPlace { Default = 1, Pos, Tag };
    enum class AimInfluence { Default = 1, Assign, Alignment };

    std::string belongTag;  ///< of the faction that sends them
    StartPlace startPlace = StartPlace::Default;
    std::string startTag;
    IVec2 startTile{-1};
    AimInfluence aimInfluence = AimInfluence::Default;
    std::string aimInfluenceTag;
    int aimAlignment = 0;
    std::string aimTargetTag;  ///< of the building at which they march

    bool operator==(const SendSettings&) const = default;
};

}  // namespace fg
