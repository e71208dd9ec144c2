#pragma once
#include <string>

#include "core/Common.h"
#include "engine/objects/Ref.h"

namespace fg {

class EconomyManager;
class ShareBB_ResourceStore;

/// Pays out, at the beginning of each day of a defence game, what every side has earned, as far as it can hold it, and
/// takes what its buildings cost. A manager of the host's game.
class PlayDictionaryUpdater : public Trackable {
  public:
    PlayDictionaryUpdater(EconomyManager& economy, ShareBB_ResourceStore& store);

  private:
    void SettleDay();
    void Settle(const std::string& influenceID);

    EconomyManager& economy_;
    ShareBB_ResourceStore& store_;
};

}  // namespace fg
