#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"

#include "engine/frame/Delays.h"
#include "engine/objects/ComponentType.h"
#include "engine/objects/ObjectLoop.h"
#include "engine/objects/Scenes.h"
#include "engine/ui/Ui.h"

namespace fg {
namespace {

Ref<FarrowgateFacade> theFacade;

bool IsScreenPortrait() {
    if (!Ui::Exists()) return false;
    IVec2 size = Ui::Get().ScreenSize();
    // A square screen counts as lying: 800 by 800 gives false.
    return size.y > size.x;
}

}  // namespace

bool FarrowgateFacade::IsDuringQuit() {
    return !ObjectLoop::Exists() || ObjectLoop::Get().IsQuitting();
}

FarrowgateFacade* FarrowgateFacade::Instance() {
    if (IsDuringQuit()) return nullptr;
    if (!theFacade) {
        Node& holder = Node::Make("FarrowgateHolder");
        Scenes::Get().KeepThroughLoads(holder);
        theFacade = &holder.Add<FarrowgateFacade>();
    }
    return theFacade.Get();
}

FGNotifyCenter& FarrowgateFacade::NOTIFY() {
    static FGNotifyCenter deaf(nullptr);
    FarrowgateFacade* facade = Instance();
    return facade ? facade->notify_ : deaf;
}

FGTickCenter& FarrowgateFacade::TICK() {
    static FGTickCenter still;
    FarrowgateFacade* facade = Instance();
    if (facade) return facade->tick_;
    still.SetIsRegistrationLocked(true);
    return still;
}

void FarrowgateFacade::CleanAllNotify() {
    NOTIFY().Cleanup();
}

void FarrowgateFacade::CleanAllCallLater() {
    if (!IsDuringQuit()) Delays::Get().Clear();
}

void FarrowgateFacade::OnCreate() {
    // Taken at creation, so that a screen that starts upright isn't reported as turned.
    isPortrait_ = IsScreenPortrait();
}

void FarrowgateFacade::OnUpdate() {
    tick_.TickFrame();
    WatchOrientation();
}

/// A window that is made taller than wide counts as a screen that was turned.
void FarrowgateFacade::WatchOrientation() {
    if (isPortrait_ == IsScreenPortrait()) return;
    // Flipping is enough, since the two values are known to differ here.
    isPortrait_ = !isPortrait_;
    notify_.Broadcast(Notices::kScreenTurned);
}

}  // namespace fg
