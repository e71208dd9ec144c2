/*
 * Edits which scripts run for the map or for one object on it, and in which kind of game. OnOpen()
 * reads the stored settings and builds a row for each default script there is and for each script
 * of the author. A switch in a row reports its new run type, and Change() applies it to freshly
 * read settings and stores them. A null host stands for the map, so isForMap_ remembers what the
 * dialog was opened for, in case the object disappears meanwhile. Each access to the settings has
 * to check this first.
 */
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
        // The switches read runType_, which the initialiser list has set by now.
        root_.SetName(name);
        Widget<Text>(root_, "NameTF").SetText(name);
        Widget<Text>(root_, "MoreTF").SetText(about);
        AddSwitch("Normal/Switch", kNormal, onSwitched);
        AddSwitch("Endless/Switch", kEndless, onSwitched);
    }
    /// A button for which there is nothing to do isn't shown.
    void Offer(const char* button, const Callback<>& action) {
        // An empty callback converts to false and hides the button, which is how a row says that
        // it can't be viewed or deleted.
        NodeAt(root_, button).SetActive(static_cast<bool>(action));
        ButtonAt(root_, button).AddListener(this, [action] { action(); });
    }

  private:
    void AddSwitch(const char* path, uint32_t games, const Callback<uint32_t>& onSwitched) {
        auto& toggle = Widget<Toggle>(root_, path);
        // The state is set before the listener is added, so building a row never reports a change
        // and writes no settings.
        toggle.SetOn(runType_ & games);
        toggle.onChanged.Add(this, [this, games, onSwitched](bool isOn) {
            // Only this switch's bit changes. With both on, switching the endless game off leaves
            // kNormal; the listener gets the whole mask, so the other switch's choice isn't lost.
            runType_ = isOn ? runType_ | games : runType_ & ~games;
            onSwitched(runType_);
        });
    }

    uint32_t runType_;
};

/// -1 when it isn't among them.
int PlaceOf(const std::string& fileUID, const Proto_EGM_EmbedScriptRoot& settings) {
    const auto& scripts = settings.embedscriptlist();
    // Compares the id of each entry by means of the member function given as the projection.
    const auto own = std::ranges::find(scripts, fileUID, &Proto_EGM_EmbedScript_EachFileInfo::fileuid);
    return own == scripts.end() ? -1 : static_cast<int>(own - scripts.begin());
}

}  // namespace

EmbeddedScriptListDialog::EmbeddedScriptListDialog(OSOHost* host)
    : FGDialog("scripts/EmbeddedScripts"), isForMap_(!host), host_(host) {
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
    // Without this, a dialog whose object has gone would pass null below and show the map's
    // settings as the object's.
    if (!isForMap_ && !host_) return;
    Child<FGScrollList>("Core/List").CleanAll();
    const Proto_EGM_EmbedScriptRoot settings = EmbedScriptSettings::Get(host_.Get());
    AddDefault(false, settings.runtype_defaultnormal());
    AddDefault(true, settings.runtype_defaultendless());
    for (const auto& script : settings.embedscriptlist()) AddOwn(script.fileuid(), script.runtype());
    // The guide is there only while the author has added no script; the default ones don't count.
    ChildNode("Core/GuideTF").SetActive(settings.embedscriptlist().empty());
}

void EmbeddedScriptListDialog::AddDefault(bool isEndless, uint32_t runType) {
    const OSOHost* host = host_.Get();
    const std::string name = host ? DefaultScripts::NameForObject(host->Container().MetaID(), isEndless)
                                  : DefaultScripts::NameForMap(isEndless);
    const std::optional<std::string> text = DefaultScripts::Read(name);
    // A default script that can't be read gets no row.
    if (!text) return;
    const std::string title = host ? "Scripts/DefaultObject" : "Scripts/DefaultMap";
    // The lambdas copy what they need, since they run at a later click, when the locals here are
    // gone.
    const auto onSwitched = [this, isEndless](uint32_t switched) {
        Change([=](Proto_EGM_EmbedScriptRoot& settings) {
            isEndless ? settings.set_runtype_defaultendless(switched) : settings.set_runtype_defaultnormal(switched);
        });
    };
    // The title's key is put together: for an object in the endless game it is
    // "Scripts/DefaultObject/Endless".
    auto cell = std::make_unique<EmbeddedScriptCell>(Texts::Get().Find(isEndless ? title + "/Endless" : title),
                                                     Texts::Get().Find("Scripts/Default"), runType,
                                                     Callback<uint32_t>(this, onSwitched));
    cell->Offer("Btn_View", {this, [text] {
                                 TextEditDialog::Show(*text, false, true, {},
                                                      Callback<>::Unowned(&ScriptManualDialog::Show));
                             }});
    // A default script can be switched off but not removed from the list.
    cell->Offer("Btn_Delete", {});
    Child<FGScrollList>("Core/List").AddCellRender(std::move(cell));
}

void EmbeddedScriptListDialog::AddOwn(const std::string& fileUID, uint32_t runType) {
    // May be null when the file no longer exists. The row still appears, under the name for "gone"
    // and without a view button, so that the entry can be deleted.
    const std::shared_ptr<TextFileEntry> script = TextFileEntry::Find(fileUID);
    const auto onSwitched = [this, fileUID](uint32_t switched) {
        Change([&](Proto_EGM_EmbedScriptRoot& settings) {
            // The place is looked up at the time of the switch, since entries may have been added
            // or removed after the row was built. If the script is no longer listed, its entry
            // isn't created again.
            const int place = PlaceOf(fileUID, settings);
            if (place >= 0) settings.mutable_embedscriptlist(place)->set_runtype(switched);
        });
    };
    auto cell = std::make_unique<EmbeddedScriptCell>(script ? script->DisplayName() : Texts::Get().Find("Scripts/Gone"),
                                                     script ? ScriptTextDialog::About(*script) : "", runType,
                                                     Callback<uint32_t>(this, onSwitched));
    const Callback<> view(
        this, [this, script] { ScriptTextDialog::Show(script, {this, &EmbeddedScriptListDialog::OnOpen}); });
    cell->Offer("Btn_View", script ? view : Callback<>());
    cell->Offer("Btn_Delete", {this, [this, fileUID] {
                                   // The same check as in Change(), which this bypasses: with the
                                   // object gone, a null host would remove the script from the map
                                   // instead.
                                   if (isForMap_ || host_) EmbedScriptSettings::Remove(host_.Get(), fileUID);
                                   OnOpen();
                               }});
    Child<FGScrollList>("Core/List").AddCellRender(std::move(cell));
}

void EmbeddedScriptListDialog::Take(const std::string& fileUID) {
    Change([&](Proto_EGM_EmbedScriptRoot& settings) {
        // A script listed already keeps its entry and its run type, so choosing it twice adds
        // nothing.
        if (PlaceOf(fileUID, settings) >= 0) return;
        auto& script = *settings.add_embedscriptlist();
        script.set_fileuid(fileUID);
        script.set_runtype(kAlways);
    });
}

// Reads, changes and writes back the whole settings in one go, so `change` must work on what it is
// given and not on what the rows show.
void EmbeddedScriptListDialog::Change(const std::function<void(Proto_EGM_EmbedScriptRoot&)>& change) {
    if (!isForMap_ && !host_) return;
    Proto_EGM_EmbedScriptRoot settings = EmbedScriptSettings::Get(host_.Get());
    change(settings);
    // Serialised before the move below, which leaves `settings` without dependable content.
    const std::string changed = settings.SerializeAsString();
    EmbedScriptSettings::Set(host_.Get(), std::move(settings));
    // Set() may store something other than it was given. The result is read back and compared, and
    // the rows are built again only if they differ.
    if (EmbedScriptSettings::Get(host_.Get()).SerializeAsString() != changed) OnOpen();  // other waves rest now
}

}  // namespace fg
