#pragma once
#include <memory>

#include "core/Common.h"
#include "engine/objects/Callback.h"
#include "play/construction/TilePickPointer.h"

namespace engine {
class Node;
}

namespace fg {

class OSOHost;

enum class TilePickMode {
    PickTile = 1,
    PickObject = 2,  ///< a thing that stands on the tile
    ViewInfo = 3     ///< nothing is chosen
};

/// Lets the player point at a tile of the map and tells what is there, while the dialog that asks for it is out of the
/// way. A manager of the world editor:
///
///     GameFacade::Find<MapTilePickTool>()->Open(TilePickMode::PickTile, faction.bornTile, {this, &MyDialog::SetTile});
class MapTilePickTool final : public Trackable {
  public:
    /// Begins at this tile, or in the middle of what is seen when it is negative. `onChosen` gets the tile and null, or
    /// (-1, -1) and the thing; then the dialog comes back. It doesn't hear of a player who chooses nothing.
    void Open(TilePickMode mode, IVec2 tile, Callback<IVec2, OSOHost*> onChosen);
    /// Without a choice.
    void Close();

  private:
    void OnChosen(IVec2 tile, OSOHost* host);

    Callback<IVec2, OSOHost*> onChosen_;
    std::unique_ptr<TilePickPointer> pointer_;  // while it is open
    Ref<Node> panel_;
};

}  // namespace fg
