#pragma once
#include "ui/scene/SceneFlowState.h"

namespace fg {

/// The living picture behind everything outside of games. It goes on through scene switches.
class PreloadBackground {
  public:
    /// The island in the middle of the picture, before there is a menu.
    static void ShowAtFirst() { Show(false, true); }
    static void ShowForScene(SceneId scene);  ///< or takes it away, for scenes with a world of their own
    static void Destroy();

  private:
    /// `isBlurred`: behind screens that want to be read.
    static void Show(bool isBlurred, bool isFirst = false);
};

}  // namespace fg
