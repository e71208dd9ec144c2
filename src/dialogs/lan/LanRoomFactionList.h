#pragma once
#include "core/Common.h"
#include "engine/objects/ComponentType.h"

namespace fg {

/// The sides of the room's map, each with the players who have chosen it. It stands on an FGScrollList and follows the
/// LanRoomPlayerList.
class LanRoomFactionList final : public Component {
  public:
    void OnStart() override;

  private:
    void Refresh();

    size_t playerCount_ = 0;
};

}  // namespace fg
