/*
 * Runs one pick at a time: Open moves the camera, hides the asking dialog and puts up a panel and
 * a tile pointer. The pointer reports each tile to the info bar, and the bar reports the choice to
 * OnChosen, which passes it on and closes. Close undoes what Open did to the dialogs and the
 * picking flag.
 */
#include "editor/pick/MapTilePickTool.h"

#include "core/scene/GameFacade.h"
#include "data/meta/FGCommonUtil.h"
#include "editor/pick/TilePickInfoBar.h"
#include "engine/objects/Templates.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "input/GameCameraManager.h"
#include "play/construction/ScreenTilePicker.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/scene/SceneFlowState.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/Widgets.h"

namespace fg {
namespace {

const char* HintOf(TilePickMode mode) {
    switch (mode) {
        case TilePickMode::PickTile:
            return "Editor/PickTile";
        case TilePickMode::PickObject:
            return "Editor/PickObject";
        default:
            return "Editor/ViewInfo";
    }
}

}  // namespace

void MapTilePickTool::Open(TilePickMode mode, IVec2 tile, Callback<IVec2, OSOHost*> onChosen) {
    // Ends a pick that is still going on, which brings its dialog back before the current one is
    // hidden below.
    if (pointer_) Close();
    // One negative coordinate is enough: (-1, 4) begins in the middle of the screen too.
    const bool isNone = tile.x < 0 || tile.y < 0;
    const IVec2 first = isNone ? ScreenTilePicker::ScreenCentreTile() : tile;
    GameFacade::Find<GameCameraManager>()->SetFocusPosition(FGCommonUtil::CellCentre(first));
    SceneFlowState::Get().notifyFlags.isPickingTile = true;
    FGDialogManager::Get().HideCurrentToStack();

    onChosen_ = std::move(onChosen);
    panel_ = Instantiate("editor/TilePick");
    ButtonAt(*panel_, "Safe/CloseBtn").AddListener(this, &MapTilePickTool::Close);
    Widget<Text>(*panel_, "Safe/HintTF").SetText(Texts::Get().Find(HintOf(mode)));
    auto& bar = Widget<TilePickInfoBar>(*panel_, "Safe/InfoBar");
    pointer_ =
        std::make_unique<TilePickPointer>("editor/TileCursor", first, Callback<IVec2>(&bar, &TilePickInfoBar::SetTile));
    // The bar gets the first tile here; later ones come through the pointer.
    bar.Begin(mode, first, {this, &MapTilePickTool::OnChosen});
}

void MapTilePickTool::OnChosen(IVec2 tile, OSOHost* host) {
    // The listener hears of it before the dialog is shown again.
    onChosen_(tile, host);
    Close();
}

void MapTilePickTool::Close() {
    // The pointer tells whether a pick is going on. Without this check a second Close would take
    // another dialog from the stack.
    if (!pointer_) return;
    pointer_ = nullptr;
    if (panel_) panel_->Destroy();
    SceneFlowState::Get().notifyFlags.isPickingTile = false;
    FGDialogManager::Get().PopAndShow();
}

}  // namespace fg
