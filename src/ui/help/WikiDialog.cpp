#include "ui/help/WikiDialog.h"

#include "core/BackendSettings.h"
#include "core/FGLog.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "engine/os/System.h"
#include "engine/ui/text/Text.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/popups/InfoWindow.h"

namespace fg {
namespace {

struct PageInfo {
    WebPage page;
    std::string_view name;
    const char* path;     ///< below the address of the help pages
    const char* textKey;  ///< for InfoWindow
};

constexpr PageInfo kPages[] = {{WebPage::Contact, "Contact", "/contact", "Help/Contact"},
                               {WebPage::Error, "Error", "/contact", "Help/Contact"},
                               {WebPage::Endless, "Endless", "/game/endless.html", "Help/Endless"},
                               {WebPage::Income, "Income", "/game/income.html", "Help/Income"},
                               {WebPage::Lan_Tutorial, "Lan_Tutorial", "/game/wlan.html", "Help/Lan"},
                               {WebPage::EGM_Main, "EGM_Main", "/egm", "Help/Editor"},
                               {WebPage::EnvBuild_Train, "EnvBuild_Train", "/egm/env/train.html", "Help/Trains"},
                               {WebPage::FAQ_Trap, "FAQ_Trap", "/faq/trap_place.html", "Help/Trap"},
                               {WebPage::FAQ_Portal, "FAQ_Portal", "/faq/multi_portal.html", "Help/Portal"},
                               {WebPage::Script_Input, "Script_Input", "/faq/write_script.html", "Help/Scripts"},
                               {WebPage::LuaTimeout, "LuaTimeout", "/faq/lua_timeout.html", "Help/LuaTimeout"},
                               {WebPage::Influence, "Influence", "/egm/concept/influence.html", "Help/Sides"},
                               {WebPage::CustomTag, "CustomTag", "/egm/concept/tag.html", "Help/Tags"},
                               {WebPage::Map_NotStartPos, "Map_NotStartPos", "/faq/no_start_pos.html", "Help/Start"}};

const PageInfo& InfoOf(WebPage page) {
    return *std::ranges::find(kPages, page, &PageInfo::page);
}

}  // namespace

std::string TextsOfWebPage(WebPage page) {
    return InfoOf(page).textKey;
}

void ShowWebPage(WebPage page) {
    const PageInfo& info = InfoOf(page);
    const std::string& root = BackendSettings::Get().help;
    if (root.empty() || !OpenInBrowser(root + info.path)) InfoWindow::Show(info.textKey);
}

void ShowWebPage(std::string_view name) {
    const auto* info = std::ranges::find(kPages, name, &PageInfo::name);
    if (info == std::end(kPages)) return FGLog::LogError("there is no page of help called {}", name);
    ShowWebPage(info->page);
}

std::optional<WebPage> FindObjectHelp(const std::string& metaID, bool isEdited) {
    const auto* type = ActorConfigTable::Get().TryGet<IOSOTypeMeta>(metaID);
    const std::string& tag = ActorConfigTable::Get().BuildTagOf(metaID);
    if (tag == "Goblin_Portal") return isEdited ? std::optional(WebPage::FAQ_Portal) : std::nullopt;
    const bool isRailway = tag == "TrainCave" || tag == "TrainStation" || tag == "TrainTrack";
    if (isRailway) return isEdited ? std::optional(WebPage::EnvBuild_Train) : std::nullopt;
    const bool isTrap = type && type->OSOType().buildInfo.type == BuildType::Trap;
    return isTrap ? std::optional(WebPage::FAQ_Trap) : std::nullopt;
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
