#pragma once
#include "core/Common.h"

namespace fg {

/// Explanations that are given once on each machine.
enum class Introduction {
    Workspace = 1,
    LanGame = 3,
    EndlessMode = 4,
    VideoGuide = 5,
    CampaignMap = 6,
    Fight = 7,
};

class FirstTimeFlags {
  public:
    static bool IsFirstTime(Introduction introduction);
    static void MarkDone(Introduction introduction);
};

}  // namespace fg
