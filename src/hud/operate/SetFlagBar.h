#pragma once
#include <memory>

#include "core/Common.h"
#include "engine/objects/ComponentType.h"
#include "play/construction/FlagRange.h"
#include "play/construction/GuideGridMesh.h"
#include "play/construction/TilePickPointer.h"

namespace fg {

/// Lets the player choose the tile that the soldiers of a building guard: by a tap, or by dragging the flag. It is the
/// template play/FlagBar, and goes with the choice.
class SetFlagBar final : public Component {
  public:
    using Chosen = Callback<IVec2>;

    /// Closes one that is open. Nothing is told when the player doesn't want to choose after all.
    static void Open(OSOHost& building, Chosen onChosen);
    /// One is open, and soldiers can't stand where its flag does.
    static bool IsRefused();

  private:
    void Begin(OSOHost& building, Chosen onChosen);
    void PaintRange();
    void OnPointed(IVec2 tile);
    void Confirm();
    void Close();

    static inline Ref<SetFlagBar> open_;

    Ref<OSOHost> building_;
    Chosen onChosen_;
    std::vector<FlagRange::Tile> range_;
    std::unique_ptr<GuideGridMesh> grid_;
    std::unique_ptr<TilePickPointer> flag_;
};

}  // namespace fg
