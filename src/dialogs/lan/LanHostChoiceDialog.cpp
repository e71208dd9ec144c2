/*
 * Lists the given hosts as rows and lets a tap on one decide. The tap stores that host in result_
 * and closes the window, whereupon OnClose passes it on; the close button leaves result_ as it was
 * constructed.
 */
#include "dialogs/lan/LanHostChoiceDialog.h"

#include "engine/objects/Templates.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/widget/FGButton.h"

namespace fg {

LanHostChoiceDialog::LanHostChoiceDialog(const std::vector<LanHostInfo>& hosts, Result onResult)
    : FGDialog("lan/HostChoice"), onResult_(std::move(onResult)) {
    for (const LanHostInfo& host : hosts) AddRow(host);
    OnClick("Core/CloseBtn", &LanHostChoiceDialog::Close);
}

void LanHostChoiceDialog::Show(const std::vector<LanHostInfo>& hosts, Result onResult) {
    FGDialogManager::Get().OpenWindow(std::unique_ptr<FGDialog>(new LanHostChoiceDialog(hosts, std::move(onResult))));
}

void LanHostChoiceDialog::AddRow(const LanHostInfo& host) {
    Node* row = Instantiate("lan/HostRow", &ChildNode("Core/List/Viewport/Content"));
    // A row that can't be created is left out, and the other hosts still get theirs.
    if (!row) return;
    Widget<Text>(*row, "NameTF").SetText(host.hostName.empty() ? Texts::Get().Find("Lan/Player") : host.hostName);
    Widget<Text>(*row, "MapTF").SetText(host.mapName);
    Widget<Text>(*row, "AddressTF").SetText(host.host);
    // The listener keeps its own copy of the host, because the caller's vector may be gone when
    // the player taps.
    ButtonAt(*row, "").AddListener(this, [this, host] {
        result_ = host;
        Close();
    });
}

}  // namespace fg
