#pragma once
#include "core/Common.h"
#include "engine/base/Math.h"

namespace fg {

/// What the game is shown on.
class FGScreenUtil {
  public:
    // In pixels
    static IVec2 GetScreenSize();
    static int GetScreenWidth() { return GetScreenSize().x; }
    static int GetScreenHeight() { return GetScreenSize().y; }
    /// As that of a phone, which players hold at both ends.
    static bool IsWide();

    static bool IsMobile();
    static bool IsDesktopLike() { return !IsMobile(); }
};

}  // namespace fg
