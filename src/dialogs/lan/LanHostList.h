#pragma once
#include "core/Common.h"
#include "dialogs/lan/JoinMethodChoiceDialog.h"
#include "engine/objects/Ref.h"
#include "lobby/LanHostInfo.h"

namespace fg {

class PanelShowHideTween;

/// From the lobby's buttons to a friend's game. Whatever leads nowhere comes back to the question how to find it, and
/// from there to the buttons.
class LanHostList : public Trackable {
  public:
    /// `panels` are those of the lobby, which leave meanwhile.
    explicit LanHostList(PanelShowHideTween& panels) : panels_(panels) {}

    void OnJoinClicked();

  private:
    void OpenJoinModeDialog();
    void OnJoinModeChosen(JoinMethod method);
    void OnSearched(const LanHostInfo& host);
    void OnEntered(const LanHostInfo& host);
    /// Asks with the text of this key first.
    void JoinHost(const char* question, const LanHostInfo& host);

    PanelShowHideTween& panels_;
};

}  // namespace fg
