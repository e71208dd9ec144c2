#pragma once
#include "engine/frame/Routine.h"
#include "engine/objects/Callback.h"
#include "engine/objects/Component.h"
#include "lobby/LanHostInfo.h"
#include "lobby/LanJoinCheck.h"

namespace fg {

class CoreMessageDialog;

/// From a host that the player has chosen into its room or game. Goes with its scene.
class JoinHostFlow final : public Component {
  public:
    /// When it leads nowhere, `onFail` is called once the player has read why, or has cancelled it. A new attempt ends
    /// the one before, which then tells nothing any more.
    static void Run(LanHostInfo host, Callback<> onFail);
    /// To the last one, from which the line broke: tries it for some time.
    static void ComeBack();
    /// Until the host is being followed or the attempt has failed.
    static bool IsRunning();

    void OnDestroy() override;

  private:
    static void Begin(LanHostInfo host, const std::string& notice, double patience, Callback<> onFail);
    Routine<> Join();
    Routine<std::optional<LanJoinCheck::Answer>> Ask();
    void Cancel();

    LanHostInfo host_;
    Callback<> onFail_;
    Ref<CoreMessageDialog> notice_;
    double end_ = 0;  // real time until which it tries again
    bool isLost_ = false;
};

}  // namespace fg
