#include "ui/dialogs/scripts/EmbeddedScriptListDialog.h"

#include "core/pool/FGObjectPool.h"
#include "data/meta/MetaI18N.h"
#include "editor/blocks/BlocksDialog.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "engine/ui/widget/Toggle.h"
#include "script/DefaultScripts.h"
#include "script/EmbedScriptSettings.h"
#include "services/maps/FileStores.h"
#include "ui/dialogs/scripts/OutGameMainPanel.h"
#include "ui/dialogs/scripts/ScriptManualDialog.h"
#include "ui/dialogs/scripts/ScriptTextDialog.h"
#include "ui/framework/dialog/FGDialogManager.h"
#include "ui/framework/popups/TextEditDialog.h"
#include "ui/framework/widget/FGButton.h"
#include "ui/framework/widget/FGScrollList.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {
namespace {

constexpr uint32_t kOff = 0, kOnlyNormal = 1, kAlways = 3;  // in which games a script runs, see HostLuaContainer

/// One of the scripts, with a switch that says whether it runs.
class EmbeddedScriptCell final : public ICellRender {
  public:
    EmbeddedScriptCell(const std::string& name, const std::string& about, bool isOn, const Callback<bool>& onSwitched)
        : root_(*FGObjectPool::Request("scripts/EmbeddedScript")) {
        root_.SetName(name);
        Widget<Text>(root_, "NameTF").SetText(name);
        Widget<Text>(root_, "MoreTF").SetText(about);
        Widget<Toggle>(root_, "Switch").SetOn(isOn);
        Widget<Toggle>(root_, "Switch").onChanged.Add(this, [onSwitched](bool isNowOn) { onSwitched(isNowOn); });
    }
    /// A button for which there is nothing to do isn't shown.
    void Offer(const char* button, const Callback<>& action) {
        NodeAt(root_, button).SetActive(static_cast<bool>(action));
        ButtonAt(root_, button).AddListener(this, [action] { action(); });
    }
    void Refresh() override {}
    Node& Root() override { return root_; }

  private:
    Node& root_;
};

}  // namespace

EmbeddedScriptListDialog::EmbeddedScriptListDialog(OSOHost* host)
    : FGDialog("scripts/EmbeddedScripts"), isForMap_(!host), host_(host), settings_(EmbedScriptSettings::Get(host)) {
    FileStores::Open();
    if (host) {
        const std::string name = MetaI18N::GetMetaDisplayName(host->Container().MetaID(), true);
        Child<Text>("Core/Title").SetText(Texts::Get().Find("Scripts/Scripts") + ": " + name);
        Child<Text>("Core/GuideTF").SetKey("Scripts/ObjectGuide");
    }
    OnClick("Core/CloseBtn", &EmbeddedScriptListDialog::Close);
    OnClick("Core/Bottom/Btn_Manual", [] { ScriptManualDialog::Show(); });
    OnClick("Core/Bottom/Btn_Blocks", [this] {
        BlocksDialog::Show(host_.Get());
        Close();  // the page changes what stands here
    });
    OnClick("Core/Bottom/Btn_Add", [this] {
        OutGameMainPanel::ShowPicker(
            {this, [this](const OutGameMainPanel::ScriptPtr& script) { Take(script->desc.guid()); }});
    });
}

void EmbeddedScriptListDialog::Open(OSOHost& host) {
    FGDialogManager::Get().OpenWindow(std::unique_ptr<FGDialog>(new EmbeddedScriptListDialog(&host)));
}

void EmbeddedScriptListDialog::OpenGlobal() {
    FGDialogManager::Get().OpenWindow(std::unique_ptr<FGDialog>(new EmbeddedScriptListDialog(nullptr)));
}

void EmbeddedScriptListDialog::OnOpen() {
    Child<FGScrollList>("Core/List").CleanAll();
    AddDefault();
    for (int place = 0; place < settings_.embedscriptlist_size(); ++place) AddOwn(place);
    ChildNode("Core/GuideTF").SetActive(settings_.embedscriptlist().empty());
}

void EmbeddedScriptListDialog::AddDefault() {
    const OSOHost* host = host_.Get();
    const std::string name =
        host ? DefaultScripts::NameForObject(host->Container().MetaID(), false) : DefaultScripts::NameForMap(false);
    const std::optional<std::string> text = DefaultScripts::Read(name);
    if (!text) return;
    auto cell = std::make_unique<EmbeddedScriptCell>(
        Texts::Get().Find(host ? "Scripts/DefaultObject" : "Scripts/DefaultMap"), Texts::Get().Find("Scripts/Default"),
        settings_.runtype_defaultnormal() != kOff, Callback<bool>(this, [this](bool isOn) {
            const uint32_t whenOn = isForMap_ ? kOnlyNormal : kAlways;
            settings_.set_runtype_defaultnormal(isOn ? whenOn : kOff);
            Store();
        }));
    cell->Offer("Btn_View", {this, [text] { TextEditDialog::Show(*text, false, true, {}); }});
    cell->Offer("Btn_Delete", {});
    Child<FGScrollList>("Core/List").AddCellRender(std::move(cell));
}

void EmbeddedScriptListDialog::AddOwn(int place) {
    const Proto_EGM_EmbedScript_EachFileInfo& entry = settings_.embedscriptlist(place);
    const std::shared_ptr<TextFileEntry> script = TextFileEntry::Find(entry.fileuid());
    auto cell = std::make_unique<EmbeddedScriptCell>(
        script ? script->DisplayName() : entry.fileuid(),
        script ? ScriptTextDialog::About(*script) : Texts::Get().Find("Scripts/Gone"), entry.runtype() != kOff,
        Callback<bool>(this, [this, place](bool isOn) {
            settings_.mutable_embedscriptlist(place)->set_runtype(isOn ? kAlways : kOff);
            Store();
        }));
    const Callback<> view(this, [this, script] {
        ScriptTextDialog::Show(script, {this, &EmbeddedScriptListDialog::OnOpen});
    });
    cell->Offer("Btn_View", script ? view : Callback<>());
    cell->Offer("Btn_Delete", {this, [this, place] {
                                   settings_.mutable_embedscriptlist()->DeleteSubrange(place, 1);
                                   Store();
                                   OnOpen();
                               }});
    Child<FGScrollList>("Core/List").AddCellRender(std::move(cell));
}

void EmbeddedScriptListDialog::Take(const std::string& fileUID) {
    for (const auto& script : settings_.embedscriptlist()) {
        if (script.fileuid() == fileUID) return;
    }
    auto& script = *settings_.add_embedscriptlist();
    script.set_fileuid(fileUID);
    script.set_runtype(kAlways);
    Store();
}

void EmbeddedScriptListDialog::Store() {
    if (isForMap_ || host_) EmbedScriptSettings::Set(host_.Get(), settings_);
}

}  // namespace fg
