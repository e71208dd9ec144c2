#pragma once
#include "core/Common.h"
#include "data/meta/objects/Struct_OSO_Type.h"
#include "data/schema/AnAInfo.h"
#include "engine/net/NetComponent.h"
#include "engine/net/Synced.h"
#include "engine/net/SyncedMap.h"

namespace fg {

/// The endless game, in which attack and defence grow: whether it runs, what levels each side has in it, the honour
/// that its kills have earned, and how many waves have come. The host changes it.
class SideLevels final : public NetComponent {
  public:
    static constexpr int kBuildings = static_cast<int>(ArmourKind::Building);  ///< the group of all of them

    /// Of the running game; null outside of games.
    static SideLevels* Current() { return running_.Get(); }
    /// The endless game runs.
    static bool AreActive() { return running_ && running_->isActive; }

    /// Every peer is told as Notices::kEndlessGameBegins; a saved game that goes on isn't news.
    Synced<bool> isActive{this, &SideLevels::OnActive};
    // By the hashes of the sides
    SyncedMap<int32_t, AnAInfo> levels{this};  ///< a change is told as Notices::kAnAChanged
    SyncedMap<int32_t, int> scores{this};

    Synced<int> waves{this};  ///< that were announced and have come

    /// All 0 for a side that has none.
    AnAInfo Of(int32_t side) const;
    /// Of all its buildings, which is bought at the castle.
    float BuildingArmour(int32_t side) const { return Of(side).GetLevelEntry(kBuildings).defenceLevel; }
    /// For a group of its objects, see Struct_AnA_Info.
    void Raise(int32_t side, int group, int which, float more);

    void OnStartServer() override { running_ = this; }
    void OnStartClient() override;

  private:
    void OnActive(bool before, bool now);

    static inline Ref<SideLevels> running_;
};

}  // namespace fg
