#include "core/util/FGScreenUtil.h"

#include "engine/os/System.h"
#include "engine/ui/Ui.h"

namespace fg {

IVec2 FGScreenUtil::GetScreenSize() {
    return Ui::Get().ScreenSize();
}

bool FGScreenUtil::IsMobile() {
    return CurrentPlatform() != Platform::Desktop;
}

}  // namespace fg
