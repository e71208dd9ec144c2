#pragma once
#include "data/blackboard/HashedName.h"

namespace fg {

/// The name of a property with the kind of value that it has: PropertyKey<ShareBB_Int>.
template <class Value>
struct PropertyKey : HashedName {
    using HashedName::HashedName;
};

}  // namespace fg
