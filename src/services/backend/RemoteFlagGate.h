#pragma once
#include <string>

#include "core/Common.h"
#include "engine/base/Service.h"
#include "engine/frame/Routine.h"

namespace fg {

/// What the backend says about the market of maps, asked for again every three minutes at most.
class RemoteFlagGate : public Service<RemoteFlagGate>, public Trackable {
  public:
    /// True when what is known is fresh. See TryOnline.
    Routine<bool> Refresh(bool isInBackground);

    /// The present table of published maps; empty before it is known.
    const std::string& ModTableName() const { return modTableName_; }
    /// Whether this player sees maps that are still under review.
    bool CanSeeReviewMods() const;

  private:
    static constexpr double kFreshSeconds = 180;

    bool isLoaded_ = false;
    bool showsModsInReview_ = false;
    std::string modTableName_;
    double lastRefresh_ = 0;
};

}  // namespace fg
