#pragma once
#include <string>

#include "core/pool/Mono_FG_SmoothRecycle_MonoBehaviour.h"
#include "world/objects/OSOComponentNet.h"
#include "world/objects/components/BuildingWorkState_Cp.h"

namespace fg {

class OSO_CP_Display;
class OSO_CP_RepairState;
struct BuffEffectSum;

/// What all players see of an object's buffs: its colour, one effect on its body and one sign over its head. Buildings
/// that don't work, barracks without a flag and what is in repair get a sign too.
class StatusFx_Cp final : public OSOComponent, public IOSOWorkStateListener {
  public:
    /// By the peer that decides for the object.
    void ShowBuffs(const BuffEffectSum& sum);
    /// Something else that it gives a sign of has changed.
    void Refresh();

    void OnBegin(const OSOInitContext& context) override;
    void OnSceneStarted() override { Refresh(); }
    void OnWorkStateChanged(bool isWorking) override;
    float TickInterval() const override;
    TimeKind TickTime() const override { return TimeKind::Real; }
    void OnTick() override;
    void OnDead(DeadReason) override { Clear(); }
    void OnEnd() override { Clear(); }

  private:
    /// An effect that hangs on the object.
    struct Mark {
        void Show(const char* name, Node& object, Vec3 place, float scale);
        void Clear();

        std::string shown;
        Ref<Mono_FG_SmoothRecycle_MonoBehaviour> effect;
    };

    void OnBuffsChanged(uint32_t before, uint32_t now);
    void Clear();
    const char* BodyFx() const;  ///< null for none
    const char* TopFx() const;

    OSOSynced<uint32_t> flags_{this, 0, &StatusFx_Cp::OnBuffsChanged};  ///< see Pack
    OSO_CP_Display* display_ = nullptr;
    BuildingWorkState_Cp* work_ = nullptr;
    const OSO_CP_RepairState* repair_ = nullptr;
    const Node* bodyPlace_ = nullptr;  ///< null for the middle of what can be hit
    bool isBarracks_ = false;          // its soldiers gather at a flag
    Mark body_, top_;
};

}  // namespace fg
