#include "dialogs/lan/LanHostList.h"

#include "dialogs/lan/JoinByIpDialog.h"
#include "dialogs/lan/LanHostChoiceDialog.h"
#include "lobby/JoinHostFlow.h"
#include "lobby/LanDiscoveryList.h"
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
            return JoinByIpDialog::Open({this, &LanHostList::JoinHost});
    }
}

void LanHostList::OnSearched(const std::vector<LanHostInfo>& hosts) {
    if (hosts.empty()) {
        MessageDialog::ShowLocalized("Manual/AutoJoinHost_NoResult", {this, &LanHostList::OpenJoinModeDialog});
    } else {
        LanHostChoiceDialog::Show(hosts, {this, &LanHostList::JoinHost});
    }
}

void LanHostList::JoinHost(const LanHostInfo& host) {
    if (!host.isFound) return OpenJoinModeDialog();
    JoinHostFlow::Run(host, {this, [this] { panels_.PlayShow(); }});
}

}  // namespace fg
