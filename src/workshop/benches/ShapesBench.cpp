#include "core/Common.h"
#include "engine/objects/ComponentType.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/Widgets.h"
#include "workshop/DebugDraw.h"
#include "workshop/Debug_Box.h"

namespace fg {

/// What can be drawn over a scene to see what one is doing.
class ShapesBench final : public Component {
  public:
    void OnStart() override {
        constexpr float kSeconds = 3;
        ButtonAt(GetNode(), "Btn_Wire").AddListener(this, [] { Debug_Box::Wire(kPlace, kSize, kColor, kSeconds); });
        ButtonAt(GetNode(), "Btn_Solid").AddListener(this, [] { Debug_Box::Solid(kPlace, kSize, kColor, kSeconds); });
    }

    void OnUpdate() override {
        constexpr Vec3 kMiddle{0, 0.1f, 0};
        DebugDraw::DrawCircle(kMiddle, 2, kColor);
        DebugDraw::DrawRect(kMiddle, {1, 4}, GetNode(), kColor);
        DebugDraw::DrawLine(kMiddle, kMiddle + Vec3(0, 3, 0), kColor);
    }

  private:
    static constexpr Vec3 kPlace{-4, 1, 0}, kSize{1.5f};
    static constexpr Color kColor{0.2f, 1, 0.3f, 0.8f};
};
REGISTER_COMPONENT(ShapesBench);

}  // namespace fg
