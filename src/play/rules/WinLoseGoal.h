#pragma once
#include <functional>
#include <map>
#include <string>

#include "core/Kinds.h"
#include "data/meta/objects/Properties.h"
#include "engine/objects/Ref.h"

class Proto_GamePlay_WinLose_HandlerState;

namespace fg {

struct Struct_DeadNotifyInfo;

/// Something that ends the game for a side by itself. Each is a file in goals/, registered by the name with which
/// WinLoseSystem lists it. On the host.
class WinLoseGoal : public Trackable {
  public:
    using Decide = std::function<void(const std::string& influenceID, bool isWin)>;

    /// By which scripts and saves know it.
    virtual int Type() const = 0;
    /// Once, when the game is there.
    virtual void Begin() = 0;

    void SetEnabled(bool isEnabled) { isEnabled_ = isEnabled; }
    /// This side has lost by it, though it judges that only in a moment.
    bool HasBeaten(const std::string& influenceID) const { return isEnabled_ && IsDue() && IsLost(influenceID); }
    /// For WinLoseSystem, before Begin.
    void SetDecide(Decide decide) { decide_ = std::move(decide); }

    Proto_GamePlay_WinLose_HandlerState ToMessage() const;
    void Load(const Proto_GamePlay_WinLose_HandlerState& saved);

  protected:
    /// Judges a moment later, when what belongs together has happened; also in a game that is saved meanwhile.
    void JudgeSoon();
    virtual void Judge() {}
    virtual bool IsLost(const std::string&) const { return false; }
    /// It has to judge, or will have to.
    virtual bool IsDue() const { return isDue_; }

    /// Nothing while it is switched off.
    void End(const std::string& influenceID, bool isWin) const {
        if (isEnabled_) decide_(influenceID, isWin);
    }
    /// Counts a boss for every side that its own takes for an enemy; those that have as many as the game's property
    /// says have won or lost.
    void CountBoss(const Struct_DeadNotifyInfo& boss, const PropertyKey<ShareBB_Int>& limit, bool isWin);

  private:
    Decide decide_;
    bool isEnabled_ = true;
    bool isDue_ = false;
    std::map<std::string, int> bosses_;  ///< by faction
};

}  // namespace fg
