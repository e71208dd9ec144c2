#pragma once
#include "core/events/FGNotifyCenter.h"
#include "core/events/FGTickCenter.h"
#include "engine/objects/Component.h"

namespace fg {

/// The root of the framework: the one notification centre and the one tick centre, there from first use through all
/// scenes. While the program quits it hands out centres that do nothing, so that components may sign off as always.
class FarrowgateFacade : public Component {
  public:
    /// Null while the program quits. Also a good owner for routines that outlive whoever starts them.
    static FarrowgateFacade* Instance();
    static FGNotifyCenter& NOTIFY();
    static FGTickCenter& TICK();
    static bool IsDuringQuit();

    // For the scene switch, in this order
    static void CleanAllNotify();
    static void CleanAllCallLater();

    void OnCreate() override;
    void OnUpdate() override;

  private:
    void WatchOrientation();

    FGNotifyCenter notify_{this};
    FGTickCenter tick_;
    bool isPortrait_ = false;
};

}  // namespace fg
