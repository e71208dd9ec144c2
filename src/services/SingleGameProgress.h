#pragma once
#include <string>

#include "core/Common.h"
#include "engine/base/Service.h"
#include "proto_out_game.pb.h"

namespace fg {

/// Which levels of the campaign the player has won, by the ids of their maps.
class SingleGameProgress : public Service<SingleGameProgress> {
  public:
    SingleGameProgress();

    bool IsLevelFinished(std::string_view mapID) const;
    /// Stored at once. An empty id changes nothing.
    void MarkLevelFinished(const std::string& mapID);

  private:
    Proto_OutGame_SingleGame_SaveRoot root_;
};

}  // namespace fg
