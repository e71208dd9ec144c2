#pragma once
#include "proto_egm_core.pb.h"
#include "ui/dialog/FGDialog.h"

namespace fg {

/// All about a published map, from where it is installed and updated.
class ModDetailDialog final : public FGDialog {
  public:
    static void Open(const Proto_EGM_ModDesc& desc, Callback<> onClosed);

    void OnOpen() override;
    void OnClose() override { onClosed_(); }

  private:
    ModDetailDialog(const Proto_EGM_ModDesc& desc, Callback<> onClosed);
    void OnFetched(const std::string& error);
    void Copy() const;

    const Proto_EGM_ModDesc desc_;
    Callback<> onClosed_;
};

}  // namespace fg
