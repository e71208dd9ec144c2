#pragma once
#include "data/blackboard/ShareBB_Value.h"
#include "world/objects/OSOComponent.h"

namespace fg {

/// An object's levels of attack and defence: its own and, while the endless game runs, those that its faction has
/// bought. Until then all are 0.
class OSO_CP_AnAInfo final : public OSOComponent {
  public:
    /// Its own alone.
    Struct_AnA_Info RawAnAInfo() const;
    /// On the host of the game.
    void SetRawAnAInfo(const Struct_AnA_Info& info);
    /// What counts in fights.
    const Struct_AnA_Info& EffectiveAnAInfo() const { return effective_; }

    void OnBegin(const OSOInitContext& context) override;
    void OnSceneStarted() override { Recompute(); }
    void OnInfluenceChanged() override { Recompute(); }

    // Of any object; all 0 for what has no levels
    static Struct_AnA_Info Of(const OSOHost& host);     ///< what counts in fights
    static Struct_AnA_Info RawOf(const OSOHost& host);  ///< its own, which those inherit whom it brings

  private:
    void Recompute();

    Ref<BBValue_Struct> raw_;  ///< made when somebody has levels
    Struct_AnA_Info effective_;
};

}  // namespace fg
