#pragma once
#include <string>
#include <vector>

#include "data/blackboard/ShareBB_Value.h"
#include "engine/base/Math.h"
#include "world/objects/OSOComponent.h"
#include "world/objects/OSOComponentNet.h"

namespace fg {

/// Keeps a squad of soldiers at the flag that the building's player has set: replaces the fallen, sends all of them
/// along when the flag moves, and takes them along when the building goes. Guests only see and hear them come.
class OSO_CP_UnitSummoner final : public OSOComponent {
  public:
    static bool IsNeededBy(const OSOHost& host);

    void OnBegin(const OSOInitContext& context) override;
    void OnSceneStarted() override;
    void OnEnd() override;
    void OnInfluenceChanged() override;
    void OnTick() override;
    float TickInterval() const override { return 1; }
    bool IsDriven() const override;

    std::string SaveKey() const override { return "s4"; }
    std::string SaveData() const override;
    void OnAllObjectsLoaded() override;

  private:
    bool HasFlag() const { return flag_ && flag_->Value().z > 0; }
    void ShareLevel() const;
    bool CanSummon();
    void Summon();
    Vec3 GroundAtFlag() const;
    std::vector<Vec3> PostsAtFlag() const;
    void SendToFlag();
    void ShowArrival(Vec3 place);

    Ref<ShareBB_Vector3Int> flag_;
    std::vector<uint32_t> squad_;  // unique ids, in the order in which they came
    float nextSummon_ = 0;         // game time
    OSORemote<Vec3> showArrival_{this, &OSO_CP_UnitSummoner::ShowArrival};
};

}  // namespace fg
