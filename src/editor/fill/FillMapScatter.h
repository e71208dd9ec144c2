#pragma once
#include <string>
#include <vector>

#include "core/Common.h"

namespace fg {

class UnitMeta;

/// How often a kind of unit comes, next to the others.
enum class FillMapRate { Rare, Low, Middle, High };

struct FillMapUnitEntry {
    const UnitMeta* record = nullptr;
    FillMapRate rate = FillMapRate::Middle;

    void NextRate();  ///< after the highest comes the lowest
    std::string RateName() const;
};

/// Scatters units over the whole map, wherever there is bare land.
class FillMapScatter {
  public:
    /// For this faction; `percent` is 1 to 100, and at 100 one tile in twenty is tried. Takes some frames; all of it
    /// is undone at once.
    static void Start(const std::string& faction, std::vector<FillMapUnitEntry> units, int percent);
};

}  // namespace fg
