#pragma once
#include <vector>

#include "core/Common.h"
#include "engine/base/Math.h"
#include "engine/objects/Component.h"

namespace fg {

/// The player's hero on the campaign's board, which it shares with the islands whose roads it takes, one after the
/// other.
class LevelMapTraveller final : public Component {
  public:
    /// Takes the look of the hero that the player has chosen.
    void ShowHero();
    /// Walks from one level to the next; from the beginning of the road without a first, to its end without a next.
    void Travel(const Node* from, const Node* to);

    void OnUpdate() override;

  private:
    void Arrive();

    std::vector<Vec3> way_;  // not yet walked, backwards
};

}  // namespace fg
