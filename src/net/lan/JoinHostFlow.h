#pragma once
#include "engine/frame/Routine.h"
#include "engine/objects/Callback.h"
#include "engine/objects/Component.h"
#include "net/lan/LanHostInfo.h"

namespace fg {

class CoreMessageDialog;

/// From a host that the player has chosen into its room or game. Goes with its scene.
class JoinHostFlow final : public Component {
  public:
    /// When it leads nowhere, `onFail` is called once the player has read why, or has cancelled it. A new attempt ends
    /// the one before, which then tells nothing any more.
    static void Run(LanHostInfo host, Callback<> onFail);
    /// Until the host is being followed or the attempt has failed.
    static bool IsRunning();

    void OnDestroy() override;

  private:
    Routine<> Join();
    Routine<> Connect();
    void Cancel();

    LanHostInfo host_;
    Callback<> onFail_;
    Ref<CoreMessageDialog> notice_;
    bool isLost_ = false;
};

}  // namespace fg
