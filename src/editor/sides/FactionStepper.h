#pragma once
#include "data/schema/InfluenceData.h"
#include "engine/objects/Callback.h"
#include "engine/objects/ComponentType.h"

namespace fg {

/// Steps through the map's sides in their order: `use=sides/Stepper` in a template. Begins with the first one.
class FactionStepper final : public Component {
  public:
    const std::string& Selected() const { return selected_; }  ///< the side's id
    void Select(const std::string& side);                      ///< no listener hears of it
    Event<const std::string&> onChanged;                       ///< the player's choice

    void OnStart() override;
    void OnEnable() override { Refresh(); }  ///< the sides may have changed meanwhile

  private:
    void Step(int by);
    void Refresh();

    std::string selected_;
};

}  // namespace fg
