#pragma once
#include "engine/base/Math.h"
#include "ui/dialog/FGDialog.h"

namespace fg {

class OSOHost;

/// What a victory looks like before it is told: the bright land, the castle with flags and people who cheer, confetti
/// and a large title. Whoever has seen enough taps.
class VictoryCelebration final : public FGDialog {
  public:
    /// A WinLoseResultDialog follows.
    static void Show();

    /// Where it takes place: at the first castle of the player's side. Null when none is left.
    static const OSOHost* Place();
    /// Fades the bars and buttons of the game in or out: for scenes that play themselves.
    static void SetHudAlpha(float alpha);

    void OnClose() override;

  private:
    VictoryCelebration();
    void Gather(Vec3 castle);
    void FlyTo(Vec3 place, float size);
    void ShowTitle();

    Ref<Node> crowd_;
    float sizeBefore_ = 0;  ///< of the view
};

}  // namespace fg
