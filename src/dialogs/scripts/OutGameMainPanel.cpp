/*
 * Browses the script files of the map and of the library, as a picker or as a place to look after
 * them. The difference is onChosen_: with it there is a button to select, and a newly written
 * script is handed over; without it the player is told that a new script isn't used yet. The base
 * window keeps the area, folder and selection, and calls on ListFiles(), FillRow() and
 * RefreshInfo() to fill itself. Scripts come in through AskForName(), which makes an empty one, or
 * through Take(), which brings in a file from outside.
 */
#include "dialogs/scripts/OutGameMainPanel.h"

#include "dialogs/scripts/ScriptFileOperateDialog.h"
#include "dialogs/scripts/ScriptFilePicker.h"
#include "dialogs/scripts/ScriptTextDialog.h"
#include "engine/ui/text/Text.h"
#include "services/FromElsewhere.h"
#include "services/maps/ScriptSources.h"
#include "ui/popups/FloatingToast.h"
#include "ui/popups/TextInputDialog.h"
#include "ui/widget/FGToggleButton.h"

namespace fg {
namespace {

constexpr const char *kMapTab = "Core/Group_0/Wrap/Btn_Workspace", *kLibraryTab = "Core/Group_0/Wrap/Btn_Library";
constexpr size_t kShownText = 4000;  // bytes; enough to know a script by

/// Whoever adds one where scripts are only looked after may think that the map runs it already.
void TellHowToUse() {
    FloatingToast::ShowLocalized("Scripts/NotUsedYet");
}

}  // namespace

OutGameMainPanel::OutGameMainPanel(Result onChosen)
    : FileBrowserWindow("scripts/Browser", StorageArea::Runtime), onChosen_(std::move(onChosen)) {
    Child<FGToggleButton>(kMapTab).AddOnClickListener(Callback<>(this, [this] { SetArea(StorageArea::Runtime); }));
    Child<FGToggleButton>(kLibraryTab).AddOnClickListener(Callback<>(this, [this] {
        SetArea(StorageArea::GameLibrary);
    }));
    OnClick("Core/Group_2/Wrap/Btn_New", &OutGameMainPanel::AskForName);
    OnClick("Core/Group_2/Wrap/Btn_File", [this] { ScriptFilePicker::Show({this, &OutGameMainPanel::Take}); });
    OnClick(kButtons + "Btn_Source", &OutGameMainPanel::ShowText);
    OnClick(kButtons + "Btn_Select", &OutGameMainPanel::Choose);
    // Choose() calls onChosen_ without a check, so its button must stay hidden when there is no
    // callback.
    ChildNode(kButtons + "Btn_Select").SetActive(static_cast<bool>(onChosen_));
}

void OutGameMainPanel::ShowPicker(Result onChosen) {
    OpenAsWindow(std::unique_ptr<FGDialog>(new OutGameMainPanel(std::move(onChosen))), 0.98f);
}

std::vector<OutGameMainPanel::FilePtr> OutGameMainPanel::ListFiles() {
    const std::vector<ScriptPtr> scripts = VirtualFolderDiskStore::ListTextFiles(Area(), Folder());
    // Builds a vector of the base type, as a vector of script pointers doesn't convert by itself.
    return {scripts.begin(), scripts.end()};
}

void OutGameMainPanel::FillRow(const FileEntry& file, Node& row) {
    // The cast holds because ListFiles() returns nothing but text files.
    Widget<Text>(row, "Wrap/MoreTF").SetText(ScriptTextDialog::About(static_cast<const TextFileEntry&>(file)));
}

void OutGameMainPanel::RefreshInfo() {
    FileBrowserWindow::RefreshInfo();
    Child<FGToggleButton>(kMapTab).SetIsSelected(Area() == StorageArea::Runtime);
    Child<FGToggleButton>(kLibraryTab).SetIsSelected(Area() == StorageArea::GameLibrary);
    const ScriptPtr script = Script();
    // With no script selected the tabs are still brought up to date, but the details are left
    // alone.
    if (!script) return;
    Node& data = ChildNode("Core/Group_3/Wrap/Data");
    Widget<Text>(data, "Title/TF").SetText(script->DisplayName());
    Widget<Text>(data, "AboutTF").SetText(ScriptTextDialog::About(*script));
    const std::string description = script->DisplayDesc();
    // The blank line comes only after a description; without one the script's text starts at the
    // top.
    Widget<Text>(data, "Desc/Viewport/Content/TF")
        .SetText(description + (description.empty() ? "" : "\n\n") + Shortened(script->Text(), kShownText));
}

void OutGameMainPanel::Operate() {
    ScriptFileOperateDialog::Show(Script(), {this, &OutGameMainPanel::Refresh});
}

void OutGameMainPanel::AskForName() {
    const auto create = [this](const std::string& name) {
        const ScriptPtr script = VirtualFolderDiskStore::CreateTextFile(name, "", Area(), Folder());
        if (!script) return;
        // Selected before the refresh, so that the window is rebuilt with the new script as its
        // choice.
        SelectFile(script);
        Refresh();
        ScriptTextDialog::Show(script, {this, [this, script] {
                                            // Runs when the text dialog calls back, so a picker
                                            // gets the script after its text has been shown for
                                            // editing, not while it is still empty from creation.
                                            onChosen_ ? onChosen_(script) : TellHowToUse();
                                            Refresh();
                                        }});
    };
    TextInputDialogV2::Show("Scripts/Name", {this, create});
}

/// A file that is here already isn't taken twice.
void OutGameMainPanel::Take(const std::filesystem::path& file, const std::string& text) {
    // Looks through the current area without naming the open folder, unlike ListFiles(). The other
    // area isn't searched, so the same file can be taken once into each.
    const std::vector<ScriptPtr> scripts = VirtualFolderDiskStore::ListTextFiles(Area(), nullptr);
    const auto same =
        std::ranges::find_if(scripts, [&](const ScriptPtr& script) { return ScriptSources::FileOf(*script) == file; });
    ScriptPtr script = same == scripts.end() ? nullptr : *same;
    if (script) {
        // Only the text is replaced; the script keeps its name and its place, and no toast is
        // shown.
        script->SetText(text);
    } else {
        script = VirtualFolderDiskStore::CreateTextFile(file.filename().string(), text, Area(), Folder());
        // Ties the new script to its file, which the search above goes by when the same file is
        // taken again.
        if (script) ScriptSources::Follow(*script, file);
        if (script && !onChosen_) TellHowToUse();
    }
    // If creating the script failed, the old selection stays and the list is only refreshed.
    if (script) SelectFile(script);
    Refresh();
}

void OutGameMainPanel::ShowText() {
    ScriptTextDialog::Show(Script(), {this, &OutGameMainPanel::Refresh});
}

void OutGameMainPanel::Choose() {
    onChosen_(Script());
    Close();
}

}  // namespace fg
