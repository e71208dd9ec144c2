#pragma once
#include <string>

#include "core/Common.h"
#include "engine/objects/Callback.h"
#include "input/TapRaycastPicker.h"

namespace engine {
class Node;
}

namespace fg {

struct PointerRayData;

/// A mark on the ground that points at one tile: the player taps the ground, or drags the mark. As long as this lives,
/// no other tool hears of taps.
class TilePickPointer final : public Trackable, public IPointerRayReceiver {
  public:
    /// The template of the mark has a Mono_GameInput_DragDrop_Agent. `onMoved` hears of every other tile, which may lie
    /// outside the map.
    TilePickPointer(const std::string& templateName, IVec2 tile, Callback<IVec2> onMoved);
    ~TilePickPointer() override;

    IVec2 Tile() const { return tile_; }
    Node& Marker() const { return *marker_; }

    void OnPointerRay(const Ray& ray, bool hitTapReceiver) override;

  private:
    void OnDrag(const PointerRayData& drag);
    void MoveTo(IVec2 tile);
    void Place();

    Ref<Node> marker_;
    IVec2 tile_;
    Callback<IVec2> onMoved_;
};

}  // namespace fg
