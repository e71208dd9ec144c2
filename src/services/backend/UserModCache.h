#pragma once
#include <string>
#include <vector>

#include "core/Common.h"
#include "engine/base/Service.h"
#include "engine/frame/Routine.h"
#include "proto_egm_core.pb.h"

namespace fg {

/// The maps that the player has published, as the backend knows them. What goes wrong is shown to the player.
class UserModCache : public Service<UserModCache>, public Trackable {
  public:
    static constexpr int kMostMods = 100;  ///< that the backend takes from one player

    /// Asks the backend, every three minutes at most and for every new account. False when it can't tell; then the
    /// account's former list stays.
    Routine<bool> RefreshIfStale();
    /// The next time it asks, after a request that may have been carried out though no answer came.
    void MarkStale() { staleAt_ = 0; }

    const std::vector<Proto_EGM_ModDesc>& All() const { return mods_; }
    /// Null for one that the player hasn't, or hasn't any more.
    Proto_EGM_ModDesc* TryGetByModId(const std::string& modId);
    /// The id of a new one, which has no content yet; empty when the backend won't have it.
    Routine<std::string> CreateNew();
    /// From the market. Those who have it keep it.
    Routine<> TakeOff(std::string modId);
    /// For good. True when it is done.
    Routine<bool> Delete(std::string modId);

  private:
    static constexpr double kFreshSeconds = 180;

    std::string accountId_;  ///< whose they are
    std::vector<Proto_EGM_ModDesc> mods_;
    double staleAt_ = 0;
};

}  // namespace fg
