#pragma once
#include <functional>
#include <string>

#include "core/Common.h"
#include "editor/pick/MapTilePickTool.h"
#include "engine/objects/ComponentType.h"

namespace fg {

struct TileInfo;

/// Tells where the player looks and points, and what stands there. Each group has a button when its thing is what is to
/// be chosen.
class TilePickInfoBar final : public Component {
  public:
    void Begin(TilePickMode mode, IVec2 tile, Callback<IVec2, OSOHost*> onChosen);
    void SetTile(IVec2 tile);

    void OnUpdate() override { ShowView(); }

  private:
    using Slot = Ref<OSOHost> TileInfo::*;

    void Offer(const std::string& group, bool isOffered, std::function<void()> choose);
    const TileInfo* FindTile() const;  // null outside the map
    OSOHost* FindObject(Slot slot) const;
    void Choose(Slot slot);
    void ShowView();
    void ShowObject(const std::string& group, Slot slot);

    IVec2 tile_{0};
    Callback<IVec2, OSOHost*> onChosen_;
};

}  // namespace fg
