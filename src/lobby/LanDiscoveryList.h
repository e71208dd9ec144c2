#pragma once
#include "engine/frame/Routine.h"
#include "engine/objects/Callback.h"
#include "engine/objects/Component.h"
#include "lobby/LanHostInfo.h"

namespace fg {

class CoreMessageDialog;

/// One search for open games on the local network, behind a notice that asks the player to wait. Goes with its scene.
class LanDiscoveryList final : public Component {
  public:
    /// Tells the first host that answers; none when nobody does within some seconds. `onCancel` is called instead when
    /// the player doesn't want to wait. A new search ends the one before.
    static void Begin(Callback<const LanHostInfo&> onResult, Callback<> onCancel);

    void OnDestroy() override;

  private:
    Routine<> Search();
    void Cancel();

    Callback<const LanHostInfo&> onResult_;
    Callback<> onCancel_;
    LanHostInfo host_;
    Ref<CoreMessageDialog> notice_;
};

}  // namespace fg
