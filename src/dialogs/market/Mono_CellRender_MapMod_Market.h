#pragma once
#include "core/Common.h"
#include "engine/objects/Callback.h"
#include "engine/objects/ComponentType.h"
#include "proto_egm_core.pb.h"

namespace fg {

/// A published map on the market: its picture and name, and whether it is on this device. A tap tells more about it.
class Mono_CellRender_MapMod_Market final : public Component {
  public:
    /// `onChanged` is called when the map may have been installed or updated from here.
    void Refresh(const Proto_EGM_ModDesc& desc, Callback<> onChanged);

    void OnCreate() override;

  private:
    Proto_EGM_ModDesc desc_;
    Callback<> onChanged_;
};

}  // namespace fg
