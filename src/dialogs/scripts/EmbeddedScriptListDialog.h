#pragma once
#include <functional>

#include "engine/objects/Ref.h"
#include "proto_egm_core.pb.h"
#include "ui/dialog/FGDialog.h"
#include "world/objects/OSOHost.h"

namespace fg {

/// Which scripts run for the map that is being built, or for one thing on it: those that come with the game, and those
/// of its author.
class EmbeddedScriptListDialog final : public FGDialog {
  public:
    static void Open(OSOHost& host);
    /// Those of the map as a whole.
    static void OpenGlobal();

    void OnOpen() override;

  private:
    explicit EmbeddedScriptListDialog(OSOHost* host);
    void AddDefault(bool isEndless, uint32_t runType);
    void AddOwn(const std::string& fileUID, uint32_t runType);
    void Take(const std::string& fileUID);
    /// Changes what is stored now: a page of blocks changes it too, while this is open.
    void Change(const std::function<void(Proto_EGM_EmbedScriptRoot&)>& change);

    const bool isForMap_;
    const Ref<OSOHost> host_;
};

}  // namespace fg
