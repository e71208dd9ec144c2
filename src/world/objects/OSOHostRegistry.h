#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "core/events/FGTickCenter.h"
#include "engine/frame/Clock.h"

namespace fg {

class OSOComponent;
class OSOHost;

/// All scene objects that live, on this peer. It also gives their components their time.
class OSOHostRegistry final : public IFGTickable {
  public:
    OSOHostRegistry();
    ~OSOHostRegistry() override;

    /// Null when it has gone, or never was.
    OSOHost* GetHost(uint32_t uniqueID) const;
    /// The one that came first; null when there is none.
    OSOHost* FindHostByInstanceID(std::string_view instanceID) const;
    /// In the order in which they came. Whoever creates or removes objects meanwhile takes a copy.
    const std::vector<OSOHost*>& All() const { return hosts_; }

    /// For the scene's start: everything is there, the game begins.
    void BroadcastGameStarted();
    bool IsGameStarted() const { return isGameStarted_; }

    /// For FGTickCenter.
    bool Tick() override;

    // For hosts and their containers
    void Register(OSOHost& host);
    void Unregister(OSOHost& host);
    /// Its first tick comes within one interval, not for all at once.
    void AddTicking(OSOComponent& component);
    /// It ticks next; also one whose ticks have ended.
    void WakeTicking(OSOComponent& component);
    void StopTicking(OSOComponent& component);
    /// Keeps it until nobody is inside it any more.
    void Bury(std::unique_ptr<OSOHost> host);

  private:
    struct Ticking {
        double next;              ///< in its kind of time
        OSOComponent* component;  ///< null for whoever has stopped; else it knows its place here
        TimeKind time;
    };

    static constexpr int kMostTicksAtOnce = 5;        ///< of one component in one frame
    static constexpr size_t kTurnsBetweenLooks = 16;  ///< at the time that is left

    static double FirstTick(const OSOComponent& component);
    void TickOne(size_t index, double now);
    void CloseGaps();

    std::unordered_map<uint32_t, OSOHost*> byID_;
    std::multimap<std::string, OSOHost*, std::less<>> byInstanceID_;  // who has the same, in the order of their coming
    std::vector<OSOHost*> hosts_;
    std::vector<Ticking> ticking_;
    bool hasGaps_ = false;
    size_t nextTurn_ = 0;  // who of them is the next to tick; not the first when a frame was too short for all
    std::vector<std::unique_ptr<OSOHost>> buried_;
    bool isGameStarted_ = false;
};

}  // namespace fg
