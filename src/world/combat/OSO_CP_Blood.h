#pragma once
#include "data/blackboard/ShareBB_Value.h"
#include "world/objects/OSOComponent.h"
#include "world/objects/OSOTopProgressBar.h"

namespace fg {

enum class BloodChangeReason { Beaten = 0, Buff = 1 };

/// How much life an object has and had at most; a bar over its head tells it while it is hurt. All peers know it; only
/// the peer that decides for the object changes it.
class OSO_CP_Blood final : public OSOComponent {
  public:
    int MaxBlood() const { return max_ ? max_->Value() : 0; }
    int NowBlood() const { return now_ ? now_->Value() : 0; }
    float Part01() const {
        return MaxBlood() > 0 ? static_cast<float>(NowBlood()) / static_cast<float>(MaxBlood()) : 0;
    }
    bool IsHurt() const { return NowBlood() > 0 && NowBlood() < MaxBlood(); }

    /// Below 0 it hurts. At 0 the object dies, inside this call.
    void ChangeBlood(int delta, BloodChangeReason reason);
    /// For those whose life doesn't come from their record: heroes, by their level.
    void SetBlood(int now, int most);
    /// Of both; on the host, where it has begun already.
    void AddMost(int more);

    void OnBegin(const OSOInitContext& context) override;
    float TickInterval() const override;
    TimeKind TickTime() const override { return TimeKind::Real; }
    void OnTick() override;
    void OnDead(DeadReason) override;
    void OnEnd() override;

  private:
    int FindMost() const;
    void OnChanged();
    void ShowBar();
    static void Announce();
    void HideBar();

    Ref<ShareBB_Int> max_, now_;
    Ref<OSOTopProgressBar> bar_;
    bool isWatched_ = false;    ///< it ticks, to keep the bar right
    bool isAnnounced_ = false;  ///< a boss, whose bar was seen before
};

}  // namespace fg
