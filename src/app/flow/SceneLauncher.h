#pragma once
#include <memory>
#include <string>

#include "core/Common.h"

namespace fg {

struct MapProjectRecord;

/// From the choice of a map into a game on it.
class SceneLauncher {
  public:
    /// `savePath` is a game to go on with; empty to begin anew. Leaving it leads back to where this was called.
    static void StartSinglePlay(std::shared_ptr<const MapProjectRecord> map, const std::string& savePath = {});
};

}  // namespace fg
