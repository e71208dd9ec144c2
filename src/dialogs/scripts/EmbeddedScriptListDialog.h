#pragma once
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
    void AddDefault(bool isEndless);
    void AddOwn(int place);
    void Take(const std::string& fileUID);
    void Store();

    const bool isForMap_;
    const Ref<OSOHost> host_;
    Proto_EGM_EmbedScriptRoot settings_;
};

}  // namespace fg
