#pragma once
#include <string>
#include <vector>

#include "engine/objects/Component.h"
#include "render/FGBlinkSequence.h"
#include "world/combat/DamageTarget.h"
#include "world/objects/components/OSO_CP_BuildState.h"

namespace engine {
class ModelView;
}

namespace fg {

/// What can be seen of an object's state on its whole body. Of those that hold at a time the first one shows.
enum class OSODisplayState { Unseen, DuringBuild, NotWorking, Buff_Fire, Buff_Ice, Buff_Poison, FlashBlood, Default };

/// How the object looks: its models in the colour of its faction, and over them the state that counts most.
class OSO_CP_Display final : public OSOComponent, public IBuildStateListener, public IOnBeatenListener {
  public:
    void OnBegin(const OSOInitContext&) override;
    void OnSceneStarted() override;
    void OnInfluenceChanged() override;
    void OnBuildStateChanged(int state) override;
    void OnBeaten(const HitInfo& hit) override;
    void OnEnd() override;
    float TickInterval() const override;
    void OnTick() override;

    /// On this device: from now on the state holds, or it doesn't any more.
    void Set(OSODisplayState state, bool holds);
    /// On this device: an effect hangs on it from now on, and is as unseen as it is.
    void OnHung() { Refresh(); }
    /// On this device: an outline shows that its player has chosen it.
    void SetSelected(bool isSelected);
    /// Instead of the one in its template, turned to `yaw` in the world. Whoever wants that says so in every life.
    void ShowModel(const std::string& model, float yaw);

  private:
    void OnColorChanged(const std::string& influenceID);
    OSODisplayState Current() const;
    void Refresh();
    void HideEffects();
    template <class Drawn>
    void HideAll();

    std::vector<ModelView*> models_;
    uint32_t states_ = 0;                   ///< a bit for each that holds
    std::vector<Ref<Component>> unseen_;    ///< what is drawn of it, while nothing is
    std::vector<Ref<Node>> unseenEffects_;  ///< and what hangs on it
    FGBlinkSequence flash_;
};

}  // namespace fg
