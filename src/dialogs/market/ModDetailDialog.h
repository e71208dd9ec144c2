#pragma once
#include "proto_egm_core.pb.h"
#include "ui/dialog/FGDialog.h"

namespace fg {

struct MapProjectRecord;

/// All about a published map, from where it is installed, updated and played.
class ModDetailDialog final : public FGDialog {
  public:
    static void Open(const Proto_EGM_ModDesc& desc, Callback<> onClosed);

    void OnOpen() override;
    void OnClose() override { onClosed_(); }

  private:
    ModDetailDialog(const Proto_EGM_ModDesc& desc, Callback<> onClosed);
    void OnFetched(const std::string& error);
    void Like();
    void Copy() const;
    /// Null when it isn't on this device.
    std::shared_ptr<const MapProjectRecord> Installed() const;
    void ChooseSave();

    const Proto_EGM_ModDesc desc_;
    Callback<> onClosed_;
};

}  // namespace fg
