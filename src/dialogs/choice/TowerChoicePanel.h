#pragma once
#include "core/Common.h"
#include "core/scene/MapMode.h"
#include "dialogs/choice/MetaSlotView.h"
#include "engine/objects/Callback.h"
#include "engine/objects/ComponentType.h"

namespace fg {

/// The towers that the player takes into a game; a tap lets him choose others, which the account keeps. A template
/// needs no more than `use=choice/Towers`.
class TowerChoicePanel final : public Component {
  public:
    /// What the towers cost differs by it.
    void SetMapMode(MapMode mode) { mode_ = mode; }
    Event<> onChosen;  ///< the account has the new ones already

    void OnStart() override;

  private:
    void Choose();
    void SetChoice(const std::vector<std::string>& towers);
    void Refresh();

    std::vector<MetaSlotView> slots_;
    MapMode mode_ = MapMode::Defence;
};

}  // namespace fg
