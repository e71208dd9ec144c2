#include "engine/frame/Clock.h"
#include "engine/objects/ComponentType.h"
#include "engine/ui/layout/UiRect.h"
#include "ui/dialog/FGDialogManager.h"

namespace fg {

/// A part of a menu that fades away while a window lies over it, so that nothing but the island is seen beside that.
class GoesUnderWindows final : public UiComponent {
  public:
    void OnUpdate() override {
        constexpr float kFadesPerSecond = 5;
        const float wanted = FGDialogManager::Get().HasOpenWindow() ? 0 : 1, now = GetRect().Alpha();
        if (now != wanted) GetRect().SetAlpha(MoveTowards(now, wanted, kFadesPerSecond * Clock::Get().RealDelta()));
    }
};
REGISTER_COMPONENT(GoesUnderWindows);

}  // namespace fg
