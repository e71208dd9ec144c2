#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "data/meta/tables/MetaTableSet.h"

namespace fg {

inline constexpr const char* kBalanceRules = "tables/balance.txt";  ///< for Assets

/// One number that tells whether a record is worth its price.
struct BalanceFigure {
    std::string metaID;
    std::string name;
    float value = 0;
    float from = 0, to = 0;

    bool IsWithinBounds() const { return value >= from && value <= to; }
};

/// Works out the figures that `rules` (the text of kBalanceRules) names. Throws OutlineError when the rules are broken
/// or lack a bound.
std::vector<BalanceFigure> WeighTables(const MetaTableSet& tables, std::string_view rules);

}  // namespace fg
