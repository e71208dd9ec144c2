#pragma once
#include "core/Common.h"

namespace fg {

/// The map that is open in the world editor.
class EditedMap {
  public:
    /// For whoever leaves it: its quick save, see SaveCoordinator, and what lists show of it: how it looks now, and
    /// that it is the latest.
    static bool Save();
    /// Whoever has tried it goes on at the place where it was saved last. False when that was another map.
    static bool LookWhereSaved();
};

}  // namespace fg
