#include "dialogs/scripts/EmbeddedScriptListDialog.h"

#include "data/meta/MetaI18N.h"
#include "dialogs/scripts/BlocksDialog.h"
#include "dialogs/scripts/OutGameMainPanel.h"
#include "dialogs/scripts/ScriptManualDialog.h"
#include "dialogs/scripts/ScriptTextDialog.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "engine/ui/widget/Toggle.h"
#include "script/DefaultScripts.h"
#include "script/EmbedScriptSettings.h"
#include "services/maps/FileStores.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/popups/TextEditDialog.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/FGScrollList.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {
namespace {

using enum EmbedScriptSettings::RunType;

/// One of the scripts, with a switch for the usual game and one for the endless game.
class EmbeddedScriptCell final : public ListCell {
  public:
    EmbeddedScriptCell(const std::string& name, const std::string& about, uint32_t runType,
                       const Callback<uint32_t>& onSwitched)
        : ListCell("scripts/EmbeddedScript"), runType_(runType) {
        root_.SetName(name);
        Widget<Text>(root_, "NameTF").SetText(name);
        Widget<Text>(root_, "MoreTF").SetText(about);
        AddSwitch("Normal/Switch", kNormal, onSwitched);
        AddSwitch("Endless/Switch", kEndless, onSwitched);
    }
    /// A button for which there is nothing to do isn't shown.
    void Offer(const char* button, const Callback<>& action) {
        NodeAt(root_, button).SetActive(static_cast<bool>(action));
        ButtonAt(root_, button).AddListener(this, [action] { action(); });
    }

  private:
    void AddSwitch(const char* path, uint32_t games, const Callback<uint32_t>& onSwitched) {
        auto& toggle = Widget<Toggle>(root_, path);
        toggle.SetOn(runType_ & games);
        toggle.onChanged.Add(this, [this, games, onSwitched](bool isOn) {
            runType_ = isOn ? runType_ | games : runType_ & ~games;
            onSwitched(runType_);
        });
    }

    uint32_t runType_;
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
    for (const bool isEndless : {false, true}) AddDefault(isEndless);
    for (int place = 0; place < settings_.embedscriptlist_size(); ++place) AddOwn(place);
    ChildNode("Core/GuideTF").SetActive(settings_.embedscriptlist().empty());
}

void EmbeddedScriptListDialog::AddDefault(bool isEndless) {
    const OSOHost* host = host_.Get();
    const std::string name = host ? DefaultScripts::NameForObject(host->Container().MetaID(), isEndless)
                                  : DefaultScripts::NameForMap(isEndless);
    const std::optional<std::string> text = DefaultScripts::Read(name);
    if (!text) return;
    const std::string title = host ? "Scripts/DefaultObject" : "Scripts/DefaultMap";
    auto cell = std::make_unique<EmbeddedScriptCell>(
        Texts::Get().Find(isEndless ? title + "/Endless" : title), Texts::Get().Find("Scripts/Default"),
        isEndless ? settings_.runtype_defaultendless() : settings_.runtype_defaultnormal(),
        Callback<uint32_t>(this, [this, isEndless](uint32_t runType) {
            isEndless ? settings_.set_runtype_defaultendless(runType) : settings_.set_runtype_defaultnormal(runType);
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
        script ? ScriptTextDialog::About(*script) : Texts::Get().Find("Scripts/Gone"), entry.runtype(),
        Callback<uint32_t>(this, [this, place](uint32_t runType) {
            settings_.mutable_embedscriptlist(place)->set_runtype(runType);
            Store();
        }));
    const Callback<> view(
        this, [this, script] { ScriptTextDialog::Show(script, {this, &EmbeddedScriptListDialog::OnOpen}); });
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
