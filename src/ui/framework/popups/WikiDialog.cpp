#include "ui/framework/popups/WikiDialog.h"

#include "core/BackendSettings.h"
#include "engine/os/System.h"
#include "engine/ui/text/Text.h"
#include "ui/framework/dialog/FGDialogManager.h"
#include "ui/framework/popups/InfoWindow.h"

namespace fg {
namespace {

struct PageInfo {
    WebPage page;
    const char* path;     ///< below the address of the help pages
    const char* textKey;  ///< for InfoWindow
};

constexpr PageInfo kPages[] = {{WebPage::Contact, "/contact", "Help/Contact"},
                               {WebPage::Error, "/contact", "Help/Contact"},
                               {WebPage::Endless, "/endless", "Help/Endless"}};

}  // namespace

void ShowWebPage(WebPage page) {
    const PageInfo& info =
        *std::find_if(std::begin(kPages), std::end(kPages), [page](const PageInfo& one) { return one.page == page; });
    const std::string& root = BackendSettings::Get().help;
    if (root.empty() || !OpenInBrowser(root + info.path)) InfoWindow::Show(info.textKey);
}

WikiDialog::WikiDialog(const std::string& message, WebPage help) : FGDialog("popups/Wiki") {
    Child<Text>("Core/MsgTF").SetText(message);
    OnClick("Core/CloseBtn", &WikiDialog::Close);
    OnClick("Core/OkBtn", &WikiDialog::Close);
    OnClick("Core/HelpBtn", [this, help] {
        Close();
        ShowWebPage(help);
    });
}

void WikiDialog::Show(const std::string& message, WebPage help) {
    FGDialogManager::Get().OpenPopup(std::unique_ptr<FGDialog>(new WikiDialog(message, help)));
}

}  // namespace fg
