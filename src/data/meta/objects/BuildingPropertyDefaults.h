#pragma once
#include "data/meta/objects/OSOPropertyReader.h"

namespace fg {

/// The properties that everything has before rules and scripts change them: what the design tables say, for the
/// current map mode. For the host alone; its guests are sent the result.
class BuildingPropertyDefaults {
  public:
    /// What stands in assets/tables/properties.txt.
    static void ApplySpecials(OSOPropertyReader& properties);
    /// From all records. Replaces what a save held under the same keys.
    static void ApplyAll(OSOPropertyReader& properties);
};

}  // namespace fg
