#pragma once
#include "ui/dialog/HUDPanelDialog.h"

namespace fg {

/// Keeps touches away for as long as it lives, and tells the player when that takes a while. A local variable of a
/// routine: then it goes with it, however that ends.
class BusyCover {
  public:
    explicit BusyCover(bool isWanted = true) {
        if (isWanted) dialog_ = HUDPanelDialog::OpenWithInfo();
    }
    ~BusyCover() {
        if (dialog_) dialog_->Close();
    }
    BusyCover(const BusyCover&) = delete;
    BusyCover& operator=(const BusyCover&) = delete;

  private:
    Ref<HUDPanelDialog> dialog_;
};

}  // namespace fg
