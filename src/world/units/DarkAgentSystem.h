#pragma once
#include "core/scene/GameSystem.h"

namespace fg {

class OSOHost;

/// For components whose object must not rest in the dark, as it has more to do than its mind knows.
class IKeepsAwake {
  public:
    virtual bool KeepsAwake() const = 0;

  protected:
    ~IKeepsAwake() = default;
};

/// Lets idle units rest where no player sees them, and wakes them before one does.
class DarkAgentSystem final : public GameSystem {
  public:
    static constexpr Runs kRuns{.where = On::Host, .maps = MapMode::Defence, .turn = TickStep::DarkAgents};
    DarkAgentSystem();

    /// For idle minds: it rests from now on, unless it lies in some light or is kept awake.
    void AddAgent(OSOHost& unit);
    void Tick() override;

  private:
    void SetResting(OSOHost& unit, bool isResting);

    std::vector<Ref<OSOHost>> agents_;
    double nextLook_ = 0;  ///< game time
};

}  // namespace fg
