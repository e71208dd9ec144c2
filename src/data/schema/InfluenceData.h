#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "core/Common.h"
#include "core/scene/MapMode.h"
#include "engine/base/Math.h"

class Proto_Influence_SaveData;

namespace fg {

enum class InfluenceRelation { Neutral, Ally, Hostile };

/// How the interface shows it.
struct InfluenceRelationText {
    static std::string GetText(InfluenceRelation relation);
    static Color GetColor(InfluenceRelation relation);
};

/// One of the factions of a map.
struct InfluenceData {
    static constexpr const char* kGoodGuy = "Default_GoodGuy";
    static constexpr const char* kBadGuy = "Default_BadGuy";
    static constexpr const char* kPlayers = "Default_Players";  ///< a tag of all in which somebody plays

    std::string id;
    std::string name;   ///< a text or the key of one; may be empty
    int alignment = 0;  ///< 0 good, 1 bad
    Color color{1};
    std::vector<std::string> customTagList;  ///< by which scripts find it
    IVec2 bornTile{-1};                      ///< where the heroes of its players begin; negative for nowhere
    bool isPlayerCanJoin = false;
    std::map<std::string, InfluenceRelation> relations;  ///< towards the others, by their ids
    int sortOrder = 0;

    bool operator==(const InfluenceData&) const = default;
    /// By which other data names it.
    int32_t HashID() const;
    /// As players read it.
    std::string DisplayName() const;
    bool HasBornTile() const { return bornTile.x >= 0 && bornTile.y >= 0; }

    /// Whom a map has when nobody has changed it: the players and the goblins, who don't like each other.
    static std::vector<InfluenceData> Defaults(MapMode mode);

    static Proto_Influence_SaveData ToProto(const std::vector<InfluenceData>& influences);
    /// In the stored order; also reads the older form, which knew only allies and enemies. One with the id or the hash
    /// of an earlier one is logged and left out.
    static std::vector<InfluenceData> FromProto(const Proto_Influence_SaveData& message);
};

}  // namespace fg
