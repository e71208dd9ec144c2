#pragma once
#include "core/Common.h"
#include "engine/objects/Callback.h"
#include "engine/objects/ComponentType.h"

namespace fg {

/// The hero that the player takes into a game; a tap lets him choose another one, whom the account keeps. A template
/// needs no more than `use=choice/Hero`.
class HeroChoicePanel final : public Component {
  public:
    Event<> onChosen;  ///< the account has the new one already; also when the player came back without a change

    void OnStart() override;

  private:
    void Refresh();
};

}  // namespace fg
