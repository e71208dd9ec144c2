#pragma once
#include <vector>

#include "core/Common.h"
#include "engine/objects/Callback.h"
#include "engine/objects/Node.h"

namespace fg {

class LevelMapTraveller;
class Mono_SingleGame_EachLevel;

/// The board on which the player travels from level to level; there is one for each kind of campaign. The manager of
/// its scene: GameFacade::Find<CampaignLevelMap>().
class CampaignLevelMap : public Trackable {
  public:
    /// Replaces the board by that of the mode in which the scene was entered. The hero goes on from the last level that
    /// was won to the next one.
    void Build();
    Event<> onBuilt;
    /// The levels take the looks that fit what the player has won, and the traveller that of the chosen hero.
    void Refresh();

    /// Null before the first Build.
    Node* Board() const { return board_.Get(); }
    /// In the order in which they are played.
    const std::vector<Mono_SingleGame_EachLevel*>& Levels() const { return levels_; }
    /// The level after the last one that was won; above all of them when none is left. Levels up to it are open.
    int NextIndex() const { return nextIndex_; }

    /// Offers to play it.
    void OnLevelTapped(const Mono_SingleGame_EachLevel& level);

  private:
    LevelMapTraveller& Traveller() const;

    Ref<Node> board_;
    std::vector<Mono_SingleGame_EachLevel*> levels_;  // of the board
    int nextIndex_ = 0;
};

}  // namespace fg
