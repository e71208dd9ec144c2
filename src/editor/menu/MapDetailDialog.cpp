/*
 * Wires the buttons of the editor's menu for the whole map, many of which just open another
 * dialog. Three paths lead out of the running scene, and each stores the work first: Open keeps it
 * as a further version, Leave and Try write it through EditedMap::Save. After a failed save Open
 * and Try do nothing, while Leave asks whether to go anyway. The map to reopen or try comes from
 * the enterArgs of SceneFlowState, so the scene must have been entered with a map project.
 */
#include "editor/menu/MapDetailDialog.h"

#include "core/scene/GameFacade.h"
#include "dialogs/saves/LoadGameDialog.h"
#include "dialogs/saves/RenameableListDialog.h"
#include "dialogs/scripts/BlocksDialog.h"
#include "dialogs/scripts/EmbeddedScriptListDialog.h"
#include "dialogs/scripts/OutGameMainPanel.h"
#include "editor/EditedMap.h"
#include "editor/fill/MapFillDialog.h"
#include "editor/pick/MapTilePickTool.h"
#include "editor/sides/InfluenceListDialog.h"
#include "engine/os/System.h"
#include "engine/ui/text/Texts.h"
#include "lobby/SceneLauncher.h"
#include "services/maps/LocalFileManager.h"
#include "services/maps/saves/SaveCoordinator.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/popups/ConfirmDialog.h"
#include "ui/scene/SceneSwitcher.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/OSOServices.h"

namespace fg {
namespace {

/// The film's address is known by the text table, since each language has its own; without one there is no button.
constexpr const char* kVideo = "Link/EditorVideo";

/// The present version takes its place among the others, so that nothing is lost.
void Open(const SaveRecord& version) {
    // Both making the record and saving it must succeed before the scene changes; otherwise the
    // player stays in the editor with the map as it is.
    std::optional<SaveRecord> present = LocalFileManager::CreateSaveRecord(Texts::Get().Find("Editor/Former"));
    if (present && SaveCoordinator::Get().Save(*present, false))
        SceneSwitcher::Get().GoToWorldEditor(
            {.mapProject = SceneFlowState::Get().enterArgs.mapProject, .savePath = version.Archive()});
}

// Open gets the chosen version later, without an owner, because the menu that leads here closes
// right afterwards.
void ChooseVersion() {
    const std::string& map = SceneFlowState::Get().enterArgs.mapProject->folder;
    LoadGameDialog::Show(map + StoragePaths::kEditorSaves, LoadGameDialog::Loaded::Unowned(Open));
}

/// Whoever plays for this side has nothing to defend and can't build. Null when there is none.
const InfluenceData* FindHomeless() {
    const auto& things = GameFacade::Find<OSOServices>()->index;
    for (const InfluenceData& side : GameFacade::Find<InfluenceManager>()->All()) {
        // Sides that no player can join don't matter here. The first match is enough, as the
        // warning names just one side.
        if (side.isPlayerCanJoin && !things.HasHomebase(side.id)) return &side;
    }
    return nullptr;
}

// The trial is started from the map project, so a failed save must not start it: it would show an
// older state.
void Try() {
    if (EditedMap::Save())
        SceneLauncher::StartLanHost(SceneFlowState::Get().enterArgs.mapProject, {}, {}, EnterMode::EGM_MAP_TEST);
}

}  // namespace

MapDetailDialog::MapDetailDialog() : FGDialog("editor/Menu") {
    OnClick("Core/Group/Btn_Influence", [] { InfluenceListDialog::Show(); });
    OnClick("Core/Group/Btn_UnitFill", [] { MapFillDialog::Show(); });
    OnClick("Core/Group/Btn_Scripts", [] { EmbeddedScriptListDialog::OpenGlobal(); });
    OnClick("Core/Group/Btn_Blocks", [] { BlocksDialog::Show(nullptr); });
    OnClick("Core/Group/Btn_BrowserScript", [] { OutGameMainPanel::ShowBrowser(); });
    OnClick("Core/Group/Btn_Info",
            [] { GameFacade::Find<MapTilePickTool>()->Open(TilePickMode::ViewInfo, IVec2(-1), {}); });
    // The buttons above don't close this menu themselves; this one and the next do, once the other
    // dialog has been asked for.
    OnClick("Core/Group/Btn_Save", [this] {
        RenameableListDialog::Show();
        Close();
    });
    OnClick("Core/Group/Btn_Load", [this] {
        ChooseVersion();
        Close();
    });
    ChildNode("Core/Btn_VideoTutorial").SetActive(Texts::Get().Has(kVideo));
    OnClick("Core/Btn_VideoTutorial", [] { OpenInBrowser(Texts::Get().Find(kVideo)); });
    OnClick("Core/Bottom/Btn_Exit", &MapDetailDialog::Leave);
    OnClick("Core/Bottom/Btn_Test", &MapDetailDialog::AskToTry);
    OnClick("Core/CloseBtn", &MapDetailDialog::Close);
}

void MapDetailDialog::Show() {
    FGDialogManager::Get().OpenWindow(std::unique_ptr<FGDialog>(new MapDetailDialog));
}

// A successful save leaves at once. After a failed one the same lambda runs only when the player
// confirms that the changes may be lost.
void MapDetailDialog::Leave() {
    const auto leave = [] { SceneSwitcher::Get().GoToWorkspace(); };
    EditedMap::Save() ? leave() : ConfirmDialog::ShowLocalized("Editor/ConfirmLeaveUnsaved", {this, leave});
}

// A side without a home base is only a reason for another question, which names it; the trial can
// still go on. Saving waits for the answer, since it happens in Try.
void MapDetailDialog::AskToTry() {
    const Callback<> go(this, Try);
    const InfluenceData* homeless = FindHomeless();
    if (!homeless) return ConfirmDialog::ShowLocalized("Manual/ConfirmStartTestGame", go);
    ConfirmDialog::ShowLocalized("Editor/ConfirmTryHomeless", go, {}, homeless->DisplayName());
}

}  // namespace fg
