/*
 * Chains the dialogs for joining a game, each step handing the next one over as a callback. The
 * panels hide first, then the player picks a method, which leads to a search or to typing an
 * address. A host from either goes through JoinHost, which asks once more before the join runs. A
 * search without result, an entry without host or a refusal reopens the method dialog.
 */
#include "dialogs/lan/LanHostList.h"

#include "dialogs/lan/JoinByIpDialog.h"
#include "lobby/JoinHostFlow.h"
#include "lobby/LanDiscoveryList.h"
#include "ui/popups/ConfirmDialog.h"
#include "ui/popups/MessageDialog.h"
#include "ui/screen/ScreenTweens.h"

namespace fg {

void LanHostList::OnJoinClicked() {
    panels_.PlayHide({this, &LanHostList::OpenJoinModeDialog});
}

void LanHostList::OpenJoinModeDialog() {
    JoinMethodChoiceDialog::Show({this, &LanHostList::OnJoinModeChosen});
}

void LanHostList::OnJoinModeChosen(JoinMethod method) {
    switch (method) {
        case JoinMethod::NONE:
            return panels_.PlayShow();
        case JoinMethod::AUTO:
            return LanDiscoveryList::Begin({this, &LanHostList::OnSearched}, {this, &LanHostList::OpenJoinModeDialog});
        case JoinMethod::MANUAL:
            return JoinByIpDialog::Open({this, &LanHostList::OnEntered});
    }
}

void LanHostList::OnSearched(const LanHostInfo& host) {
    if (host.isFound) return JoinHost("Manual/AutoJoinHost_HaveResult", host);
    MessageDialog::ShowLocalized("Manual/AutoJoinHost_NoResult", {this, &LanHostList::OpenJoinModeDialog});
}

void LanHostList::OnEntered(const LanHostInfo& host) {
    host.isFound ? JoinHost("Manual/ManualJoinHost_HaveResult", host) : OpenJoinModeDialog();
}

void LanHostList::JoinHost(const char* question, const LanHostInfo& host) {
    // The answer comes after this call has returned, when the referenced host may be gone, so it
    // is captured by value.
    const auto join = [this, host] { JoinHostFlow::Run(host, {this, [this] { panels_.PlayShow(); }}); };
    ConfirmDialog::Show(host.InText(question), {this, join}, {this, &LanHostList::OpenJoinModeDialog});
}

}  // namespace fg
