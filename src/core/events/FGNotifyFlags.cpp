/*
 * Setting a flag to a new value asks for a notice at the frame's end; several changes within one
 * frame share it.
 */
#include "core/events/FGNotifyFlags.h"

#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"

namespace fg {

FGNotifyFlags::Flag& FGNotifyFlags::Flag::operator=(bool value) {
    if (value_ == value) return *this;
    value_ = value;
    FarrowgateFacade::NOTIFY().BroadcastAtFrameEnd(Notices::kUiModeChanged);
    return *this;
}

bool FGNotifyFlags::IsAllClear() const {
    // isForceCanNotSave is left out, so a ban on saving doesn't hide the ordinary bars.
    return !isInBuildMode && !isBuildConfirmBarShown && !isBuildBarShown && !isOperateBarShown && !isPickingTile &&
           !isTalkBarShown;
}

}  // namespace fg
