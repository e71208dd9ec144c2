#pragma once
#include "lobby/LanHostInfo.h"
#include "ui/dialog/FGDialog.h"

namespace fg {

/// The games that were found nearby, of which the player joins one.
class LanHostChoiceDialog final : public FGDialog {
  public:
    using Result = Callback<const LanHostInfo&>;

    /// `onResult` is called once the window has closed; nothing was found when the player left.
    static void Show(const std::vector<LanHostInfo>& hosts, Result onResult);

  private:
    LanHostChoiceDialog(const std::vector<LanHostInfo>& hosts, Result onResult);
    void OnClose() override { onResult_(result_); }
    void AddRow(const LanHostInfo& host);

    Result onResult_;
    LanHostInfo result_;
};

}  // namespace fg
