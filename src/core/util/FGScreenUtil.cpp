#include "core/util/FGScreenUtil.h"

#include "engine/os/System.h"
#include "engine/ui/Ui.h"

namespace fg {

IVec2 FGScreenUtil::GetScreenSize() {
    return Ui::Get().ScreenSize();
}

bool FGScreenUtil::IsWide() {
    constexpr float kWide = 1.9f;  // times its height
    const Vec2 size(GetScreenSize());
    return size.x / size.y > kWide;
}

bool FGScreenUtil::IsMobile() {
    return CurrentPlatform() != Platform::Desktop;
}

}  // namespace fg
