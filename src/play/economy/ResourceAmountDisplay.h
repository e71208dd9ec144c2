#pragma once
#include <string>

#include "data/schema/ResourceAmounts.h"

namespace fg {

/// Prices as texts with symbols.
struct ResourceAmountDisplay {
    /// How each resource looks in texts: a coloured symbol.
    static std::string Symbol(ResourceKind kind);
    /// All that it takes; in red what the player of this device hasn't got. `beforePeople` parts what is spent from the
    /// people and the power that are bound.
    static std::string Price(const ResourceAmounts& cost, const char* beforePeople = " ");
    /// What a day, or something else, brings and takes. Empty for nothing.
    static std::string Change(const ResourceAmounts& change);
};

}  // namespace fg
