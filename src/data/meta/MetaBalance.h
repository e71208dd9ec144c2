#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "data/meta/MetaTableSet.h"

namespace fg {

/// One number that tells whether a record is worth its price.
struct BalanceFigure {
    std::string metaID;
    std::string name;
    float value = 0;
    float from = 0, to = 0;

    bool IsWithinBounds() const { return value >= from && value <= to; }
};

/// Works out the figures that `rules` (assets/tables/balance.txt) names. Throws OutlineError when the rules are broken
/// or lack a bound.
std::vector<BalanceFigure> WeighTables(const MetaTableSet& tables, std::string_view rules);

}  // namespace fg
