#pragma once
#include <deque>
#include <string>

#include "core/events/FGTickCenter.h"
#include "data/schema/OSOInitDTO.h"

class Proto_Lua_Team_EachGroup;
class Proto_OSO_CreateBatch_SaveRoot;

namespace fg {

class OSOServices;

/// Scene objects that wait to be created: a whole wave is sent at once, but only a few of it come in each frame. Those
/// that still wait are saved. On the server.
class OSOCreateBatchQueue final : public Trackable, public IFGTickable {
  public:
    static constexpr const char* kFile = "OSO_Batch.init";
    static constexpr int kMostInAFrame = 10;
    static constexpr size_t kMostUnits = 3000;  ///< before no device could move them all
    static constexpr int kMostOfAKind = 1000;   ///< at once; maps may say anything

    /// What a team is sent for.
    struct March {
        Vec3 from{0};
        Vec3 to{0};
        std::string influenceID;
        std::string attackedInfluenceID;
        Struct_AnA_Info strength;
    };

    explicit OSOCreateBatchQueue(OSOServices& services) : services_(services) {}

    /// Everybody of the group, in any order.
    void EnqueueTeam(const Proto_Lua_Team_EachGroup& group, const March& march);
    /// Enemies of this faction who were sent to attack, it or others, fall or no longer come.
    void CallOffAgainst(const std::string& influenceID);
    /// How many more units may come, beside those that the map has itself.
    int RoomForUnits() const;
    /// Of those that were sent, who lives or is about to come.
    size_t CountUnits() const { return queue_.size() + liveCount_; }

    // For units that came with a team: games with others have only so many of them at a time.
    void OnLiveUnitAdded() { ++liveCount_; }
    void OnLiveUnitRemoved() { liveCount_ = std::max(liveCount_ - 1, 0); }

    /// For the scene's start: goes on with what was saved, and begins.
    void Start();
    bool Tick() override;

  private:
    int CountOnMap() const;
    bool CanCreateMore() const;
    void SendTrain(OSOCreateBatchRecord train);
    Proto_OSO_CreateBatch_SaveRoot ToMessage() const;

    OSOServices& services_;
    std::deque<OSOCreateBatchRecord> queue_;
    int liveCount_ = 0;
    int ownCount_ = 0;  ///< units that stood on the map at the start, and weren't sent
};

}  // namespace fg
