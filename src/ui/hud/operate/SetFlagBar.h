#pragma once
#include <memory>

#include "core/Common.h"
#include "engine/objects/ComponentType.h"
#include "input/TapRaycastPicker.h"
#include "play/build/FlagRange.h"
#include "play/build/GuideGridMesh.h"

namespace fg {

struct PointerRayData;

/// Lets the player choose the tile that the soldiers of a building guard: by a tap, or by dragging the flag. It is the
/// template play/FlagBar, and goes with the choice.
class SetFlagBar final : public Component, public IPointerRayReceiver {
  public:
    /// Closes one that is open.
    static void Open(OSOHost& building);

    void OnUpdate() override;
    void OnPointerRay(const Ray& ray, bool hitTapReceiver) override;

  private:
    void Begin(OSOHost& building);
    void PaintRange();
    void OnDrag(const PointerRayData& drag);
    void SetCurrent(IVec2 tile);
    void Confirm();
    void Close();

    static inline Ref<SetFlagBar> open_;

    Ref<OSOHost> building_;
    std::vector<FlagRange::Tile> range_;
    std::unique_ptr<GuideGridMesh> grid_;
    Ref<Node> marker_;
    IVec2 current_{0};
};

}  // namespace fg
